#pragma once

#include <malloc.h>

// Lets the program keep freed memory for the next pictures. Getting it anew is so slow that panels
// would stutter. This must run before other threads begin.
inline void KeepFreedMemory() {
  mallopt(M_MMAP_THRESHOLD, 16 << 20);
  mallopt(M_TRIM_THRESHOLD, 24 << 20);
  mallopt(M_ARENA_MAX, 1);  // otherwise each painting thread keeps freed memory
}

// Gives the freed memory back to the system after all. This takes a few milliseconds.
inline void ReturnFreedMemory() {
  malloc_trim(/*pad=*/0);
}
