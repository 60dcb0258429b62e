/*
 * Flattens the hierarchy below a canvas into nodes and keeps the triangle batches of their
 * graphics up to date. Collect rebuilds the nodes only after MarkChanged; Update then walks them,
 * works out each one's pose, alpha and clip from its parent's, and repaints just the graphics for
 * which something changed. Nodes, settings and batches share one order, parents before children,
 * and the steps rely on it. Poses are relative to the canvas, so moving the canvas alone repaints
 * nothing.
 */
#include "engine/ui/canvas/CanvasTree.h"

#include "engine/render/text/Font.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/RectMask.h"
#include "engine/ui/graphics/Graphic.h"

namespace engine {
namespace {

template <class T>
T* Running(const Transform& place) {
  for (Component* component : place.Owner().Components()) {
    if (auto* found = component->IsActiveAndEnabled() ? dynamic_cast<T*>(component) : nullptr) return found;
  }
  return nullptr;
}

// The upright box around a turned rect, ignoring depth. A rect of 100 by 20 turned by 90 degrees
// gives 20 by 100.
Rect BoxAround(Rect rect, const Matrix4& pose) {
  const Vector2 centre = pose.MultiplyPoint({rect.Center().x, rect.Center().y, 0}).XY();
  const Vector3 right = pose.MultiplyVector({rect.Width, 0, 0}), up = pose.MultiplyVector({0, rect.Height, 0});
  const Vector2 size{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y)};
  return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
}

Rect Overlap(Rect a, Rect b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  // Rects that do not meet give a size of 0 and not a negative one, which Paint relies on to drop
  // what is hidden.
  return {x, y, std::max(std::min(a.Max().x, b.Max().x) - x, 0.0f), std::max(std::min(a.Max().y, b.Max().y) - y, 0.0f)};
}

}  // namespace

bool CanvasTree::Node::TakeChange() {
  const uint32_t version = Place->WorldVersion();
  // Each comparison also stores the new value, so all three run before they are joined. Within the
  // || a later one could be skipped and would report its change again next time.
  const bool moved = std::exchange(PlaceVersion, version) != version;
  const bool faded = Group && std::exchange(GroupAlpha, Group->Alpha()) != Group->Alpha();
  const bool resized = Mask && std::exchange(Mask->resized_, false);
  return moved || faded || resized;
}

void CanvasTree::Collect(Canvas& canvas) {
  if (!std::exchange(changed_, false)) return;
  nodes_.clear();
  graphics_.clear();
  // Makes the next Update start over, since the old settings and batch counts belong to nodes that
  // are gone.
  painted_ = false;
  const Ref<Transform> above = canvas.GetTransform().Parent();
  outerGroups_ = above ? above->GetComponentsInParent<CanvasGroup>() : std::vector<Ref<CanvasGroup>>();
  Add(canvas.GetTransform(), -1, canvas);
}

void CanvasTree::Add(Transform& place, int parent, Canvas& canvas) {
  // What is being replaced shall not show together with its successor.
  if (!place.Owner().ActiveInHierarchy() || place.Owner().IsDoomed() != canvas.Owner().IsDoomed()) return;
  // The canvas being collected has parent -1 and is exempt, or one that overrides the sorting
  // would leave itself out.
  if (const Ref<Canvas> inner = parent < 0 ? nullptr : place.GetComponent<Canvas>()) {
    if (!inner->Enabled() || inner->OverridesSorting()) return;
  }
  const Node node{&place, Running<Graphic>(place), Running<CanvasGroup>(place), Running<RectMask>(place), parent};
  const size_t index = nodes_.size(), graphicsBefore = graphics_.size();
  nodes_.push_back(node);
  if (node.Drawn) {
    node.Drawn->drawnBy_ = canvas;
    graphics_.push_back(node.Drawn);
  }
  for (int i = 0; i < place.ChildCount(); ++i) Add(place.GetChild(i), static_cast<int>(index), canvas);
  // A branch without graphics is dropped again, along with its groups and masks, so Update spends
  // no time on it.
  if (graphics_.size() == graphicsBefore) nodes_.resize(index);
}

const std::vector<Graphic*>& CanvasTree::Graphics(Canvas& canvas) {
  Collect(canvas);
  return graphics_;
}

