#pragma once
#include "battle/core/HitContract.h"
#include "engine/base/Dictionary.h"
#include "framework/core/Singleton.h"

DESCRIBED_ENUM(BuffWeightPool, Attack, Heal);

// The buffs that the player holds in this run. What a buff does is the scripts' business.
class BuffSystem : public Singleton<BuffSystem> {
 public:
  std::vector<int> currentBuff;  // in the order they came; a repeatable one once for each time

  void AddBuff(int id);
  // Every stack of it.
  void RemoveBuff(int id);
  void RemoveAllBuff();
  void PlayAddBuffEffect(float delay);
  // A hit's tags and those of the held buffs.
  DamageTagList GetCurrentBuffDamageTag(DamageTagList input);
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

  DESCRIBED(BuffSystem)
};
