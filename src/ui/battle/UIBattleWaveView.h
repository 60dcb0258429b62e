#pragma once
#include "engine/tween/Tween.h"
#include "ui/framework/screen/HudView.h"

// Counts the seconds of game time to the next wave, in two digits at most. The scripts start it.
class UIBattleWaveView : public engine::Component {
 public:
  static constexpr int Hidden = -1;
  static inline engine::Ref<UIBattleWaveView> battleWaveInstance;  // the one that woke last

  engine::Ref<engine::Image> numberIconA, numberIconB;     // the tens, which may be absent, and the units
  std::vector<engine::Ref<engine::Sprite>> numberSprites;  // 0 to 9

  float currentNextWaveTime = 0;
  int currentShowNumber = 0;

  // 0 ends the countdown.
  void ShowWaveTip(int nextWaveTime);

 protected:
  void OnWake() override { battleWaveInstance = this; }
  void OnFrame() override;

 private:
  void ResetNumber(int seconds);
  void HideBattleWave();

  engine::Tween fade_;

  DESCRIBED(UIBattleWaveView)
};

// Shows its children one after the other, round and round.
class UIChildUnitChangeAvtive : public HudView {
 public:
  float time = 0.2f;  // seconds of each

 protected:
  void OnEnable() override;
  void OnFixedStep() override;

 private:
  float timer_ = 0;
  int shown_ = 0;

  DESCRIBED(UIChildUnitChangeAvtive)
};
