#pragma once
// What the canvases of the early demo share. Nothing of the game leads to them.
#include "ui/framework/screen/HudBase.h"

class UpBoxView;

namespace Prototype {

using ObjectRef = engine::Ref<engine::SceneObject>;
using ButtonRef = engine::Ref<engine::Button>;
using ImageRef = engine::Ref<engine::Image>;
using LabelRef = engine::Ref<engine::Label>;

inline const std::string HomeScene = "S_Main", BattleScene = "S_DemoBattle";

// A controller with the view that stands beside it.
template <class ViewClass>
class CtrlOf : public HudBase {
 public:
  ViewClass& View() const { return *HudView.template As<ViewClass>(); }
};

// The view of a whole canvas: it has the top bar, and mostly a way back.
class CanvasView : public HudView {
 public:
  engine::Ref<::UpBoxView> UpBoxView;
  ButtonRef Back;

  void Refresh(const engine::Args& args) override;

  DESCRIBED(CanvasView)
};

// A property's name and value. A copy goes when it is disabled.
class PropLineView : public HudView {
 public:
  LabelRef Key, Vaule;
  bool bCloned = false;

  void SetPropLine(const std::string& prop, float v);
  engine::Ref<PropLineView> Clone();

 protected:
  void OnDisable() override;

  DESCRIBED(PropLineView)
};

// Destroys the copies of that class below the component.
template <class Cell>
void DestroyCopies(const engine::Component& holder, engine::Inactive inactive) {
  for (const engine::Ref<Cell>& cell : holder.GetComponentsInChildren<Cell>(inactive)) {
    if (cell->bCloned) cell->Owner().Destroy();
  }
}

// Destroys them, and empties the list. A picture of this very frame no longer shows them.
void DestroyAll(std::vector<ObjectRef>& objects);

}  // namespace Prototype
