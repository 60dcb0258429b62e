#pragma once
#include <set>

#include "battle/core/HitContract.h"
#include "engine/base/Dictionary.h"
#include "engine/scene/loop/Routine.h"
#include "framework/core/Singleton.h"

DESCRIBED_ENUM(BuffWeightPool, Attack, Heal);

// The buffs that the player holds in this run. What a buff does is the scripts' business.
class BuffSystem : public Singleton<BuffSystem> {
 public:
  std::vector<int> currentBuff;  // in the order they came; a repeatable one once for each time

  engine::Dictionary<int, float> MapIDToAttackWeight, MapIDToHealWeight;
  engine::Dictionary<int, std::string> MapIDToDamageTag;

  // Makes one object of each class that has a BuffInfoAttribute, and keeps none.
  static void LoadBuffData();

  // The id is listed only after the script has run, and not at all when the buff has removed itself by then.
  void AddBuff(int id);
  bool IsHeld(int id) const { return std::ranges::count(currentBuff, id) > 0; }
  // Whether an offer may hold it. AddBuff only refuses a second one of those that do not stack.
  bool MayBeTaken(int id) const;
  // Every stack of it.
  void RemoveBuff(int id);
  void RemoveAllBuff();
  void PlayAddBuffEffect(float delay);
  // Adds the held buffs' tags to those of a hit, and gives that list back.
  DamageTagList& GetCurrentBuffDamageTag(DamageTagList& input);
  void InitBuffDamageTags();

  // The weighted pools of a two-pool offer.
  void BattleInit();
  int SelectOne(BuffWeightPool pool);
  std::vector<int> TwoPoolSelect(BuffWeightPool pool1, BuffWeightPool pool2);
  void OnSelected(int idx, int buffId);

  // How a room's NPCs learn that an offer is open (business), and the one that made it that it was taken (chat).
  void AddNpcTriggerBusinessHandler(int insId, engine::Callback<bool> call);
  void RemoveNpcTriggerBusinessHandler(int insId, engine::Callback<bool> call);
  void InvokeBusinessEvent(bool IsBusinessed);
  void AddNpcTriggerChatHandler(int insId, engine::Callback<> call);
  void RemoveNpcTriggerChatHandler(int insId, engine::Callback<> call);
  void InvokeChatEvent();

 private:
  // An NPC has at most one listener here.
  template <class... Parameters>
  struct NpcListeners {
    engine::Signal<Parameters...> Calls;
    std::set<int> Npcs;

    void Add(int insId, engine::Callback<Parameters...> call) {
      if (Npcs.insert(insId).second) Calls.Add(std::move(call));
    }
    void Remove(int insId, const engine::Callback<Parameters...>& call) {
      if (Npcs.erase(insId)) Calls.Remove(call);
    }
  };

  NpcListeners<bool> business_;
  NpcListeners<> chat_;
  engine::RoutineHandle gainEffect_;

  DESCRIBED(BuffSystem)
};
