// Whole runs with the shipped scripts, screens and monsters, played through the keys and the pointer.
#include "scenes/pilot/Pilot.h"
#include "ui/screens/HomeTest.h"

#include "battle/actors/PlayerActor.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/Weapon.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/player/PlayerData.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/system/DateTime.h"
#include "engine/base/system/Random.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/input/InputFeed.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Loop.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/GamePropSystem.h"
#include "scenes/soak/RunWatch.h"
#include "ui/battle/GuideWindows.h"
#include "ui/battle/UIBattleCtrl.h"
#include "ui/battle/UIBattleView.h"

using namespace engine;
using Internet::Data::ITEM_TYPE;
using testing::Contains, testing::IsEmpty, testing::IsSupersetOf, testing::Key, testing::Not;

namespace {

constexpr int Laser = 100002, Cannon = 100003, Flamer = 100004;
constexpr int EnergyBlock = 6;
constexpr float LongFrame = 1.0f / 15;  // for long runs, which then cost less

Pilot& NewPilot(PilotStyle style = PilotStyle::Fighting, int givesUpInRoom = 0) {
  Pilot& pilot = *SceneObject::Create("Pilot")->AddComponent<Pilot>();
  pilot.Style = style;
  pilot.GivesUpInRoom = givesUpInRoom;
  return pilot;
}

Pilot::Outcome Follow(Pilot& pilot, float frameTime = Sandbox::FrameTime) {
  while (pilot.IsFlying()) Loop::Step(frameTime);
  return pilot.Last();
}

Pilot::Outcome PlayFromHub(Pilot& pilot) {
  pilot.StartFromHub();
  return Follow(pilot);
}

// So that a win does not hang on the luck of one seed.
void MakeTough() { GamePropSystem::Prop(PropNameType::MaxHp).baseValue *= 3; }

// For runs that are about the road and not about the fight.
void MakeMighty() {
  GamePropSystem::Prop(PropNameType::Attack).baseValue *= 10;
  GamePropSystem::Prop(PropNameType::MaxHp).baseValue *= 100;
}

std::vector<float> Properties() {
  std::vector<float> values;
  for (const auto& [type, property] : GamePropSystem::MapPropTypeToData) values.push_back(property->Value());
  return values;
}

class OfflineRun : public GameTest {
 protected:
  void SetUp() override {
    Options options;
    options.Offline = true;
    HomeRoad::Launch(options);
    Advance(1);
  }
};

// Notes which clips a device would have to play.
class HeardClips : public AudioOutput {
 public:
  explicit HeardClips(std::set<std::string>& names) : names_(names) {}
  void Present(std::span<const Sound> sounds) override {
    for (const Sound& sound : sounds) {
      if (sound.Gain > 0.1f) names_.insert(sound.Clip->Name);
    }
  }

