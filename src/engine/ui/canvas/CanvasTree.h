#pragma once
#include "engine/render/renderers/CanvasDrawable.h"
#include "engine/scene/Component.h"

namespace engine {

class Canvas;
class CanvasGroup;
class Graphic;
class RectMask;

// A canvas's part of the hierarchy as a flat list, with the batches made from it. Only the graphics that have changed,
// or moved within the canvas, are made again. The list's pointers hold because whatever leaves it calls MarkChanged.
class CanvasTree {
 public:
  void MarkChanged() { changed_ = true; }
  const std::vector<Graphic*>& Graphics(Canvas& canvas);
  // Of the groups at and above the canvas. It is not in the batches, so fading a whole canvas repaints nothing.
  float Alpha(Canvas& canvas);
  // True when the batches have changed.
  bool Update(Canvas& canvas);
  const std::vector<CanvasBatch>& Batches() const { return batches_; }

 private:
  // What an object hands down to its children.
  struct Setting {
    Matrix4 Pose;  // in the canvas's space
    float Alpha = 1;
    std::optional<Rect> Clip;

    bool operator==(const Setting&) const = default;
  };
  struct Node {
    Transform* Place;
    Graphic* Drawn = nullptr;
    CanvasGroup* Group = nullptr;
    RectMask* Mask = nullptr;
    int Parent = -1;
    uint32_t PlaceVersion = 0;
    float GroupAlpha = 1;
    uint32_t BatchCount = 0;
    bool SettingChanged = false;

    // Whether its place, its group or its mask has changed since the last call.
    bool TakeChange();
  };

  void Collect(Canvas& canvas);
  void Add(Transform& place, int parent, Canvas& canvas);
  Setting SettingOf(const Node& node) const;
  void Paint(Node& node, const Setting& setting, size_t firstBatch);

  std::vector<Node> nodes_;  // parents before their children
  std::vector<Setting> settings_;
  std::vector<Graphic*> graphics_;
  std::vector<Ref<CanvasGroup>> outerGroups_;
  std::vector<CanvasBatch> batches_;
  bool changed_ = true;
  bool painted_ = false;
  float scaleFactor_ = 0;
  int glyphGeneration_ = 0;
};

}  // namespace engine
