#pragma once
#include "engine/ui/RectTransform.h"

namespace engine {

// The room that something wants along one axis. Below 0 means "no opinion".
struct SizeWish {
  float Min = -1;
  float Preferred = -1;
  float Flexible = -1;  // its share of the room that is left over
};

// A component that has a say in its object's size. Heights are asked for after the widths are settled.
class ILayoutSource {
 public:
  virtual SizeWish Wish(Axis2D axis) = 0;
  // Of several opinions the one with the highest priority counts, and among those the largest.
  virtual int WishPriority() const { return 0; }

 protected:
  ~ILayoutSource() = default;
};

// A component that sizes its own rect, or places its children.
class ILayoutController {
 public:
  virtual bool ArrangesChildren() const = 0;
  virtual void Arrange(Axis2D axis) = 0;

 protected:
  ~ILayoutController() = default;
};

// Layout is redone only where something was marked, in Loop::Phase::Layout. Inactive objects, and those that are
// destroyed at the end of this frame, take no room.
namespace Layout {

// The order of the work within Loop::Phase::Layout.
enum Step { FitCanvases = -100, Rebuild = 0 };

// The object's wishes, size or children have changed.
void MarkDirty(RectTransform& rect);
// Everything at and below `rect`, at once.
void RebuildNow(RectTransform& rect);
// Everything that is marked, at once.
void RebuildMarked();

// What the object's components wish together; nothing in it is below 0.
SizeWish WishOf(RectTransform& rect, Axis2D axis);
// How often a controller has arranged an axis since the start.
int64_t ArrangeCount();

}  // namespace Layout

// A rect component that takes part in layout for as long as it is enabled.
class LayoutComponent : public RectComponent {
 protected:
  void OnEnable() override { MarkLayoutDirty(); }
  void OnDisable() override { MarkLayoutDirty(); }

  void MarkLayoutDirty();
  template <class T>
  void ChangeLayout(T& field, T value) {
    if (std::exchange(field, value) != value) MarkLayoutDirty();
  }

  DESCRIBED(LayoutComponent)
};

}  // namespace engine
