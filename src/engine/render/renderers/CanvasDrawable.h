#pragma once
#include "engine/base/Ref.h"
#include "engine/base/math/Matrix.h"
#include "engine/render/frame/JoinedBatches.h"
#include "engine/render/renderers/SortingLayer.h"

namespace engine {

class Camera;
class Material;
class Texture;

// Overlay: over all cameras. Camera: by one camera, among its blended things, behind the solid ones that are nearer.
// World: like any blended thing, by each camera that sees its layer.
DESCRIBED_ENUM(CanvasMode, Overlay, Camera, World);

// Triangles of a canvas, in its own space. There may be one batch for each widget: the frame joins neighbours into one
// draw call, whatever their textures and clips are, as long as they have the same material.
struct CanvasBatch {
  engine::Triangles Triangles;
  Ref<engine::Texture> Texture;    // none: white
  Ref<engine::Material> Material;  // none: the shader "UI"
  std::optional<Rect> Clip;        // nothing outside it is drawn
  uint64_t Stamp = 0;              // a Geometry::NewStamp() with each change saves work while it stays the same
};

struct CanvasPlacement {
  CanvasMode Mode = CanvasMode::Overlay;
  Ref<engine::Camera> Camera;  // for that mode; without one the canvas is an overlay
  // From the canvas's space to the world; for an overlay, to screen pixels from the bottom left corner.
  Matrix4 Pose;
  int Layer = 0;  // the object's, for culling masks
  engine::SortingLayer SortingLayer;
  int SortingOrder = 0;  // of two equal ones, the one that was shown later lies on top
  float Alpha = 1;       // a factor on all its batches
};

// What a canvas is to the frame. Both questions are asked after the layout phase, and only when there is a device.
//
// A text is a batch with a Glyph's page as its texture. For an outline, first add all glyphs as the font gives them
// with that outline width, in the outline's colour, and then the plain ones.
class CanvasDrawable {
 public:
  virtual CanvasPlacement Placement() const = 0;
  // From back to front.
  virtual const std::vector<CanvasBatch>& Batches() = 0;

  // Whether it takes part in frames.
  void SetShown(bool shown);
  // Call it whenever Batches gives something new, at the latest inside that call. Until then, the device draws what it
  // has kept.
  void BatchesChanged() { changed_ = true; }
  // The batches as the frame draws them.
  const JoinedBatches& Joined();

 protected:
  CanvasDrawable() = default;
  ~CanvasDrawable() { SetShown(false); }

 private:
  bool shown_ = false;
  bool changed_ = true;
  JoinedBatches joined_;
};

}  // namespace engine
