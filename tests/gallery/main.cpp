/*
 * Hands the command line to the gallery's viewer and returns its result.
 */
#include "gallery/Viewer.h"

int main(int argc, char** argv) { return sorel::gallery::View(argc, argv); }
