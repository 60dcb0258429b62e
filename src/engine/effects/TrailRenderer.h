#pragma once
#include <deque>

#include "engine/effects/Ribbon.h"

namespace engine {

// A ribbon that starts at its object and follows the way it came. Disabling clears it.
class TrailRenderer : public Ribbon {
 public:
  float Seconds = 0.5f;  // of game time that it reaches back
  float Spacing = 0.1f;  // the least distance between two points that it keeps

  // It begins anew where the object is at the end of this frame, so a leap before or after the call leaves no mark.
  void Clear() { marks_.clear(); }
  int PointCount() const { return static_cast<int>(marks_.size()); }

 protected:
  void Trace(std::vector<Vector3>& path) const override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  struct Mark {
    Vector3 Position;
    float Age = 0;
  };

  std::deque<Mark> marks_;  // newest first; the first moves with the object

  DESCRIBED(TrailRenderer)
};

}  // namespace engine
