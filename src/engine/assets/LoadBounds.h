#pragma once
#include <stdexcept>

namespace engine {

class SceneObject;

// Small files that use each other can ask for any amount of stack and memory. So one load, with all the files that it
// brings in, has bounds; going beyond one fails the load as a whole.
class LoadBounds {
 public:
  struct Exceeded : std::runtime_error {
    using runtime_error::runtime_error;
  };

  // One level deeper, for as long as it lives.
  LoadBounds();
  ~LoadBounds();
  LoadBounds(const LoadBounds&) = delete;

  bool IsOutermost() const;
  static void CountCopyOf(const SceneObject& original);
};

}  // namespace engine
