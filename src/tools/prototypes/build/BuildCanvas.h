#pragma once
// The build screen: a slot takes resources, works for hours, and may give a part.
#include "tools/prototypes/SharedViews.h"
#include "tools/prototypes/build/TimeDataSystem.h"

class WindowView;

namespace Prototype {

DESCRIBED_ENUM(BuildBoxState, Start, Doing, Complete);

class BuildBoxView : public HudView {
 public:
  LabelRef ResCount, Time;
  ButtonRef AddRes, CutRes, Build, Get, Speed;

  void SetRes(int v) { Widgets::SetText(ResCount, v); }
  void SetTime(TimeData d) { Widgets::SetText(Time, engine::Format("{0}：{1}：{2}", d.Hour, d.Minute, d.Second)); }

  DESCRIBED(BuildBoxView)
};

// One slot. The moment at which it is done stands in the device's preferences under its ID, until it is collected.
class BuildBoxCtrl : public CtrlOf<BuildBoxView> {
 public:
  static constexpr int ResDef = 160, ResMax = 800, ResMin = 100, ResCha = 10;

  ObjectRef Start, Doing, Complete;
  int ID = 0;
  BuildBoxState CurState = BuildBoxState::Start;
  int CurResCount = ResDef;

  void InitState() override;
  void AddListeners() override;

  void ShiftState(BuildBoxState state);
  void SetResCount(int change);
  void ResetResCount() { SetResCount(ResDef - CurResCount); }
  void OnClickBuild();
  void OnClickGet();
  static TimeData CalBuildTime(int resources);

  // Empty while nothing is being built.
  std::string BuildCompleteTime() const;
  // Without a moment, that of a build of the chosen amount which begins now.
  void SetCompleteTime() const;
  void SetCompleteTime(TimeData d) const;
  void SetCompleteTimeAtNow() const { SetCompleteTime(TimeDataSystem::GetNowTime()); }
  void ClearCompleteTime() const;
  // A text that cannot be read counts as reached.
  TimeData GetCompleteTime() const;
  static bool CheckBuildCompleted(TimeData due) { return TimeDataSystem::CheckTimeBeforeNow(due); }
  static TimeData CalNeedTime(TimeData due) { return TimeDataSystem::Sub(due, TimeDataSystem::GetNowTime()); }

 protected:
  void OnEnable() override;

 private:
  engine::Routine ShowBuildTime();

  engine::RoutineHandle countdown_;

  DESCRIBED(BuildBoxCtrl)
};

// The cell of what was built.
class ItemUnitView : public HudView {
 public:
  engine::Ref<Prototype::PropLineView> PropLineView;
  ImageRef Icon;
  LabelRef Describe_;

  DESCRIBED(ItemUnitView)
};

class BuildCanvasView : public CanvasView {
 public:
  engine::Ref<ItemUnitView> EquipBoxView;
  engine::Ref<::WindowView> WindowView;
  ButtonRef Mask;

  DESCRIBED(BuildCanvasView)
};

class BuildCanvasCtrl : public CtrlOf<BuildCanvasView> {
 public:
  ObjectRef ItemMask;  // shown after collecting

  void InitState() override { View().Refresh({}); }
  void AddListeners() override;
  // Half of the builds give a random part.
  void GetItemHandler();

  DESCRIBED(BuildCanvasCtrl)
};

}  // namespace Prototype
