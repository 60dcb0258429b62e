#pragma once
#include <source_location>
#include <stdexcept>
#include <string>

// The body of a function that is declared for its callers' sake and not written yet.
[[noreturn]] inline void NotBuilt(std::source_location place = std::source_location::current()) {
  throw std::logic_error(std::string("not built: ") + place.function_name());
}
