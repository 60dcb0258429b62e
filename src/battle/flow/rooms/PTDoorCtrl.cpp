#include "battle/flow/rooms/PTDoorCtrl.h"

#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;

namespace {

Ref<SceneObject> SignOfNextRoom() {
  const PTBattleMgr& battle = *BattleUtils::BattleMgr;
  const GameBaseData& data = *StaticDataUtils::Instance()->GameBaseData;
  const int chapterId = ChapterSystem::Instance().currentChapterId;
  const LevelType next = battle.LevelTypeOf(battle.CurRoundNum + 1);
  if (battle.GetChapterBattleType() != ChapterBattleType::EndlessDungeon) return data.GetLevelDoor(chapterId, next);
  return data.GetLevelDoor(chapterId, std::max(battle.CurRoundNum - 1, 0), next);
}

}  // namespace

bool IsPlayerAvatar(const Collider& collider) { return collider.Owner().Name() == "AvatarObject"; }

void PTDoorCtrl::OnWake() {
  Ani = GetComponent<ClipPlayer>();
  Quad = GetTransform().Find("Quad");
  if (Quad) Quad->Owner().SetActive(false);
  if (Ani) Ani->Play(ANI_Gate_Closed);
}

void PTDoorCtrl::OpenDoor() {
  if (!Ani || CurDoorState != DoorState::Closed) return;
  Ani->Play(ANI_Gate_Open);
  CurDoorState = DoorState::Opened;
  // Before the sign, so that the way is open even if the configuration lacks that.
  if (Quad) Quad->Owner().SetActive(true);
  Instantiate(SignOfNextRoom(), GetTransform().Find("Green"))->GetTransform().SetLocalPosition(Vector3::Zero);
}

void DoorTrigger::OnWake() {
  const auto lock = [this](PlayerInsideGrowState state) {
    IsLock = state != PlayerInsideGrowState::Idle && state != PlayerInsideGrowState::LvUpChooseEnd;
  };
  lock(PlayerInsideGrowCtrl::Instance().GrowState());
  held_.Listen<FSMPlayerInsideGrowStateChangeEvent>([lock](const auto& change) { lock(change.latestState); });
}

void DoorTrigger::Touch(const Collider& other) {
  if (HasInvoke || !IsPlayerAvatar(other)) return;
  if (!IsLock) {
    BattleUtils::BattleMgr->BattleNextRoundOrWin();
    EventManager::QueueEvent(PlayerEnterDoorEvent());
    HasInvoke = true;
  } else if (PlayerInsideGrowCtrl::Instance().GrowState() == PlayerInsideGrowState::ExpAniPlaying) {
    EventManager::QueueEvent(FSMSkipExpAnimEvent());
  }
}

DESCRIBE(PTDoorCtrl) {
  using T = PTDoorCtrl;
  type.Inherits<Component>()
      .State<&T::ANI_Gate_Open, &T::ANI_Gate_Closed, &T::CurDoorState, &T::Ani, &T::Quad>()
      .Methods<&T::OpenDoor>();
}

DESCRIBE(DoorTrigger) { type.Inherits<Component>().State<&DoorTrigger::HasInvoke, &DoorTrigger::IsLock>(); }
