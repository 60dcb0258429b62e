/*
 * Measures the process by counting entries under /proc/self and by asking the allocator.
 */
#include "support/server/ProcessUsage.h"

#include <malloc.h>

#include <filesystem>

#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace ProcessUsage {

// For /proc/self/fd the count includes the descriptor that reads the folder.
static size_t EntriesIn(const char* folder) { return std::distance(std::filesystem::directory_iterator(folder), {}); }

size_t Threads() { return EntriesIn("/proc/self/task"); }
size_t OpenFiles() { return EntriesIn("/proc/self/fd"); }

size_t HeapBytes() {
#ifdef __SANITIZE_ADDRESS__
  return __sanitizer_get_current_allocated_bytes();
#else
  // Adds the blocks that malloc maps directly, which uordblks leaves out.
  return mallinfo2().uordblks + mallinfo2().hblkhd;
#endif
}

}  // namespace ProcessUsage
