#pragma once
#include <malloc.h>

namespace engine {

// A software driver takes and frees megabytes in each frame. Fetching them from the system anew nearly halves the rate.
inline void KeepFreedMemory() {
  constexpr int Megabyte = 1 << 20;
  mallopt(M_TRIM_THRESHOLD, 64 * Megabyte);
  mallopt(M_MMAP_THRESHOLD, 32 * Megabyte);
}

}  // namespace engine
