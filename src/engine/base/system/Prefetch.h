#pragma once
#include <cstddef>

namespace engine {

// Asks for memory that is about to be used. A walk over thousands of objects otherwise spends its time waiting for it.
template <size_t Bytes>
[[gnu::always_inline]] inline void Prefetch(const void* start) {
  constexpr size_t CacheLine = 64;
#pragma GCC unroll 8
  for (size_t offset = 0; offset < Bytes; offset += CacheLine)
    __builtin_prefetch(static_cast<const char*>(start) + offset);
}

}  // namespace engine
