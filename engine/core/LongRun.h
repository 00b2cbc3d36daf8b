#pragma once

#include <malloc.h>
#include <sanitizer/allocator_interface.h>

#include <cstddef>
#include <cstdint>
#include <cstdlib>

// For tests that can run for as long as somebody likes, and watch the memory meanwhile.

namespace Engine {

// How long, or from which seed, as the environment says.
inline std::uint64_t NumberFrom(const char* variable, std::uint64_t otherwise) {
    const char* text = std::getenv(variable);
    return text != nullptr ? std::strtoull(text, nullptr, 10) : otherwise;
}

inline std::size_t AllocatedBytes() {
#if __has_feature(address_sanitizer)
    return __sanitizer_get_current_allocated_bytes();
#else
    return mallinfo2().uordblks;
#endif
}

}  // namespace Engine
