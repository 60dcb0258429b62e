#include "battle/buffs/NPCActor.h"

#include "battle/actors/PlayerActor.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/state/GameState.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr float VanishDelay = 0.2f;

struct Offer {
  NPCEventType Kind;
  int Count;
  UIEventType Page, OfflinePage;
};

constexpr Offer Offers[] = {
    {NPCEventType::Buff3Pick1, 3, UIEventType::npc3In1, UIEventType::npc3In1},
    {NPCEventType::BuffTwoPool2Pick1, 2, UIEventType::npc2Pool1, UIEventType::npc2Pool1},
    {NPCEventType::BuffWorkBench, 3, UIEventType::npcWorkBench, UIEventType::npcWorkBench},
    {NPCEventType::WeaponBuff, 3, UIEventType::npcWeapon, UIEventType::npc3In1},
    {NPCEventType::SprintBuff, 3, UIEventType::npcSprint, UIEventType::npc3In1},
    {NPCEventType::buffrepeater, 2, UIEventType::npcBuffrepeater, UIEventType::npcBuffrepeater},
};

}  // namespace

void NPCActor::Setup() {
  IsInvoke = IsChated = IsBusinessed = false;
  BuffSystem::Instance().AddNpcTriggerBusinessHandler(InsId, On<&NPCActor::OnNpcBusinessedHandler>(this));
  PlayEffect();
  const Ref<SceneObject> self = Owner();
  if (isFocus && std::ranges::count(GameHelper::CameraFocus, self) == 0) GameHelper::CameraFocus.push_back(self);
}

void NPCActor::PlayEffect() { ExtensionMethods::StartAllEffect(Owner()); }

void NPCActor::Touch(const Collider& other) {
  if (IsBusinessed || IsChated || IsInvoke) return;
  if (ExtensionMethods::GetTagType(other.Owner().Tag()) != ObjectType::Player) return;
  if (PlayerInsideGrowCtrl::Instance().GrowState() == PlayerInsideGrowState::LvUpAniPlaying) return;
  IsInvoke = true;
  RepairPlayer();
  BuffSystem::Instance().InvokeBusinessEvent(true);
  BuffSystem::Instance().AddNpcTriggerChatHandler(InsId, On<&NPCActor::OnNpcChatHandler>(this));
  vanishing_ = GameHelper::Wait(VanishDelay, {this, [this] { Owner().SetActive(false); }});
  GameHelper::Wait(ShowDelay, On<&NPCActor::NPCEventAction>(this));
}

void NPCActor::RepairPlayer() {
  const float share = std::exchange(Repairs, 0.0f);
  if (const Ref<PlayerActor> player = GameHelper::Player(); player && share > 0)
    player->SetHP(player->HP() + share * player->MaxHp());
}

void NPCActor::NPCEventAction() {
  Log::Info("执行网络请求 【获取buff】 【{0}】", NPCEventType);
  Log::Info("【获取buff】 打开面板");
  const Offer* offer = std::ranges::find(Offers, NPCEventType, &Offer::Kind);
  if (offer == std::end(Offers)) return FinishWithoutOffer();

  if (!PlayerModel::IsNet()) {
    const bool isDrawn = Guard([] { PlayerInsideGrowCtrl::Instance().GetGrowBuffDecision(); });
    return isDrawn ? UIUpdateBuff(offer->OfflinePage) : FinishWithoutOffer();
  }
  const Callback<> show(this, [this, offer] {
    PlayerInsideGrowCtrl::Instance().SelectableBuffs.empty() ? FinishWithoutOffer() : UIUpdateBuff(offer->Page);
  });
  const NetworkEvent request = NetworkEvent::GetBuffList(Internet::Data::TRIGGER::NPC, offer->Count, ResId, show);
  if (!EventManager::QueueEvent(request)) WaitAgain();
}

void NPCActor::UIUpdateBuff(UIEventType type) const { PlayerInsideGrowCtrl::Instance().UIUpdateBuff(type); }

void NPCActor::OnNpcChatHandler() {
  IsChated = true;
  BuffSystem::Instance().RemoveNpcTriggerChatHandler(InsId, On<&NPCActor::OnNpcChatHandler>(this));
  std::erase(GameHelper::CameraFocus, Ref<SceneObject>(Owner()));
}

void NPCActor::FinishWithoutOffer() {
  OnNpcChatHandler();
  BuffSystem::Instance().InvokeBusinessEvent(false);
}

void NPCActor::WaitAgain() {
  vanishing_.Stop();
  IsInvoke = false;
  BuffSystem::Instance().RemoveNpcTriggerChatHandler(InsId, On<&NPCActor::OnNpcChatHandler>(this));
  BuffSystem::Instance().InvokeBusinessEvent(false);
  Owner().SetActive(true);
}

void NPCActor::OnDestroy() {
  std::erase(GameHelper::CameraFocus, Ref<SceneObject>(Owner()));
  if (BuffSystem* buffs = BuffSystem::Existing()) {
    buffs->RemoveNpcTriggerBusinessHandler(InsId, On<&NPCActor::OnNpcBusinessedHandler>(this));
    buffs->RemoveNpcTriggerChatHandler(InsId, On<&NPCActor::OnNpcChatHandler>(this));
  }
}

DESCRIBE(NPCActor) {
  using T = NPCActor;
  type.Inherits<Component>()
      .Implements<IDelayLive>()
      .Fields<&T::isFocus, &T::NPCEventType, &T::ShowDelay, &T::Repairs>()
      .State<&T::ResId, &T::InsId, &T::IsInvoke, &T::IsBusinessed, &T::IsChated>()
      .Methods<&T::Setup, &T::PlayEffect, &T::NPCEventAction, &T::UIUpdateBuff, &T::OnNpcBusinessedHandler,
               &T::OnNpcChatHandler>();
}
