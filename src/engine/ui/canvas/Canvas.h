#pragma once
#include "engine/render/renderers/CanvasDrawable.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/canvas/CanvasTree.h"

namespace engine {

// Draws the graphics at and below its object in the order of the hierarchy; disabled, it hides them. Unless it stands
// in the world, the outermost canvas sets its own rect and pose so as to cover the screen or its camera's picture. One
// inside another shares that one's mode, camera and scale, and its sorting too unless it overrides that.
//
// A screen's root: Components: [Canvas, CanvasScaler, PointerRaycaster]
class Canvas : public RectComponent, public CanvasDrawable {
 public:
  engine::SortingLayer SortingLayer;
  int SortingOrder = 0;
  float PlaneDistance = 100;  // from the camera, in that mode

  // The nearest one, from the component's own object upwards.
  static Ref<Canvas> Of(const Component& component) {
    return component.GetComponentInParent<Canvas>(Inactive::Include);
  }
  // What is drawn at or below the component's object, or in which order, has changed.
  static void MarkTreeChanged(const Component& component);
  // Calls a hook on the components of an object and of its active descendants.
  static void NotifyTree(Transform& top, void (Component::*hook)());

  CanvasMode Mode() const { return mode_; }
  void SetMode(CanvasMode mode);
  Ref<Camera> GetCamera() const { return camera_; }
  void SetCamera(Ref<Camera> camera);
  // Takes it out of the order, and the masks, of the canvas around it.
  bool OverridesSorting() const { return overridesSorting_; }
  void SetOverridesSorting(bool overrides);

  Canvas& Root() const;
  bool IsDrawnApart() const { return overridesSorting_ || !Outer(); }
  // Through which it is seen: none over the screen, and in the world the main camera unless it has one.
  Ref<Camera> EventCamera() const;
  // Screen pixels to a unit; 1 in the world.
  float ScaleFactor() const { return Root().scaleFactor_; }
  // Follows the screen, the camera and the scaler at once, and not only in the next layout phase.
  void Fit();

  // Of a canvas that is drawn apart: back to front.
  const std::vector<Graphic*>& Graphics() { return tree_.Graphics(*this); }
  CanvasPlacement Placement() const override;
  const std::vector<CanvasBatch>& Batches() override;

  void OnParentChanged() override { Refresh(); }
  void OnCanvasChanged() override { Refresh(); }

 protected:
  void OnEnable() override { Announce(); }
  void OnDisable() override { Announce(); }

 private:
  friend class Graphic;

  Ref<Canvas> Outer() const;
  void Refresh();
  void Announce();

  CanvasMode mode_ = CanvasMode::Overlay;
  Ref<Camera> camera_;
  bool overridesSorting_ = false;

  mutable std::optional<Ref<Canvas>> outer_;  // known only while it is enabled
  float scaleFactor_ = 1;
  mutable CanvasTree tree_;

  DESCRIBED(Canvas)
};

}  // namespace engine