float CanvasTree::Alpha(Canvas& canvas) {
  Collect(canvas);
  // The alpha of the canvas's own group and those above it is kept out of the batches, so fading a
  // whole canvas repaints nothing.
  float alpha = !nodes_.empty() && nodes_.front().Group ? nodes_.front().Group->Alpha() : 1;
  for (const Ref<CanvasGroup>& group : outerGroups_) alpha *= group && group->Enabled() ? group->Alpha() : 1;
  return alpha;
}

CanvasTree::Setting CanvasTree::SettingOf(const Node& node) const {
  Setting setting;
  if (node.Parent >= 0) {
    // From the local poses, so that it comes out exactly the same when only the canvas has moved.
    const Transform& place = *node.Place;
    setting = settings_[node.Parent];
    setting.Pose = setting.Pose * Matrix4::Compose(place.LocalPosition(), place.LocalRotation(), place.LocalScale());
    if (node.Group) setting.Alpha *= node.Group->Alpha();
  }
  if (node.Mask) {
    const Rect box = BoxAround(node.Mask->GetRectTransform().GetRect(), setting.Pose);
    // Without a mask further up, the box is overlapped with itself and stays as it is.
    setting.Clip = Overlap(box, setting.Clip.value_or(box));
  }
  return setting;
}

void CanvasTree::Paint(Node& node, const Setting& setting, size_t firstBatch) {
  Graphic& graphic = *node.Drawn;
  graphic.lookChanged_ = false;
  Color tint = graphic.tint_;
  tint.a *= graphic.rendererAlpha_ * setting.Alpha;
  // A fully transparent graphic gets no shape, and so no batches.
  const Graphic::Shape* shape = tint.a > 0 ? &graphic.GetShape(scaleFactor_) : nullptr;
  if (shape && setting.Clip) {
    const Rect seen = Overlap(BoxAround(shape->Bounds, setting.Pose), *setting.Clip);
    if (seen.Width * seen.Height == 0) shape = nullptr;
  }

  const size_t count = shape ? shape->Layers.size() : 0, former = std::exchange(node.BatchCount, count);
  const auto kept = batches_.begin() + firstBatch + std::min(count, former);
  // Only the difference is removed or added, behind the batches that stay. Going from 3 to 1
  // erases the last 2; going from 1 to 3 inserts 2 after the first.
  count < former ? batches_.erase(kept, kept + (former - count)) : batches_.insert(kept, count - former, {});
  for (size_t i = 0; i < count; ++i) {
    CanvasBatch& batch = batches_[firstBatch + i];
    // Starts from the shape's layer each time, so that pose and tint are not applied on top of the
    // last ones.
    batch = shape->Layers[i];
    batch.Material = graphic.material_;
    batch.Clip = setting.Clip;
    batch.Stamp = Geometry::NewStamp();
    for (Vertex& vertex : batch.Triangles.Vertices) {
      vertex.Position = setting.Pose.MultiplyPoint(vertex.Position);
      vertex.Tint = vertex.Tint * tint;
    }
  }
}

bool CanvasTree::Update(Canvas& canvas) {
  Collect(canvas);
  // New glyphs or a new scale can alter shapes without a mark on the graphic, so both repaint
  // everything.
  const bool newGlyphs = std::exchange(glyphGeneration_, Font::Generation()) != Font::Generation();
  const bool newScale = std::exchange(scaleFactor_, canvas.ScaleFactor()) != canvas.ScaleFactor();
  const bool anew = !std::exchange(painted_, true);
  if (anew) {
    batches_.clear();
    settings_.assign(nodes_.size(), {});
  }
  const bool all = anew || newGlyphs || newScale;

  bool changed = all;
  size_t firstBatch = 0;
  for (size_t i = 0; i < nodes_.size(); ++i) {
    Node& node = nodes_[i];
    node.SettingChanged = false;
    // TakeChange stands first so that it runs for each node, even when all are repainted anyway.
    // The parent's flag is already this pass's, as parents come earlier.
    if (node.TakeChange() || all || node.Parent < 0 || nodes_[node.Parent].SettingChanged) {
      const Setting setting = SettingOf(node);
      // A moved canvas changes the world version of what is below it, but the settings come out
      // equal and the repainting stops here.
      node.SettingChanged = std::exchange(settings_[i], setting) != setting;
    }
    if (node.Drawn && (all || node.SettingChanged || node.Drawn->lookChanged_)) {
      Paint(node, settings_[i], firstBatch);
      changed = true;
    }
    // Counts nodes that were not repainted too, because their batches still take up their places.
    firstBatch += node.BatchCount;
  }
  return changed;
}

}  // namespace engine
