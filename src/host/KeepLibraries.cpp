// SDL unloads the graphics driver at the end, and the leak checker then can't name whose memory the driver kept. So in
// the sanitized programs libraries stay where they are.
#ifdef SOREL_SANITIZED
extern "C" int dlclose(void*) { return 0; }
#endif
