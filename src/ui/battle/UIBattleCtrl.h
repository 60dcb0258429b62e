#pragma once
#include "framework/core/events/UIEventType.h"
#include "ui/framework/screen/HudBase.h"

class UIBattleView;
struct EnterRoomEvent;
struct MonsterGroupDeadTriggerEvent;
struct UpdateBossHpBarEvent;

DESCRIBED_ENUM(BattleUIPage, Battle, Pause, GetBuff, End, Cameraset);

// The battle's canvas: its pages, the pause, and the buttons. The scripts reach it through BattleUtils. They end a
// battle that is given up, and show offers and results on panels of their own; GetBuff and End are plain pages for a
// script that has none.
class UIBattleCtrl : public HudBase {
 public:
  // The device's preference that holds the day on which giving up needs no confirmation.
  static inline const std::string NO_CONFIRM_KEY = "_giveupNoConfirm";

  engine::Ref<engine::SceneObject> pausePage, battlePage, endPage, levelupPage, camerasetPage;

  engine::Ref<UIBattleView> View;
  UIEventType currentBuffUIEventType = UIEventType::iLvUp;  // the kind of offer that the GetBuff page answers
  int Buff2PickId = 0;                                      // the last pick there
  bool reset = false;                                       // its offer has been drawn again
  bool isOnTurn = false;

  void InitState() override;
  void AddListeners() override;
  void RemoveListeners() override;

  // The new page from the beginning of a turn on.
  BattleUIPage currentPage() const { return pages_.Current(); }
  const auto& MapPageToObj() const { return pages_.Roots(); }
  // A turn to the current page, or during another, is dropped: it gives false and never calls back.
  bool TurnPage(BattleUIPage toPage, engine::Callback<> complete = nullptr);
  // Each counts its pause only when the page turns.
  void OnPauseClicked();
  void OnResumeClicked();
  void OnSkillClicked();

  // Both follow the player's settings.
  void RefreshSkillIconPos();
  void RefreshRushButton();

 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  void InitPage();
  void WirePausePage();
  void WireOfferAndEnd();

  void OnClickGiveUp();
  void OnClickConfirmOK();
  void OnClickConfirmCancel();
  void OnSettingsClicked();
  void OnCamerasetClicked() { TurnPage(BattleUIPage::Cameraset); }
  void OnCamerasetBackClicked() { TurnPage(BattleUIPage::Pause); }
  void OnBuffChosen(int index);
  void OnRedrawClicked();
  void OnResultClicked();

  void UpdateBossHpBarHandler(const UpdateBossHpBarEvent& event);
  void MonsterGroupDeadTriggerHandler(const MonsterGroupDeadTriggerEvent&);
  void EnterRoomHandler(const EnterRoomEvent&);

  Pages<BattleUIPage> pages_{*this, BattleUIPage::Battle};

  DESCRIBED(UIBattleCtrl)
};
