#pragma once
// The world map, from which a mission leads into the battle.
#include "tools/prototypes/SharedViews.h"

namespace Prototype {

// A row of one icon and its pooled copies.
class CloneIconView : public engine::Component {
 public:
  ObjectRef Icon;
  std::vector<ObjectRef> Icons;

  void Refresh(int count);

  DESCRIBED(CloneIconView)
};

class BattleInfoView : public HudView {
 public:
  engine::Ref<Prototype::CloneIconView> CloneIconView;
  LabelRef Title, Name, Reward, Content;

  // With a mission's index; anything else changes nothing.
  void Refresh(const engine::Args& args) override;

  DESCRIBED(BattleInfoView)
};

class MapCanvasView : public CanvasView {
 public:
  engine::Ref<Prototype::BattleInfoView> BattleInfoView;
  ButtonRef HitOut;
  ImageRef Map;
  std::vector<ButtonRef> TaskPoints;

  DESCRIBED(MapCanvasView)
};

class MapCanvasCtrl : public CtrlOf<MapCanvasView> {
 public:
  ObjectRef UnderPanel;
  ObjectRef CameraCtrl;            // the rig that a drag pans
  engine::Vector2 XRange, ZRange;  // its least and greatest place

  void InitState() override;
  void AddListeners() override;
  void RemoveListeners() override;
  void ShowUnderPanel(int idx);

 protected:
  void OnFrame() override;

 private:
  void OpenPanel();
  void Sortie();

  engine::Vector2 DragStartPos;
  std::optional<int> mission_;
  Wiring sortie_;

  DESCRIBED(MapCanvasCtrl)
};

// Shows the stages that are passed, and the one after them. A stage has the children "BG" and "BGClear".
class MissionMapCtrl : public engine::Component {
 public:
  std::vector<ObjectRef> MissionStage;

  void RefreshMissionStage();
  static void SetStageClear(ObjectRef stage);

 protected:
  void OnStart() override { RefreshMissionStage(); }

  DESCRIBED(MissionMapCtrl)
};

}  // namespace Prototype
