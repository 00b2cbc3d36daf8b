#pragma once

#include <cstdint>
#include <cstdlib>
#include <new>

// For benchmarks: counts what a thread allocates. Only one file of a program may include this,
// because it replaces the program's own way to allocate.

namespace Engine {

inline thread_local std::int64_t allocations = 0;

}  // namespace Engine

void* operator new(std::size_t size) {
    ++Engine::allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t /*size*/) noexcept {
    std::free(memory);
}
