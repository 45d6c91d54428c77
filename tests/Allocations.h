#pragma once

// What the program has asked for with new: so far, and what it still holds of it. Both are 0 under a sanitizer, which
// looks after the memory itself.
long Allocations();
long LiveAllocations();
