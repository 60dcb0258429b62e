#include "support/BattleTest.h"

#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattlePreCacheSystem.h"
#include "battle/flow/rooms/LocalNavMeshBuilder.h"
#include "data/design/chapters/ChapterRows.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/NavMesh.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "support/ScriptContent.h"

using namespace engine;
using BattleUtils::BattleMgr;
using GrowState = PlayerInsideGrowState;

namespace {

constexpr int TestLevelId = 1;
const std::string Prefabs = "Assets/_Assets_HotFix/Prefab/";

PlayerInsideGrowCtrl& Growth() { return PlayerInsideGrowCtrl::Instance(); }

Ref<SceneObject> Prefab(const std::string& name, const std::string& yaml) {
  static int count = 0;
  const std::string address = Format("Test{0}/{1}.prefab", ++count, name);
  Sandbox::AddContent({{address, yaml}});
  return Assets::Load<SceneObject>(address);
}

}  // namespace

StandInBattleScripts::StandInBattleScripts() {
  held_.Listen<FSMBattleLoadAniStateChangeEvent>([this](const auto& change) {
    if (change.latestState == BattleAniState::Play) CloseCurtain();
  });
  held_.Listen<FSMBattleStateChangeEvent>([](const auto& change) {
    if (BattleMgr && change.latestState == FSMBattleState::LevelLoadEnd)
      BattleMgr->SetLoadAniState(BattleAniState::Stop);
  });
  held_.Listen(On<&StandInBattleScripts::OnScreenUpdate>(this));
  held_.Listen<FSMLevelStartEvent>([this](const auto&) {
    if (std::exchange(isExperienceDue_, false)) ShowExperience();
  });
  held_.Listen<FSMPlayerInsideGrowStateChangeEvent>([this](const auto& change) {
    if (change.latestState != GrowState::LvUpChooseEnd) return;
    Growth().InvokeLvUpEndEvent();
    if (std::exchange(isExperienceDue_, false)) ShowExperience();
  });
  held_.Listen<BattleClearEvent>([this](const auto&) { isCleared_ = true; });
  held_.Listen<LuaBattleResultStartEvent>([this](const LuaBattleResultStartEvent& event) {
    Reports.push_back(event.battleEnd);
    if (!isCleared_) return;
    Result = event.battleEnd;
    EventManager::QueueEvent(LuaBattleResultEndEvent());
  });
}

void StandInBattleScripts::CloseCurtain() {
  if (!PlayerModel::IsNet() && BattleMgr->FSM_STATE() != FSMBattleState::BattlePreload) ++BattleMgr->CurRoundNum;
  BattleMgr->SetLoadAniState(BattleAniState::Playing);
}

void StandInBattleScripts::OnScreenUpdate(const UIUpdateEvent& update) {
  if (update.type == UIEventType::iExpUp) return ShowExperience();
  const bool isOfNpc = update.type >= UIEventType::npc3In1 && update.type <= UIEventType::npcBuffrepeater;
  if (update.type != UIEventType::iLvUp && !isOfNpc) return;
  ++Offers;
  if (TakesOffers) Pick(update.type);
}

void StandInBattleScripts::Pick(UIEventType offer) {
  EventManager::QueueEvent(UISelectBuffEvent(0, offer));
  if (offer == UIEventType::iLvUp) return;
  BuffSystem::Instance().InvokeChatEvent();
  BuffSystem::Instance().InvokeBusinessEvent(false);
}

void StandInBattleScripts::ShowExperience() {
  using enum PlayerInsideGrowState;
  const GrowState state = Growth().GrowState();
  if (state == LvUpChoosingUpdateUIBegin) {
    Growth().SetGrowState(LvUpChoosingUpdateUIEnd);
  } else if (Growth().IsEnterGrowFSM && BattleMgr->CurRoundNum >= BattleMgr->LevelLength) {
    for (const GrowState next : {ExpAniPlay, LvUpChooseEnd}) Growth().SetGrowState(next);
  } else if (BattleMgr->FSM_LOADANISTATE() != BattleAniState::Stop || (state != Idle && state != LvUpChooseEnd)) {
    isExperienceDue_ = true;
  } else {
    for (const GrowState next : {ExpAniPlay, ExpAniPlaying, ExpAniStop}) Growth().SetGrowState(next);
  }
}

