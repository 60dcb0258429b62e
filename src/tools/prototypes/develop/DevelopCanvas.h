#pragma once
// The talents' screen. It shows its groups and their locks; researching was never built.
#include "tools/prototypes/SharedViews.h"

namespace Prototype {

DESCRIBED_ENUM(TalentType, HP, DEF, SPD, ATK, CRI, CRIRATE, FIRERATE, DEFRATE, HPCURE);

class DevelopUnitView : public HudView {
 public:
  ImageRef ContentIcon;
  LabelRef ResText, LvText;
  ButtonRef ContentBt;

  void SetResCount(int count) { Widgets::SetText(ResText, count); }
  void SetIcon(engine::Ref<engine::Sprite> sprite, int lv);
  void SetLv(int lv) { Widgets::SetText(LvText, engine::Format("LV {0}", lv)); }

  DESCRIBED(DevelopUnitView)
};

class DevelopUnitCtrl : public CtrlOf<DevelopUnitView> {
 public:
  Prototype::TalentType TalentType{};
  ObjectRef Mask;
  int FCost = 0;  // at level 0
  int CurrentResPoint = 0;

  void InitState() override { SetLockState(false); }
  void SetLockState(bool bLock) { Widgets::SetActive(Mask, bLock); }
  // Each level costs three tenths more.
  void CalSetResPoint(int cost, int lv);

  DESCRIBED(DevelopUnitCtrl)
};

class DevelopGroupCtrl : public engine::Component {
 public:
  int GroupLv = 0;
  ObjectRef Mask;
  int UnLockCount = 0;  // still needed

  void Init();
  // Groups above level 2 keep their mask as it is.
  void CheckLock();
  int CurrentAddCount() const { return 0; }
  void SetLockState(bool bLock) { Widgets::SetActive(Mask, bLock); }

  DESCRIBED(DevelopGroupCtrl)
};

class DevelopCanvasView : public CanvasView {
  DESCRIBED(DevelopCanvasView)
};

class DevelopCanvaCtrl : public CtrlOf<DevelopCanvasView> {
 public:
  // Of two groups of one level, the first.
  engine::Dictionary<int, engine::Ref<DevelopGroupCtrl>> MapLvToDevelopGroup;

  void InitState() override;
  void AddListeners() override;
  void InitDevelopGroup();

  DESCRIBED(DevelopCanvaCtrl)
};

}  // namespace Prototype
