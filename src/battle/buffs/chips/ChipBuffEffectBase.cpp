#include "battle/buffs/chips/ChipBuffEffectBase.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/FlowEvents.h"

using namespace engine;

void ChipBuffEffectBase::InitChip(const std::string& paramaterStr) {
  paramatersStr = paramaterStr;
  IsparaInit = false;
  started_.Listen(On<&ChipBuffEffectBase::OnUnInstallEventHandle>(this));
  started_.Listen(On<&ChipBuffEffectBase::OnInstallEventHandle>(this));
  // The first room queues this event before its EnterRoomEvent is delivered. Without a listener the bus would drop it,
  // and OnInstall would listen in vain.
  started_.Listen<EnemyAISpawnEvent>([](const EnemyAISpawnEvent&) {});
}

void ChipBuffEffectBase::SplitInitConfigValue() {
  paraArray = Text::Split(paramatersStr, "|");
  IsparaInit = true;
}

void ChipBuffEffectBase::OnInstallEventHandle(const EnterRoomEvent&) {
  if (!BattleUtils::BattleMgr || BattleUtils::BattleMgr->CurRoundNum != 1) return;
  InitConfig();
  OnInstall();
}

void ChipBuffEffectBase::OnUnInstallEventHandle(const BattleClearEvent&) {
  started_.Release();
  OnUninstall();
}

void ChipBuffEffectBase::OnUninstall() {
  installed_.Release();
  for (const auto& [id, stack] : Dic_BuffEffectStack) {
    for (size_t left = stack->size(); left > 0; --left) RemoveBuffEffect(nullptr, id);
  }
}

void ChipBuffEffectBase::AddBuffEffect(Record data, int buffid) {
  Dic_BuffEffectStack[buffid].Ensure();
  OnAddBuffEffect(std::move(data), buffid);
}

void ChipBuffEffectBase::OnRemoveBuffEffect(Record, int buffid) {
  const Shared<BuffEffectBase::Stack> stack = Dic_BuffEffectStack.ValueOr(buffid);
  if (stack && !stack->empty()) stack->front()->PushToPool();
}

DESCRIBE(ChipBuffEffectBase) {
  using T = ChipBuffEffectBase;
  type.Fields<&T::ID>()
      .State<&T::ChipLv, &T::Dic_BuffEffectStack, &T::paramatersStr, &T::paraArray, &T::IsparaInit>()
      .Method<&T::GetValue<float>>("GetValue")
      .Methods<&T::InitChip, &T::SplitInitConfigValue, &T::OnInstallEventHandle, &T::OnUnInstallEventHandle,
               &T::InitConfig, &T::OnInstall, &T::OnUninstall, &T::AddBuffEffect, &T::RemoveBuffEffect,
               &T::OnAddBuffEffect, &T::OnRemoveBuffEffect>();
}