void BattleRunTest::SetUp() {
  StartedGameTest::SetUp();
  Morrowgate::Battle::BattlePreCacheSystem::Instance().Init();
  const std::string monster = "Template: " + Prefabs + "Battle/Monster.prefab\n";
  const Ref<SceneObject> dummy = Prefab("Dummy", monster);
  const Ref<SceneObject> boss = Prefab("BossDummy", monster + "Components: [AIActor: {isBoss: true}]");
  const Ref<SceneObject> npc =
      Prefab("NpcDummy", "{Layer: Bullets, Components: [NPCActor, SphereCollider: {IsTrigger: true, Radius: 1}]}");
  for (auto& [id, row] : ChapterSystem::MapMonsterIdToData) {
    shippedMonsters_[id] = row.aiPrefab;
    row.aiPrefab = row.type == MonsterType::NPC ? npc : row.type == MonsterType::Boss ? boss : dummy;
  }
}

void BattleRunTest::UseShippedMonsters() {
  for (const auto& [id, prefab] : shippedMonsters_) ChapterSystem::MapMonsterIdToData.At(id).aiPrefab = prefab;
}

void BattleRunTest::UseRoom(const std::string& times, const std::string& monsters, const std::string& positions) {
  Vantrel::Data::Model::LevelData row;
  row.Id = TestLevelId;
  row.WaveTime = times;
  row.WaveMonsterID = monsters;
  row.WavePos = positions;
  ChapterSystem::MapLevelIdToData[TestLevelId] =
      ChapterSystem::Instance().InitLevelResData(row, ResourceType::LevelPrefab);
  ChapterSystem::Instance().PreCacheMap({TestLevelId});
  ChapterSystem::MapLevelIdToData[TestLevelId]->mapPrefab =
      Assets::Load<SceneObject>(Prefabs + "Level/Room/Room.prefab");
  for (LevelOrderResData& room : *ChapterSystem::MapChapterIdToData.At(1101)->levelOrderData) {
    room.levelType = LevelType::Normal;
    room.randomLevelId = Share(std::vector{TestLevelId});
  }
}

void BattleRunTest::LoadBattle(int chapterId) {
  ChapterSystem::Instance().SetCurrentChapterId(chapterId);
  ChapterSystem::Instance().PreCacheMapByChapterId(chapterId);
  if (UsesShippedScripts) {
    Instantiate(Assets::Load<SceneObject>(Prefabs + "UISystem/UISystem.prefab"));
  } else {
    AddLuaScripts({{"Battle/Flow.lua", "Flow = {}"},
                   {"Battle/Growth.lua", "Growth = {}"},
                   {"Battle/Hud.lua", "Hud = {}"},
                   {"Battle/Music.lua", "Music = {}"}});
    Scripts.emplace();
  }
  Await(Scenes::Load("S_DemoBattle")->Done);
  Actors().PlayerActorPrefab->GetComponent<BehaviorTree>()->StartWhenEnabled = MechaActs;
}

void BattleRunTest::StartBattle(int chapterId) {
  LoadBattle(chapterId);
  ASSERT_TRUE(PlayUntilState("CheckResult")) << Battle().GetCurrentFsmState();
}

bool BattleRunTest::PlayUntil(const std::function<bool()>& done, float seconds) {
  for (int frame = 0; frame * Sandbox::FrameTime < seconds && !done(); ++frame) {
    Step();
    if (!Sandbox::StepUntil([] { return !LocalNavMeshBuilder::isUpdateNavMeshRunning; })) return false;
  }
  return done();
}

bool BattleRunTest::PlayUntilState(const std::string& state, float seconds) {
  return PlayUntil([&] { return Battle().GetCurrentFsmState() == state; }, seconds);
}

void BattleRunTest::PlacePlayer(Vector3 position) {
  Mecha().GetTransform().SetPosition(position);
  Physics::SyncTransforms();
}

Ref<AIActor> BattleRunTest::PlaceMonster(Vector3 position, int resId) {
  const Ref<AIActor> monster = Actors().CallEnemyOne(resId, position, 1, 1, false, true).As<AIActor>();
  Physics::SyncTransforms();
  return monster;
}

Ref<AIActor> BattleRunTest::PlaceMonster(Vector3 position, const std::string& yaml) {
  ChapterSystem::MapMonsterIdToData.At(Crawler).aiPrefab = Prefab("Monster", yaml);
  return PlaceMonster(position);
}

void BattleTest::SetUp() {
  BattleRunTest::SetUp();
  EnterEmptyRoom();
}

void BattleRunTest::EnterEmptyRoom() {
  UseRoom("0", "0", "0,0");
  LoadBattle();
  Actors().IsWait = true;
  ASSERT_TRUE(PlayUntilState("CheckResult")) << Battle().GetCurrentFsmState();
  ASSERT_TRUE(PlayUntil([] { return NavMesh::Locate({0, 0, 21}).IsFinite(); }));
}