 private:
  std::set<std::string>& names_;
};

TEST_F(OfflineRun, IsWonAndItsGreatMomentsAreHeard) {
  std::set<std::string> heard;
  Audio::SetOutput(std::make_unique<HeardClips>(heard));
  MakeTough();
  const Pilot::Outcome run = PlayFromHub(NewPilot());
  Audio::SetOutput(nullptr);
  EXPECT_THAT(heard, IsSupersetOf({"BSE_Arrive", "BSE_Kill", "BSE_Ruin", "BSE_Hurt", "BSE_Ready", "BSE_Skill",
                                   "BSE_Cast", "BSE_Gate", "TSE_Pick", "TSE_Level", "BGM_Hangar", "BGM_Battle",
                                   "BGM_Boss", "BGM_Victory"}));
  EXPECT_TRUE(run.HasWon) << run.ToString();
  EXPECT_EQ(run.Room, 6);
  EXPECT_GE(run.Offers, 4);
  EXPECT_EQ(ChapterSystem::Instance().currentCompleteLevel(), 6);
}

TEST_F(OfflineRun, IsLostByAPilotThatOnlyWalks) {
  const Pilot::Outcome run = PlayFromHub(NewPilot(PilotStyle::Walking));
  EXPECT_FALSE(run.HasWon);
  EXPECT_EQ(run.Room, 1);
  EXPECT_LT(run.HpShare, 0.15f);
}

TEST_F(OfflineRun, IsGivenUpAndLeavesNothingToTheNext) {
  const std::vector<float> before = Properties();
  for (const bool isAsked : {true, false}) {
    if (!isAsked) Preferences::SetString(UIBattleCtrl::NO_CONFIRM_KEY, DateTime::Now().ToString("yyyy-MM-dd"));
    const Pilot::Outcome run = PlayFromHub(NewPilot(PilotStyle::Fighting, 2));
    EXPECT_FALSE(run.HasWon);
    EXPECT_EQ(run.Room, 2);
    EXPECT_EQ(run.Offers, 1);
    EXPECT_THAT(BuffSystem::Instance().currentBuff, IsEmpty());
    EXPECT_THAT(Properties(), testing::Pointwise(testing::FloatNear(0.01f), before));
    EXPECT_EQ(Time::Scale(), 1);
  }
}

TEST_F(OfflineRun, WhoeverStandsInVainIsToldWhatToDo) {
  Pilot& pilot = NewPilot();
  pilot.StartFromHub();
  const auto enemies = [] { return BattleUtils::ActorMgr ? BattleUtils::ActorMgr->GetCurrentActiveEnemy().size() : 0; };
  HomeRoad::PlayUntil([&] { return enemies() > 0; });
  pilot.Owner().DestroyNow();
  PTBattleActorMgr& actors = *BattleUtils::ActorMgr;
  const auto placeOnly = [&](Ref<Actor> shown) {
    for (const Ref<Actor>& enemy : actors.GetCurrentActiveEnemy()) {
      if (const Ref<BehaviorTree> tree = enemy->GetComponent<BehaviorTree>()) tree->Destroy();
      enemy->Property.MaxHP = enemy->BattleProperty.HP = 100000;
      enemy->GetTransform().SetPosition(enemy == shown ? Vector3(0, 0, 7) : Vector3(0, 0, 20));
    }
  };
  const auto isTold = [](const char* tip) {
    return BattleUtils::UIBattleCtrl->View->PlotGuideTip_1->GetTransform().Parent()->Find(tip)->Owner().ActiveSelf();
  };

  constexpr int ArmoredTarget = 10006, Turret = 10002;
  placeOnly(actors.CallEnemyOne(ArmoredTarget, {0, 0, 7}, 1, 1, false, true));
  HomeRoad::PlayUntil([&] { return isTold("powerSkillGuideTip"); });
  Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/Level/Room/Cover.prefab"), {0, 0, 5}, {});
  placeOnly(actors.CallEnemyOne(Turret, {0, 0, 7}, 1, 1, false, true));
  int frame = 0;
  HomeRoad::PlayUntil([&] {
    constexpr int StepEvery = 90, StepLength = 5;  // frames
    const KeyCode way = frame / StepEvery % 2 == 0 ? KeyCode::A : KeyCode::D;
    if (frame % StepEvery == 0) InputFeed::KeyDown(way);
    if (frame++ % StepEvery == StepLength) InputFeed::KeyUp(way);
    return isTold("coverTip");
  });
  EXPECT_FALSE(isTold("powerSkillGuideTip"));

  placeOnly(nullptr);
  HomeRoad::PlayUntil([&] { return isTold("rangeTip"); });
}

TEST(SeededRun, GoesTheSameWayAgainInOneProcess) {
  const auto digestOf = [](uint64_t seed) {
    const Sandbox app(Stage::BeforeFirstScene);
    Random::Seed(seed);
    Options options;
    options.Offline = true;
    HomeRoad::Launch(options);
    Sandbox::Advance(1);
    RunWatch watch;
    Pilot& pilot = NewPilot(PilotStyle::Fighting, 2);
    for (pilot.StartFromHub(); pilot.IsFlying(); Loop::Step(LongFrame)) watch.Look();
    return watch.Digest();
  };
  const uint64_t first = digestOf(1);
  EXPECT_NE(digestOf(2), first);
  EXPECT_EQ(digestOf(1), first);
}

TEST_F(OfflineRun, PausesWhenItsWindowLosesThePlayer) {
  Pilot& pilot = NewPilot();
  pilot.StartFromHub();
  const auto isPaused = [] { return BattleUtils::UIBattleCtrl->currentPage() == BattleUIPage::Pause; };
  Application::SetPaused(true);  // also before the battle is loaded
  HomeRoad::PlayUntil([] { return bool(BattleUtils::BattleMgr); });
  pilot.Owner().DestroyNow();
  HomeRoad::PlayUntil(isPaused);
  Application::SetPaused(false);
  Advance(1);
  EXPECT_TRUE(isPaused()) << "the player may not be ready yet";
  Pointing::Click(*BattleUtils::UIBattleCtrl->View->pauseView->resume);
  Advance(1);
  EXPECT_FALSE(isPaused());
  Application::SetPaused(true);
  Advance(1);
  EXPECT_TRUE(isPaused());
  Application::SetPaused(false);
  Pointing::Click(*BattleUtils::UIBattleCtrl->View->pauseView->resume);
  Application::SetPaused(true);
  Advance(1);
  EXPECT_TRUE(isPaused()) << "the player leaves while the page is still turning";
}

class WeaponRun : public OfflineRun, public testing::WithParamInterface<int> {};

// The third room needs the power skill.
TEST_P(WeaponRun, ClearsThreeRooms) {
  MakeTough();
  PlayerModel::LocalRecord()->EquipPart(GetParam());
  EXPECT_EQ(PlayFromHub(NewPilot(PilotStyle::Fighting, 4)).Room, 4);
}
INSTANTIATE_TEST_SUITE_P(With, WeaponRun, testing::Values(Laser, Cannon, Flamer));

class OnlineRun : public HomeTest {
 protected:
  static int Owned(ITEM_TYPE item) { return Account().Record.PlayerBag->Items->ValueOr(static_cast<int>(item)); }

