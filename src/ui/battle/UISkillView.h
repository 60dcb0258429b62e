#pragma once
#include "framework/core/Holder.h"
#include "ui/framework/screen/HudView.h"

struct ActiveSkillReleasedEvent;
struct BattleRushButtonStateEvent;
struct EnterRoomEvent;
struct GetEnergyBlockEvent;

// The active skill's button, with its cost and its cooldown, and the glow of a dash that is ready.
class UISkillView : public HudView {
 public:
  engine::Ref<engine::SceneObject> root, maskObj;
  engine::Ref<engine::SceneObject> spBlue, spRed;  // the cost: it can be paid, or not
  engine::Ref<engine::SceneObject> Vfx_Complete_skill, Vfx_Complete_skill_once;
  engine::Ref<engine::SceneObject> Vfx_Complete_rush, Vfx_Complete_rush_once;  // may be absent
  engine::Ref<engine::Image> bg, icon, circle;
  engine::Ref<engine::Label> dTime, spBlueText, spRedText;
  engine::Ref<engine::Button> skillBt, lockBt;
  float checkTime = 0.1f;  // seconds between two looks at the player

  // Shows the button. What the player still lacks by then follows with the next look.
  void Init() override;
  void SetSpState();
  void SetCdState();
  bool SkillEnable() const { return skillEnable_; }
  void SetSkillEnable(bool enable);
  void OnRushEnableHandler(const BattleRushButtonStateEvent& event);

 protected:
  void OnStart() override;
  void OnFixedStep() override;

 private:
  void LookAtPlayer();
  void ShowIcon();

  float timer_ = 0;
  bool skillEnable_ = false;

  DESCRIBED(UISkillView)
};

// The player's SP. It reads the store in the first room, and from then on keeps its own count.
class UISpBarCtrl : public Holder<> {
 public:
  engine::Ref<engine::Slider> spBar;
  engine::Ref<engine::Label> spText;

  float spValue = 0, maxSpValue = 0;

  void InitData();
  // A negative amount adds.
  void SpDown(float amount);

  void EnterRoomEventHandler(const EnterRoomEvent&);
  void GetEnergyBlockHandler(const GetEnergyBlockEvent& event);
  void ActiveSkillReleasedHandler(const ActiveSkillReleasedEvent& event);

 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  void Show(float sp);

  Holdings untilFirstRoom_;

  DESCRIBED(UISpBarCtrl)
};
