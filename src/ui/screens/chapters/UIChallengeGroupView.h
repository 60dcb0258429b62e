#pragma once
#include "ui/screens/chapters/ChallengeParts.h"

namespace Internet::Data {
struct Weapon;
}
namespace Vantrel::Data::Model {
struct WeaponDungeonData;
}
class UIMainCtrl;
class UIPopWarnView;
struct ChallengeDetailResData;
struct ChapterResData;

// One difficulty of an instance, with the line to the next.
class UIDifficultyDotView : public HudView {
 public:
  engine::Ref<engine::Toggle> Toggle_Click;
  engine::Ref<engine::Button> Btn_Lock;  // its card wires it
  engine::Ref<engine::SceneObject> Img_LockLine, Img_UnLockLine, Panel_UnLock, Panel_Select, Panel_Lock;
  engine::Ref<engine::Label> Text_UnLockIndex, Text_SelectIndex;

  engine::Shared<ChapterResData> difficultyData;
  engine::Callback<int> Action_SelectDiff;

  void Show(engine::Shared<ChapterResData> difficulty, bool IsNextLock, bool IsLast);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIDifficultyDotView::Show); }
  void OnClickSelect(bool isOn);

 private:
  void ScrollIntoView() const;

  DESCRIBED(UIDifficultyDotView)
};

// An instance of the weapon dungeon. Its toggle asks the server for the day's loan weapon, and the answer unfolds the
// details. It can be started once it has that weapon and an open difficulty.
class UIChallengeGroupView : public ChallengeCardView {
 public:
  using Weapon = engine::Shared<Internet::Data::Weapon>;

  engine::Ref<UIMainCtrl> ctrl;
  engine::Ref<UIPopWarnView> mWarnView;
  engine::Ref<engine::Toggle> Toggle_ChallengeCard;
  engine::Ref<engine::Button> Btn_StartChallenge, Btn_StartChallengeLock, Btn_CloseTab, Btn_Lock, Btn_ShowWeaponDetail;
  engine::Ref<engine::Label> Text_Name, Text_Describe, Text_ChallengeCountTitle, Text_ChallengeCount, Text_Time,
      Text_RecommendRank, Text_WeaponName;
  engine::Ref<engine::Image> Img_ChallengeCard, Img_DifficultyTag, Img_RewardTag, Img_WeaponRank, Img_WeaponIcon;
  engine::Ref<engine::SceneObject> Panel_ChallengeDetail;
  engine::Ref<engine::Transform> Root_RewardPreview, Root_DifficultySelecrt;
  engine::Ref<engine::SceneObject> Prefab_RewardItem, Prefab_DifficultyDot;

  engine::Shared<ChallengeDetailResData> mCurChallengeDetailIdata;
  Weapon dailyweapon;
  int mCurSelectDiff = 1;
  engine::Callback<int> Action_SelectDetail;  // gets the instance's id when the details open

  void Show(engine::Shared<ChallengeDetailResData> instance, int index);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIChallengeGroupView::Show); }
  void UpdateUI();
  void OnClickShowDetailPanel(bool isOn);
  void InitDetailUI(Weapon weapon);
  // Also makes its chapter the current one.
  void OnFlushSelectDiff(int id);

 private:
  const Vantrel::Data::Model::WeaponDungeonData& ChosenRow() const;
  void ShowLoanWeapon();
  void ListDifficulties();
  void ShowChosenDifficulty();
  void ShowStartButton();
  void AskToStart();
  void Start(int chapter);
  void LendWeapon() const;

  bool hasDifficulty_ = false;
  Wiring dots_;
  Holdings starting_;

  DESCRIBED(UIChallengeGroupView)
};
