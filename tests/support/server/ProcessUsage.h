#pragma once
#include <cstddef>

// What this process holds at the moment.
namespace ProcessUsage {

size_t Threads();
size_t OpenFiles();
size_t HeapBytes();

}  // namespace ProcessUsage
