/*
 * Keeps the list of the player's buffs and tells the Lua scripts of each change to it. AddBuff and
 * RemoveBuff may be entered again from a running script, which is why additions under way are kept
 * in a chain. For offers it draws ids from an attack and a heal pool: BattleInit fills the
 * weights, SelectOne draws by them, and OnSelected raises the weight of what was taken. It also
 * lends the held buffs' damage tags to a hit, and passes business and chat signals on to NPCs.
 */
#include "battle/buffs/BuffSystem.h"

#include "battle/actors/PlayerActor.h"
#include "battle/buffs/Buff.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "data/design/buffs/BuffWeightTables.h"
#include "engine/base/types/Describe.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/time/TimedCallbacks.h"
#include "framework/game/values/Chance.h"
#include "scripting/lua/CallLuaSystem.h"

using namespace engine;
using namespace Vantrel::Data;

namespace {

constexpr float GainEffectDelay = 0.3f, GainEffectTime = 1;

// A buff that its script is adding, and around it the one whose script does so.
struct Addition {
  // The innermost addition, or null when no script is adding one. There is one chain for the whole
  // program, so additions belong on one thread.
  static inline Addition* latest = nullptr;

  explicit Addition(int id) : Id(id) {}
  // Steps back to the outer addition, also when the script call throws. This relies on additions
  // ending in the reverse order of their start, as local variables do.
  ~Addition() { latest = Outer; }

  int Id;
  bool IsRevoked = false;
  // Links in front of the former one while the object is being made.
  Addition* Outer = std::exchange(latest, this);
};

const Table::BuffBaseTable& BuffBaseConfig() { return *LocalData().BuffBaseConfig; }

void PlayGainEffect() {
  // Looked up when the wait is over, not when the buff is added, as the player may be gone by
  // then.
  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player) return;
  const Ref<SceneObject> look = StaticDataUtils::Instance()->EffectConfigData->getBuffEffect;
  const Ref<SceneObject> effect = EffectSystem::Instance().PlayFromPrefab(look, player->GetTransform(), GainEffectTime);
  ExtensionMethods::ResetLocal(effect->GetTransform(), false);
}

Dictionary<int, float> WeightsOf(const Table::BuffWeightTable& pool) {
  Dictionary<int, float> weights;
  // A rate of 0.5 on a base weight of 20 gives 10. The id is looked up in the base table too, so a
  // row in a pool needs one there.
  for (const auto& row : pool) weights.Add(row->Id, row->WeightRate * BuffBaseConfig()[row->Id]->BaseWeight);
  return weights;
}

void Favour(int buffId, Dictionary<int, float>& weights, const Table::BuffWeightTable& pool) {
  // An id outside this pool changes nothing. The raise builds on the current weight, so it
  // compounds: 10 with a percentage of 0.1 and a rate of 0.5 becomes 10.5, and the next time
  // 11.025.
  if (float* weight = weights.Find(buffId)) {
    *weight += *weight * BuffBaseConfig()[buffId]->SelectedWeightAddPercent * pool[buffId]->WeightRate;
  }
}

}  // namespace

void BuffSystem::LoadBuffData() {
  for (const TypeInfo* kind : Buff::Kinds()) Buff::Create(*kind);
}

void BuffSystem::AddBuff(int id) {
  // Both refusals come before the script is called, so it never hears of an unknown id or of a
  // second copy that may not stack.
  if (!BuffBaseConfig().CheckKey(id)) {
    return Log::Error("buff添加失败！！db 配置表中不存在 buffid 为【{0}】的数据行！！", id);
  }
  if (!BuffBaseConfig().IsRepeatBuff(id) && IsHeld(id)) {
    return Log::Warning("buff添加失败！！buffid为【{0}】的buff为不可叠加buff类型 ！！现已重复添加 ！！请检查！", id);
  }
  // Has to exist before the script runs, because RemoveBuff looks for it in the chain when the
  // script calls back.
  const Addition addition(id);
  CallLuaSystem::Instance().CallFunctionWithInt("AddBuffOne", id);
  Log::Info("添加Buff： BuffID-[{0}] ", id);
  PlayAddBuffEffect(GainEffectDelay);
  if (!addition.IsRevoked) currentBuff.push_back(id);
}

bool BuffSystem::MayBeTaken(int id) const {
  // The table holds the rule and asks back through the callback which other buffs are held.
  return BuffBaseConfig().MayBeTaken(id, [this](int other) { return IsHeld(other); });
}

void BuffSystem::RemoveBuff(int id) {
  // Removing 3 from 3, 5, 3 leaves 5. The script is still told just once, whatever the number of
  // stacks, and even if there was none.
  std::erase(currentBuff, id);
  // While its script runs, a buff is not in the list yet, so the erase alone would miss it.
  for (Addition* addition = Addition::latest; addition; addition = addition->Outer) {
    if (addition->Id == id) addition->IsRevoked = true;
  }
  CallLuaSystem::Instance().CallFunctionWithInt("RemoveBuffOne", id);
}

