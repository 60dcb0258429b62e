#pragma once
#include "engine/base/math/Vector.h"

namespace Ashgrove::Input {
inline namespace Internal {

// A control that is pushed in some direction.
class IVectorInputHandler {
 public:
  virtual ~IVectorInputHandler() = default;

  virtual bool IsInputing() const = 0;
  virtual engine::Vector3 Offset() const = 0;
};

}  // namespace Internal
}  // namespace Ashgrove::Input
