#pragma once
#include "battle/core/BattleEnums.h"
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"
#include "game/progress/chapters/BattleStats.h"

namespace engine {
class StateMachine;
}

namespace Internet::Data {
struct BattleEnd;
struct ItemAddInfo;
}  // namespace Internet::Data

class BossDungeonRecorder;
class ChipBuffEffectBase;
class ItemObjectEmitter;
class PTDoorCtrl;
class PTRoomCtrl;
struct ActorPart;
struct Chip;
enum class ChapterBattleType : int32_t;

// Counters of an endless run, kept by the scripts.
struct EndlessPropArchive {
  int WeaponMeasurementCount = 0, CyberGeneCount = 0, EscapeDeathCount = 0;
  int EmergencyTreatmentCount = 0, MobileWarfareCount = 0;

  DESCRIBED(EndlessPropArchive)
};

// Owns the run from its first room to its result. The state machine on its object takes the steps.
class PTBattleMgr : public Holder<> {
 public:
  static inline const std::string FSM_EVENT_FINISHED = "FINISHED", FSM_EVENT_END = "END",
                                  FSM_EVENT_ROOMCLEAR = "ROOMCLEAR", FSM_EVENT_NEXTROUND = "NEXTROUND",
                                  FSM_EVENT_WIN = "WIN", FSM_EVENT_GIVEUP = "GIVEUP", FSM_EVENT_GAMESTART = "GAMESTART";

  engine::Ref<ItemObjectEmitter> Emitter;  // of a room's reward

  engine::Ref<engine::StateMachine> FSM;
  int LevelLength = 0;  // the chapter's rooms
  int CurRoundNum = 1;  // this room, from 1
  int CurProgress = 1;
  int GM_TargetIdx = -1;  // the room that the developer panel wants next
  engine::Ref<PTRoomCtrl> CurRoomCtrl;
  engine::Ref<PTDoorCtrl> CurDoorCtrl;
  engine::Shared<Internet::Data::ItemAddInfo> CurLevelDropInfo;
  bool bRoundLock = false;  // this room's door has been taken
  bool isGuideChapter = false;
  bool isEndlessLoaded = false;
  BattleStatMap CurrentBattleStatus = std::make_shared<BattleStatMap::element_type>();  // the server keeps it
  ::EndlessPropArchive EndlessPropArchive;
  engine::Callback<> battleEndAction;

  // What the scripts keep here: the parts and chips that were won, the chips' effects, and their waits.
  std::vector<engine::Shared<ActorPart>> ActorParts;
  std::vector<engine::Shared<Chip>> Chips;
  std::vector<engine::Shared<ChipBuffEffectBase>> ChipsList;
  std::vector<engine::RoutineHandle> Waits;
  void AddWait(engine::RoutineHandle wait);

  // The boss dungeon's clock in real seconds, 0 while it stands, and its limit.
  float LevelTimer = 0, LevelSumTime = 0;
  engine::Ref<::BossDungeonRecorder> BossDungeonRecorder;

  // A change of either is announced on the bus. The scripts move the second from Play over Playing to Stop.
  FSMBattleState FSM_STATE() const { return state_; }
  void SetFsmState(FSMBattleState state);
  BattleAniState FSM_LOADANISTATE() const { return loadAniState_; }
  void SetLoadAniState(BattleAniState state);
  std::string GetCurrentFsmState() const;
  void BattleFSMEvent(const std::string& eventName);

  ChapterBattleType GetChapterBattleType() const;
  LevelType LevelTypeOf(int room) const;
  std::string LevelTimerStr() const;
  bool IsNightMareBossMaxReach() const;
  int NightmareBossStage() const;
  int NightmareBossDamage() const;

  // Once a battle, and at the start of each room.
  void BattleInit();
  void InitLevelData();
  void FlushChipData();
  void Init();

  // Asks the server for that room, or with 0 for the next. Whoever handles the request tells of a failure: it is then
  // made again, and after the third the run is left to be resumed.
  void RequestLevel(int levelIdx);
  void EnterLevelFailed();
  // Tells the player that the run cannot go on, and gives it up.
  void Abandon();

  void CheckRoomDrop();
  // The player has taken the door.
  void BattleNextRoundOrWin();
  void CheckEndlessSaveData();
  // The same for a room that was left otherwise than by its door.
  void SaveEndlessRunAfter(int room);

  // Hands a report to the scripts, at the end and between rooms. `callback` runs when they have shown it.
  void BattleResult(engine::Shared<Internet::Data::BattleEnd> battleEnd, engine::Callback<> callback);
  // The report as the run stands now. The boss dungeon's score goes into the local record too.
  engine::Shared<Internet::Data::BattleEnd> Report(bool succeeded);
  void BattleEnd();
  void BattleWin();
  void BattleClear();

  void OnApplicationPause(bool paused) override;

 protected:
  void OnWake() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void RoomClearEventHandler();
  void RunBossDungeonClock();
  engine::Routine RequestLevelAgain();
  void ForgetLevelRequest();

  std::optional<int> requestedLevel_;  // until its room begins
  int levelFailures_ = 0;
  engine::RoutineHandle levelRetry_;
  FSMBattleState state_ = FSMBattleState::BattlePreload;
  BattleAniState loadAniState_ = BattleAniState::Preload;

  DESCRIBED(PTBattleMgr)
};
