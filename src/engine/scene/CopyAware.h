#pragma once

namespace engine {

class Component;

// For a component that owns something which its stored fields refer to, so that its copy needs one of its own.
class CopyAware {
 public:
  // On the copy, when its fields are filled and before it wakes. `original` is of the same class.
  virtual void OnCopied(const Component& original) = 0;

 protected:
  ~CopyAware() = default;
};

}  // namespace engine
