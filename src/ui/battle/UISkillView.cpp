#include "ui/battle/UISkillView.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/CdCtrl.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;
using GameHelper::Player;
using Widgets::SetActive;
using Widgets::SetText;

void UISkillView::OnStart() {
  skillBt->SetInteractable(false);
  SetActive(root, false);
  wired_.Keep(GameHelper::WaitSingle(2 * Time::Delta(), On<&UISkillView::Init>(this)));
  // The game stands still until the player sees the room, so no step would come before that.
  wired_.Listen<EnterRoomEvent>([this](const EnterRoomEvent&) { LookAtPlayer(); });
}

void UISkillView::Init() {
  ShowIcon();
  SetSpState();
  SetCdState();
  SetActive(root, true);
}

void UISkillView::OnFixedStep() {
  timer_ += Time::FixedStep;
  if (timer_ <= checkTime) return;
  timer_ = 0;
  LookAtPlayer();
}

void UISkillView::LookAtPlayer() {
  if (!Player()) return;
  const bool ready = SkillSystem::Instance().IsAciveSkillReady();
  skillBt->SetInteractable(ready);
  Widgets::SetSprite(bg, ready ? skillBt->Sprites().Highlighted : skillBt->Sprites().Disabled);
  ShowIcon();
  SetCdState();
  SetSpState();
}

void UISkillView::ShowIcon() {
  const SkillRes* skill = SkillSystem::Instance().PlayerSkillRes.Find(SkillType::ActiveSkill);
  if (skill && Player()) Widgets::SetSprite(icon, skill->skillIcon);
}

void UISkillView::SetSpState() {
  const SkillSystem& skills = SkillSystem::Instance();
  const Ref<PlayerActor> player = Player();
  if (!player || !skills.PlayerSkillGroup.ValueOr(SkillType::ActiveSkill)) return;
  const float cost = skills.currentActiveSkillSp;
  SetText(spRedText, RoundHalfEven(cost));
  SetText(spBlueText, RoundHalfEven(cost));
  const bool isAffordable = cost <= player->SpCtrl->CurSp(), isCool = player->SkillCdCtrl->IsComplete();
  SetActive(spBlue, isAffordable);
  SetActive(spRed, !isAffordable);
  SetActive(lockBt, !isAffordable && isCool);
  SetSkillEnable(isAffordable && isCool);
}

void UISkillView::SetCdState() {
  if (!Player()) return;
  CdCtrl& cooldown = *Player()->SkillCdCtrl;
  const Optional<float> left = cooldown.lastCd(), whole = cooldown.BaseCd();
  const bool isCool = left && *left <= 0;  // a frame before the skill is ready, which may be long
  SetActive(maskObj, !isCool);
  if (isCool) return;
  SetActive(lockBt, false);
  circle->SetFillAmount(left && whole && *whole != 0 ? *left / *whole : 0);
  SetText(dTime, left && whole ? Format("{0:F1}s", *left) : "");
}

void UISkillView::SetSkillEnable(bool enable) {
  if (std::exchange(skillEnable_, enable) == enable) return;
  SetActive(Vfx_Complete_skill_once, enable);
  SetActive(Vfx_Complete_skill, enable);
}

void UISkillView::OnRushEnableHandler(const BattleRushButtonStateEvent& event) {
  for (const Ref<SceneObject>& glow : {Vfx_Complete_rush, Vfx_Complete_rush_once}) {
    if (glow) glow->SetActive(event.IsEnable);
  }
}

void UISpBarCtrl::OnWake() {
  held_.Listen(On<&UISpBarCtrl::GetEnergyBlockHandler>(this));
  held_.Listen(On<&UISpBarCtrl::ActiveSkillReleasedHandler>(this));
  untilFirstRoom_.Listen(On<&UISpBarCtrl::EnterRoomEventHandler>(this));
}

void UISpBarCtrl::OnDestroy() {
  untilFirstRoom_.Release();
  Holder::OnDestroy();
}

void UISpBarCtrl::EnterRoomEventHandler(const EnterRoomEvent&) {
  if (!Player()) return;
  InitData();
  untilFirstRoom_.Release();
}

void UISpBarCtrl::GetEnergyBlockHandler(const GetEnergyBlockEvent& event) { SpDown(-event.spAdd); }

void UISpBarCtrl::ActiveSkillReleasedHandler(const ActiveSkillReleasedEvent& event) { SpDown(event.spDown); }

void UISpBarCtrl::InitData() {
  maxSpValue = Player()->SpCtrl->MaxSp();
  spValue = Player()->SpCtrl->CurSp();
  Show(spValue);
}

void UISpBarCtrl::SpDown(float amount) {
  const float sp = spValue - amount;
  Show(sp);
  spValue = std::min(sp, maxSpValue);
}

void UISpBarCtrl::Show(float sp) {
  spBar->SetValue(maxSpValue == 0 ? 0 : sp / maxSpValue);
  SetText(spText, RoundHalfEven(std::min(sp, maxSpValue)));
}

DESCRIBE(UISkillView) {
  using V = UISkillView;
  type.Inherits<HudView>()
      .Fields<&V::root, &V::maskObj, &V::spBlue, &V::spRed, &V::Vfx_Complete_skill, &V::Vfx_Complete_skill_once,
              &V::Vfx_Complete_rush, &V::Vfx_Complete_rush_once, &V::bg, &V::icon, &V::circle, &V::dTime,
              &V::spBlueText, &V::spRedText, &V::skillBt, &V::lockBt, &V::checkTime>()
      .Property<&V::SkillEnable, &V::SetSkillEnable>()
      .Methods<&V::SetSpState, &V::SetCdState, &V::OnRushEnableHandler>();
}

DESCRIBE(UISpBarCtrl) {
  using V = UISpBarCtrl;
  type.Inherits<Component>()
      .Fields<&V::spBar, &V::spText>()
      .State<&V::spValue, &V::maxSpValue>()
      .Methods<&V::InitData, &V::SpDown>();
}
