// What programs under sanitizers need from the host.
#ifdef SOREL_SANITIZED

// SDL unloads the graphics driver at the end, and the leak checker then can't name whose memory the driver kept. So
// libraries stay where they are …
extern "C" int dlclose(void*) { return 0; }

// … and what they keep can be told apart.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus-1\n"; }

// The leak checker crashes now and then where it looks through the threads' memory that libraries asked for.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

#endif
