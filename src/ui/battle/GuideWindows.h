#pragma once
// What the tutorial shows in a battle.
#include "framework/core/Holder.h"
#include "ui/framework/screen/HudView.h"

class UIPowerBarCtrl;
struct EndUIGuide;

// Lights up the power ring, and holds the game paused until its guide has ended.
class UIPowerSkillGuideWin : public HudView {
 public:
  int GuideId = 204;

  engine::Ref<::UIPowerBarCtrl> UIPowerBarCtrl;
  engine::Ref<engine::SceneObject> ins;  // the light, while it plays

  void Init() override;
  void OnEndGuide(const EndUIGuide& event);

 protected:
  void OnEnable() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void LightRing();
  void End();

  Holdings pause_;

  DESCRIBED(UIPowerSkillGuideWin)
};

// Explains the offer of buffs, until it is clicked.
class UIBuffGuideWin : public HudView {
 protected:
  void OnEnable() override;

  DESCRIBED(UIBuffGuideWin)
};

// A text that closes itself after a while, or when the player takes a door.
class UIGuideTip : public HudView {
 public:
  std::string tip;
  float lifeTime = 1;  // seconds of game time
  engine::Ref<engine::Label> tipText;

 protected:
  void OnEnable() override;
  void OnDisable() override { whileShown_.Release(); }

 private:
  void Close();

  Holdings whileShown_;

  DESCRIBED(UIGuideTip)
};

// Shows its object from the start of its guide to the next of the tutorial's trigger zones. It listens from waking on.
class BattleHpBarSpineCtrl : public Holder<> {
 public:
  int GuideId = 0;

 protected:
  void OnWake() override;

  DESCRIBED(BattleHpBarSpineCtrl)
};
