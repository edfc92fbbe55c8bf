// Counts in `allocations` how often the program allocates memory. Only one file of a program can include this, as it
// replaces operator new. Not for builds with AddressSanitizer, which replaces it as well.
#pragma once
#include <cstdlib>
#include <new>

namespace {
int allocations = 0;
}
void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
