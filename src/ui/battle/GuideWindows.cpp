#include "ui/battle/GuideWindows.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/account/SaveFlags.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/time/GameSpeed.h"
#include "framework/game/time/TimedCallbacks.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

namespace {

constexpr float UntilRecycled = -1;
constexpr Vector3 FlatOnTheFloor{90, 0, 0};

}  // namespace

void UIPowerSkillGuideWin::Init() { wired_.Listen(On<&UIPowerSkillGuideWin::OnEndGuide>(this)); }

void UIPowerSkillGuideWin::OnEnable() {
  End();
  LightRing();
  if (GameHelper::GetGuideStateById(GuideId)) return End();
  EventManager::QueueEvent(EndUIGuide(0));
  EventManager::QueueEvent(CheckUIGuideById(GuideId));
  GameHelper::GamePause();
  pause_.OnRelease(GameHelper::GameResume);
}

void UIPowerSkillGuideWin::LightRing() {
  UIPowerBarCtrl = GameHelper::Player()->UIPowerBarCtrl;
  Transform& ring = UIPowerBarCtrl->GetTransform();
  ins = EffectSystem::Instance().PlayFromPrefab(StaticDataUtils::Instance()->EffectConfigData->powerSkillShowEffect,
                                                ring, UntilRecycled);
  Transform& light = ins->GetTransform();
  light.SetLocalPosition(Vector3::Zero);
  light.SetLocalEulerAngles(Vector3::Zero);
  light.SetLocalScale(Vector3::One);
  light.SetParent(ring.Parent());
  ring.Owner().SetActive(true);
}

void UIPowerSkillGuideWin::OnFrame() {
  if (ins && ins->ActiveInHierarchy()) ins->GetTransform().SetEulerAngles(FlatOnTheFloor);
}

void UIPowerSkillGuideWin::OnEndGuide(const EndUIGuide& event) {
  if (event.GuideId == GuideId) End();
}

void UIPowerSkillGuideWin::End() {
  if (const Ref<SceneObject> light = std::exchange(ins, nullptr)) EffectSystem::Instance().RecycleInstance(light);
  pause_.Release();
}

void UIPowerSkillGuideWin::OnDestroy() {
  HudView::OnDestroy();
  pause_.Release();
}

void UIBuffGuideWin::OnEnable() { ExtensionMethods::OpenObjClickedClose(Owner()); }

void UIGuideTip::OnEnable() {
  Widgets::SetText(tipText, tip);
  whileShown_.Listen<PlayerEnterDoorEvent>([this](const PlayerEnterDoorEvent&) { Close(); });
  GameHelper::WaitSingle(lifeTime, On<&UIGuideTip::Close>(this));
}

void UIGuideTip::Close() { HudHelper::Hide(Owner()); }

void BattleHpBarSpineCtrl::OnWake() {
  held_.Listen<StartUIGuide>([this](const StartUIGuide& event) {
    if (event.GuideId == GuideId) Owner().SetActive(true);
  });
  held_.Listen<GuideTriggerEvent>([this](const GuideTriggerEvent&) { Owner().SetActive(false); });
}

DESCRIBE(UIPowerSkillGuideWin) {
  using V = UIPowerSkillGuideWin;
  type.Inherits<HudView>().Fields<&V::GuideId>().State<&V::UIPowerBarCtrl, &V::ins>().Methods<&V::OnEndGuide>();
}

DESCRIBE(UIBuffGuideWin) { type.Inherits<HudView>(); }

DESCRIBE(UIGuideTip) {
  type.Inherits<HudView>().Fields<&UIGuideTip::tip, &UIGuideTip::lifeTime, &UIGuideTip::tipText>();
}

DESCRIBE(BattleHpBarSpineCtrl) { type.Inherits<Component>().Fields<&BattleHpBarSpineCtrl::GuideId>(); }
