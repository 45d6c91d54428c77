#pragma once

// Marks a function that answers in place of one whose room is still being built. Whoever builds the function deletes
// the stand-in, and this header goes with the last one.
#define NOT_YET __attribute__((weak))