void BuffSystem::RemoveAllBuff() {
  // Emptied first, so a script that asks during the call finds no buff held.
  currentBuff.clear();
  CallLuaSystem::Instance().CallFunctionWithNoParam("RemoveBuffAll");
}

void BuffSystem::PlayAddBuffEffect(float delay) { gainEffect_ = GameHelper::Wait(delay, &PlayGainEffect, gainEffect_); }

void BuffSystem::InitBuffDamageTags() {
  for (const auto& row : BuffBaseConfig()) {
    // Buffs without a tag are left out, so the search for a held buff's tag can come back with
    // null.
    if (!row->DamageTag.empty()) MapIDToDamageTag.Set(row->Id, row->DamageTag);
  }
}

DamageTagList& BuffSystem::GetCurrentBuffDamageTag(DamageTagList& input) {
  // The map is filled at the first hit that finds a buff held, so nobody has to prepare it.
  if (MapIDToDamageTag.empty() && !currentBuff.empty()) InitBuffDamageTags();
  for (const int id : currentBuff) {
    const std::string* tag = MapIDToDamageTag.Find(id);
    // Two stacks of a buff, or two buffs with one tag, add that tag once. A tag that the hit
    // brought along is not added again.
    if (tag && std::ranges::count(input, *tag) == 0) input.push_back(*tag);
  }
  return input;
}

void BuffSystem::BattleInit() {
  // Starts again from the tables, which drops what OnSelected raised before.
  MapIDToAttackWeight = WeightsOf(*LocalData().BuffWeightAttackConfig);
  MapIDToHealWeight = WeightsOf(*LocalData().BuffWeightHealConfig);
}

int BuffSystem::SelectOne(BuffWeightPool pool) {
  if (pool == BuffWeightPool::Attack) return GameHelper::MapWeightSelectOne(MapIDToAttackWeight);
  if (pool == BuffWeightPool::Heal) return GameHelper::MapWeightSelectOne(MapIDToHealWeight);
  throw std::runtime_error(Format("传入的权重池类型有误！！:{0}", pool));
}

std::vector<int> BuffSystem::TwoPoolSelect(BuffWeightPool pool1, BuffWeightPool pool2) {
  // The id from pool1 is drawn first and stands first.
  return {SelectOne(pool1), SelectOne(pool2)};
}

void BuffSystem::OnSelected(int idx, int buffId) {
  // The index is the place in the offer, not the pool: 0 raises the attack weights, any other the
  // heal weights. That suits a pair drawn from Attack and then Heal.
  if (idx == 0) return Favour(buffId, MapIDToAttackWeight, *LocalData().BuffWeightAttackConfig);
  Favour(buffId, MapIDToHealWeight, *LocalData().BuffWeightHealConfig);
}

// While an NPC is listed, another call for it is dropped and the first listener stays, so a change
// needs a removal first. The chat handlers work the same way.
void BuffSystem::AddNpcTriggerBusinessHandler(int insId, Callback<bool> call) { business_.Add(insId, std::move(call)); }

void BuffSystem::RemoveNpcTriggerBusinessHandler(int insId, Callback<bool> call) { business_.Remove(insId, call); }

void BuffSystem::InvokeBusinessEvent(bool IsBusinessed) { business_.Calls(IsBusinessed); }

void BuffSystem::AddNpcTriggerChatHandler(int insId, Callback<> call) { chat_.Add(insId, std::move(call)); }

void BuffSystem::RemoveNpcTriggerChatHandler(int insId, Callback<> call) { chat_.Remove(insId, call); }

void BuffSystem::InvokeChatEvent() { chat_.Calls(); }

DESCRIBE(BuffSystem) {
  using T = BuffSystem;
  // BuffBaseConfig is a free function, so it is given its property name here.
  type.State<&T::currentBuff, &T::MapIDToAttackWeight, &T::MapIDToHealWeight, &T::MapIDToDamageTag>()
      .Property<&BuffBaseConfig>("BuffBaseConfig")
      .Properties<&Vantrel::Data::Table::BuffWeightTableA::MapIDToData>()
      .Methods<&T::LoadBuffData, &T::AddBuff, &T::MayBeTaken, &T::RemoveBuff, &T::RemoveAllBuff, &T::PlayAddBuffEffect,
               &T::GetCurrentBuffDamageTag, &T::InitBuffDamageTags, &T::BattleInit, &T::SelectOne, &T::TwoPoolSelect,
               &T::OnSelected, &T::AddNpcTriggerBusinessHandler, &T::RemoveNpcTriggerBusinessHandler,
               &T::InvokeBusinessEvent, &T::AddNpcTriggerChatHandler, &T::RemoveNpcTriggerChatHandler,
               &T::InvokeChatEvent>();
}
