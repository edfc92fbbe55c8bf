// How often the program has asked for memory: `allocations`. For one test file of a program; the memory checks have an
// allocator of their own.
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
