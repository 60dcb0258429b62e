/*
 * Collects the rects whose layout has to be redone and rebuilds them in the loop's layout phase. A
 * mark climbs to the highest rect that depends on it, and the rebuild goes down from there, one
 * axis after the other. At each object the controllers that size the object itself run before
 * those that place its children, and parents before children. Marks made during a rebuild wait for
 * the next pass.
 */
#include "engine/ui/layout/Layout.h"

#include <set>

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"

namespace engine {
namespace Layout {
namespace {

// Layouts that keep resizing each other go on in the next frame.
constexpr int MostPasses = 8;

struct Work {
  std::set<Ref<RectTransform>> Marked;
  const RectTransform* Rebuilding = nullptr;
  int64_t ArrangeCount = 0;
} work;

template <class Role, class F>
void ForEachRunning(const Component& any, F call) {
  const std::vector<Component*>& components = any.Owner().Components();
  // Goes by index and reads the size anew each time, so a call that adds a component does not
  // break the loop. The component at index 0 is not asked.
  for (size_t i = 1; i < components.size(); ++i) {
    if (!components[i]->IsActiveAndEnabled()) continue;
    if (auto* role = dynamic_cast<Role*>(components[i])) call(*role);
  }
}

bool HasController(const Component& any, bool ofChildren) {
  bool found = false;
  ForEachRunning<ILayoutController>(any, [&](auto& one) { found = found || one.ArrangesChildren() == ofChildren; });
  return found;
}

// The highest rect whose layout depends on this one; none when no layout does.
RectTransform* RootOf(RectTransform& rect) {
  RectTransform* root = &rect;
  // Climbs only while the parent has a running controller for its children; the first parent
  // without one ends the chain, even if there are layouts further up.
  for (Ref<Transform> above = rect.GetTransform().Parent(); above && HasController(*above, true);
       above = above->Parent()) {
    root = &*RectTransform::Of(*above);
  }
  return root != &rect || HasController(rect, true) || HasController(rect, false) ? root : nullptr;
}

void Arrange(Transform& transform, Axis2D axis, bool wholeTree) {
  if (!transform.Owner().ActiveInHierarchy()) return;
  // A controller that places children needs the object's final size, so those that set the size go
  // first.
  for (const bool ofChildren : {false, true}) {
    ForEachRunning<ILayoutController>(transform, [&](ILayoutController& controller) {
      if (controller.ArrangesChildren() != ofChildren) return;
      ++work.ArrangeCount;
      Guard([&] { controller.Arrange(axis); });
    });
  }
  // A controller may have destroyed the object. Unless the whole tree is wanted, the descent also
  // ends where nothing arranges the children, as a layout below that point has a root of its own.
  if (!transform.IsAlive() || (!wholeTree && !HasController(transform, true))) return;
  for (int i = 0; i < transform.ChildCount(); ++i) Arrange(transform.GetChild(i), axis, wholeTree);
}

void RebuildFrom(RectTransform& rect, bool wholeTree) {
  // While this is set, marks that lead back to the same root are dropped, or a layout could keep
  // marking itself until the passes run out. The outer value is put back because a controller may
  // start a rebuild within a rebuild.
  const RectTransform* outer = std::exchange(work.Rebuilding, &rect);
  // One axis is finished for the whole tree before the other begins, so a height can rest on a
  // settled width.
  for (const Axis2D axis : BothAxes) {
    if (rect.IsAlive()) Arrange(rect.GetTransform(), axis, wholeTree);
  }
  work.Rebuilding = outer;
}

}  // namespace

void MarkDirty(RectTransform& rect) {
  if (!rect.Owner().ActiveInHierarchy()) return;
  if (RectTransform* root = RootOf(rect); root && root != work.Rebuilding) work.Marked.insert(root);
}

void RebuildNow(RectTransform& rect) { RebuildFrom(rect, true); }

void RebuildMarked() {
  for (int pass = 0; pass < MostPasses && !work.Marked.empty(); ++pass) {
    // A layout further up may have been enabled since the marking.
    std::set<Ref<RectTransform>> roots;
    // The set is emptied first, so that new marks gather for the next pass. Two marked children of
    // one layout find the same root, which is then rebuilt once.
    for (const Ref<RectTransform>& marked : std::exchange(work.Marked, {})) {
      if (marked) roots.insert(RootOf(*marked));
    }
    for (const Ref<RectTransform>& root : roots) {
      if (root) RebuildFrom(*root, false);
    }
  }
}

SizeWish WishOf(RectTransform& rect, Axis2D axis) {
  constexpr float SizeWish::*Parts[] = {&SizeWish::Min, &SizeWish::Preferred, &SizeWish::Flexible};
  // Pairs compare by priority first and by value second, separately for each part. An image that
  // prefers 200 at priority 0 loses to an item that prefers 50 at priority 1, but stands if the
  // item says -1. A part without any opinion stays 0.
  std::pair<int, float> best[] = {{INT32_MIN, 0}, {INT32_MIN, 0}, {INT32_MIN, 0}};
  ForEachRunning<ILayoutSource>(rect, [&](ILayoutSource& source) {
    const SizeWish wish = source.Wish(axis);
    for (int i = 0; i < 3; ++i) {
      if (wish.*Parts[i] >= 0) best[i] = std::max(best[i], {source.WishPriority(), wish.*Parts[i]});
    }
  });
  // The preferred size is raised to the minimum: 80 and 50 give 80 for both.
  return {best[0].second, std::max(best[0].second, best[1].second), best[2].second};
}

int64_t ArrangeCount() { return work.ArrangeCount; }

AT_STAGE(StartLayout, Stage::Engine) { Loop::Add(Loop::Phase::Layout, &RebuildMarked, Rebuild); }
// Lets go of the marked rects and starts the count over.
AT_STAGE(ForgetLayout, Stage::EngineShutdown) { work = {}; }

}  // namespace Layout

void LayoutComponent::MarkLayoutDirty() {
  if (const Ref<RectTransform> rect = RectTransform::Of(*this)) Layout::MarkDirty(*rect);
}

DESCRIBE(LayoutComponent) { type.Inherits<RectComponent>(); }
DESCRIBE_NAMESPACE(engine::Layout) { type.Methods<&Layout::MarkDirty, &Layout::RebuildNow, &Layout::RebuildMarked>(); }

}  // namespace engine