  void OpenChallenges() {
    LevelUp();
    Edit([](const Server::Turn& turn) {
      for (const int chapter : {3001, 4001, 5001}) turn.Chapters().UnlockChapterIds->push_back(chapter);
    });
    MakeMighty();
  }
  static Pilot::Outcome PlayChapter(int chapter, Pilot& pilot) {
    ChapterSystem::Instance().SetCurrentChapterId(chapter);
    EventManager::QueueEvent(NetworkEvent(NetworkEventType::BattleStart));
    pilot.Fly();
    return Follow(pilot, LongFrame);
  }
};

TEST_F(OnlineRun, IsWonAndPaid) {
  MakeTough();
  const int coins = Owned(ITEM_TYPE::COIN);
  const Pilot::Outcome run = PlayFromHub(NewPilot());
  EXPECT_TRUE(run.HasWon) << run.ToString();
  EXPECT_FALSE(Account().IsRunning);
  EXPECT_GT(Owned(ITEM_TYPE::COIN), coins);
  EXPECT_THAT(*Account().Record.PlayerBag->Items, Not(Contains(Key(EnergyBlock))));
  EXPECT_TRUE(ChapterSystem::Instance().IsChapterComplete(1101));
  EXPECT_GT(PlayerModel::LocalRecord()->lv, 1);
}

// With the level that the player needs for it.
TEST_F(OnlineRun, EachOfTheFirstWeaponLevelsTakesAShotOffACrawler) {
  const auto shotsForTheFirstEnemy = [] {
    if (!BattleUtils::ActorMgr || !GameHelper::Player()) return 0;
    const auto& enemies = BattleUtils::ActorMgr->MapIDtoEnemyActor;
    if (enemies.empty()) return 0;
    const float damage = GameHelper::Player()->MainWeapon()->Shooter->GetDamage();
    return CeilToInt(enemies.begin()->second->BattleProperty.HP / damage);
  };
  std::vector<int> shots;
  for (int level = 1; level <= 5; ++level) {
    Edit([level](const Server::Turn& turn) {
      RaiseToLevel(turn, turn.Tables.WeaponUpConfig->GetInfo(level)->RoleLevel);
      turn.Slots().WeaponSlotStat->SlotLevel = level;
    });
    ChapterSystem::Instance().SetCurrentChapterId(1101);
    EventManager::QueueEvent(NetworkEvent(NetworkEventType::BattleStart));
    Pilot& pilot = NewPilot(PilotStyle::Fighting, 1);
    shots.push_back(0);
    for (pilot.Fly(); pilot.IsFlying(); Loop::Step(LongFrame)) {
      if (shots.back() == 0) shots.back() = shotsForTheFirstEnemy();
    }
  }
  EXPECT_GT(shots.back(), 0);
  EXPECT_EQ(std::ranges::adjacent_find(shots, std::less_equal()), shots.end()) << testing::PrintToString(shots);
}

TEST_F(OnlineRun, PaysTheClearedRoomsWhenGivenUp) {
  const int coins = Owned(ITEM_TYPE::COIN);
  EXPECT_FALSE(PlayFromHub(NewPilot(PilotStyle::Fighting, 2)).HasWon);
  EXPECT_FALSE(Account().IsRunning);
  EXPECT_GT(Owned(ITEM_TYPE::COIN), coins);
  EXPECT_FALSE(ChapterSystem::Instance().IsChapterComplete(1101));
}

TEST_F(OnlineRun, TheSecondChapterCanBeWalkedThrough) {
  Edit([](const Server::Turn& turn) { turn.Chapters().UnlockChapterIds->push_back(1102); });
  MakeMighty();
  EXPECT_TRUE(PlayChapter(1102, NewPilot()).HasWon);
}

TEST_F(OnlineRun, TheWeaponDungeonTakesItsWeaponBack) {
  OpenChallenges();
  PlayerData& player = *PlayerModel::LocalRecord();
  const int64_t own = player.ActorData.GetPart(PartType::Weapon);
  auto loan = NetworkEvent::With<&NetworkEvent::intParam1>(NetworkEventType::GetDailyWeapon, 201);
  loan.afterNetWaitWeapon = [&](auto weapon) { player.EquipPart(player.AddTempWeaponPartToBag(weapon)); };
  EventManager::QueueEvent(loan);
  Advance(1);
  ASSERT_NE(player.ActorData.GetPart(PartType::Weapon), own);

  EXPECT_TRUE(PlayChapter(3001, NewPilot()).HasWon);
  EXPECT_EQ(player.ActorData.GetPart(PartType::Weapon), own);
}

TEST_F(OnlineRun, TheEndlessRunGoesOnFromItsTenthRoom) {
  OpenChallenges();
  EXPECT_EQ(PlayChapter(4001, NewPilot(PilotStyle::Fighting, 11)).Room, 11);
  EXPECT_EQ(Account().Record.ChapterState->BattleArchives->At(4001)->LevelIdx, 10);
  const Pilot::Outcome second = PlayChapter(4001, NewPilot());
  EXPECT_TRUE(second.HasWon);
  EXPECT_LE(second.Offers, 2);
}

TEST_F(OnlineRun, TheNightmareIsScoredWhenItsTimeIsUp) {
  OpenChallenges();
  StaticDataUtils::Instance()->GameBaseData->BattleConfig.BossDungeonTime = 30;
  const Pilot::Outcome run = PlayChapter(5001, NewPilot());
  EXPECT_TRUE(run.HasWon);
  EXPECT_EQ(run.Offers, 4);
  EXPECT_GT(Account().Record.BossFightInfo->Damage, 0);
}

}  // namespace
