/*
 * Runs a list of weapon, skill and damage drills in real battles, judges each by what can be
 * measured, then quits the application. Play() prepares the chapter's tables once, then for each
 * drill loads a fresh battle in EnterBattle() and hands it to Perform(). Shooting and damage
 * drills go through Fight(), which runs Fire() or Attack() as a second routine while a Tally
 * watches the victims frame by frame. Failure travels as an exception: Report() and Await() throw,
 * and Play() logs the error and moves on to the next drill.
 */
#include "../Hand.h"
#include "Tally.h"
#include "app/Launcher.h"
#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/actors/Shields.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "data/design/chapters/ChapterRows.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/render/Graphics.h"
#include "engine/render/device/RenderDevice.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/battle/UIBattleCtrl.h"
#include "ui/battle/UIBattleView.h"
#include "ui/battle/UISkillView.h"

using namespace engine;
using BattleUtils::ActorMgr;
using BattleUtils::BattleMgr;
using GameHelper::Player;

// Aimed leaves the shooting to the mecha's tree. Blind fires the weapon, and Missiles its pod, the way the mecha faces.
// From Attacked on, the mecha is the victim: of the monster's tree, of its child `Part`, or of `Pattern` set down on
// it.
DESCRIBED_ENUM(DrillKind, Steering, Passive, Aimed, Blind, Missiles, Active, Power, Attacked, Shielded);

// The settings of one drill. The routines take it by value, because a coroutine keeps its own copy
// of such a parameter while it is suspended, whereas a reference could outlive its object.
struct Drill {
  std::string Name;
  DrillKind Kind = DrillKind::Aimed;
  int Weapon = 100001;
  // Zero leaves the weapon's own count alone.
  int Piercings = 0, Reflections = 0, Ricochets = 0;
  float Yaw = 0;  // of the mecha
  int Monster = 10001;
  // Here x goes to the world's x and y to its z, whatever the Yaw: a mecha at (2, 0, 3) with the
  // place {0, 6} gets its monster at (2, 0, 9).
  std::vector<Vector2> Places{{0, 6}};  // of the monsters, from the mecha
  // Before Attacked, both go to each monster. In an Attacked drill the mecha gets the Shield and
  // the monster keeps its own health; a Shielded drill uses neither.
  float Shield = 20, Hp = 150;
  std::string Part;
  Ref<SceneObject> Pattern;
  // If false, the drill passes without the victim being moved by more than LeastPush.
  bool Pushes = true;
  float PictureAfter = 0.05f;  // seconds from the first hit

  DESCRIBED(Drill)
};

// Plays each drill in a battle of its own, and logs what it did; one that does too little logs an error. With
// "--headless --screenshot FILE", a picture of each is written beside that file.
class RangeTrial : public Component {
 public:
  // Must be a key of the chapter table, as all its rooms are rewritten before the first battle.
  int Chapter = 0;
  Ref<SceneObject> Room;
  Vector3 Stand;  // of the mecha
  std::vector<Drill> Drills;

 protected:
  void OnStart() override {
    Owner().KeepAcrossScenes();
    StartRoutine(Play());
  }

 private:
  static constexpr float Patience = 30;  // seconds for a drill, and for each of its waits
  static constexpr float LeastPush = 0.1f, LeastWalk = 1;

  Routine Play() {
    const Task<> opening = Launcher::Instance()->Open("S_Main");
    co_await opening;
    // Without a device the frames between pictures cost no drawing; TakePicture() brings one back
    // for its single frame.
    if (TakesPictures()) Graphics::SetDevice(nullptr);
    UseEmptyRooms();
    int passed = 0;
    for (const Drill& drill : Drills) {
      try {
        co_await EnterBattle(drill);
        co_await Perform(drill);
        ++passed;
      } catch (const std::exception& error) {
        Log::Error("Range, {0}: {1}", drill.Name, error.what());
      }
      // Fire() loops without end, so it has to be stopped here. It may be stopped halfway through
      // Hold(), with a key still down, and ReleaseAll() keeps that key from steering the next
      // drill's mecha.
      firing_.Stop();
      InputFeed::ReleaseAll();
    }
    Log::Info("Range: {0} of {1} drills passed", passed, Drills.size());
    if (TakesPictures()) Graphics::DrawOffScreen();
    co_await NextFrame();
    Application::Quit();
  }

  static constexpr int EmptyRoom = 1;  // a level whose map no table names

  // Registers one bare level and makes it the sole choice of every room in the chapter, so that
  // whichever room the battle picks, it gets the same map. The shared tables are changed in place,
  // hence once for all drills and before the first battle loads.
  void UseEmptyRooms() const {
    Vantrel::Data::Model::LevelData row;
    row.Id = EmptyRoom;
    row.WaveTime = row.WaveMonsterID = "0";
    row.WavePos = "0,0";
    ChapterSystem::MapLevelIdToData[row.Id] =
        ChapterSystem::Instance().InitLevelResData(row, ResourceType::LevelPrefab);
    for (LevelOrderResData& room : *ChapterSystem::MapChapterIdToData.At(Chapter)->levelOrderData) {
      room.levelType = LevelType::Normal;
      room.randomLevelId = Share(std::vector{row.Id});
    }
  }

  // Loads the battle scene and brings it to a known state: the drill's weapon in hand, the mecha
  // at its stand and not shooting, the power bar empty.
  Routine EnterBattle(Drill drill) {
    PlayerModel::LocalRecord()->EquipPart(drill.Weapon);
    ChapterSystem::Instance().SetCurrentChapterId(Chapter);
    const Shared<SceneLoad> load = Scenes::Load("S_DemoBattle");
    co_await load->Done;
    // The row made by UseEmptyRooms() has no map of its own, so it gets the room here, once the
    // scene is loaded and before the wait for the battle to begin.
    ChapterSystem::MapLevelIdToData.At(EmptyRoom)->mapPrefab = Room;
    ActorMgr->IsWait = true;
    co_await Await("the battle does not begin", [] {
      return BattleMgr->GetCurrentFsmState() == "CheckResult" && BattleMgr->FSM_LOADANISTATE() == BattleAniState::Stop;
    });
    // A drill with the wrong weapon would measure something else, so it fails here instead.
    if (Player()->MainWeapon()->ID != drill.Weapon) throw std::runtime_error("the mecha has another weapon");
    LetShoot(false);
    Player()->GetTransform().SetPosition(Stand);
    Player()->GetTransform().SetEulerAngles({0, drill.Yaw, 0});
    FireBase& shooter = *Player()->MainWeapon()->Shooter;
    if (drill.Piercings > 0) shooter.SetThroughCount(drill.Piercings);
    if (drill.Reflections > 0) shooter.AddReflexCount(drill.Reflections);
    if (drill.Ricochets > 0) shooter.AddEjectCount(drill.Ricochets);
    co_await Seconds(1.5f);
    // Charge() stops as soon as the bar reads full, so a bar left full would let it return without
    // any running.
    Player()->UIPowerBarCtrl->ResetPowerBar();  // a chip has filled it
  }

  Routine Perform(Drill drill) {
    if (drill.Kind == DrillKind::Steering) {
      co_await Steer();
    } else if (drill.Kind == DrillKind::Passive) {
      CompareWithoutPassive(drill);
    } else {
      co_await Fight(drill);
    }
  }

  // Drags the stick up and then holds a key, and measures each walk along a world axis. On a
  // screen of 1000 by 2000 the press is at (400, 700) and the drag ends at (400, 900), since its
  // length is a fifth of the width.
  static Routine Steer() {
    const Vector2 screen(Application::Settings().ScreenWidth, Application::Settings().ScreenHeight);
    const Vector2 from = Scale(screen, {0.4f, 0.35f}), to = from + Vector2(0, screen.x * 0.2f);
    Vector3 start = Here();
    InputFeed::MouseDown(from);
    co_await Seconds(0.3f);
    InputFeed::MouseMove(to);
    co_await Seconds(0.6f);
    InputFeed::MouseUp(to);
    co_await Seconds(0.2f);
    const float ahead = Here().z - start.z;

    start = Here();
    co_await Hold(KeyCode::D, 0.6f);
    const float right = Here().x - start.x;
    Report("steering", Format("{0:F1} ahead by the stick, {1:F1} to the right by the keys", ahead, right),
           ahead > LeastWalk && right > LeastWalk);
  }

  // Reads the weapon's numbers with the passive skill, ends the skill and reads them again. The
  // formatted texts are compared, so a change lost in rounding does not count: rates of 1.501 and
  // 1.502 both read 1.50.
  static void CompareWithoutPassive(const Drill& drill) {
    const auto numbers = [] {
      // Brings the damage up to date first; otherwise the second reading could still show the
      // value from before the skill ended.
      Player()->UpDateWeaponDamage();
      Weapon& weapon = *Player()->MainWeapon();
      // Null for a shooter of another type, whose blast is then given as 0.
      const Ref<ShooterSystem> emitter = weapon.Shooter.As<ShooterSystem>();
      return Format("damage {0:F0}, rate {1:F2}, range {2:F1}, blast {3:F2}", weapon.Shooter->GetDamage(),
                    weapon.AttackRate(), GameHelper::GetCurrentAttackRange(), emitter ? emitter->DamageRange : 0);
    };
    const std::string with = numbers();
    SkillSystem::Instance().EndSkill(SkillType::PassiveSkill);
    const std::string without = numbers();
    Report(drill.Name, Format("{0}; without it {1}", with, without), with != without);
  }

  Routine Fight(Drill drill) {
    // Relies on the order of DrillKind: Attacked and the kinds after it have the mecha as victim.
    const bool isAtMecha = drill.Kind >= DrillKind::Attacked;
    // Charging makes the mecha run, and monsters are placed from where it stands, so it comes
    // before they are placed.
    if (drill.Kind == DrillKind::Power || drill.Kind == DrillKind::Shielded) co_await Charge();
    std::vector<Ref<Actor>> monsters;
    for (const Vector2 place : drill.Places) monsters.push_back(PlaceMonster(drill, place));
    if (drill.Kind == DrillKind::Attacked) Player()->Shield()->AddShield(drill.Shield, 0);
    if (drill.Kind == DrillKind::Shielded) co_await ReleaseCharge();

    Tally tally(isAtMecha ? std::vector<Ref<Actor>>{Player()} : monsters, CountedKind(drill.Kind));
    // An empty Places makes at(0) throw, which fails the drill.
    firing_ = StartRoutine(isAtMecha ? Attack(drill, monsters.at(0)) : Fire(drill, monsters.at(0)));
    // Every victim must have flashed. Beyond that, a shooting drill needs all monsters dead, an
    // Attacked one some health lost, and a Shielded one a hit that cost shield.
    const auto isDone = [&] {
      if (!tally.Total().HasFlashed) return false;
      if (drill.Kind == DrillKind::Shielded) return tally.Total().Hits > 0 && tally.Total().ShieldLost > 0;
      return isAtMecha ? tally.Total().HpLost > 0 : tally.Deaths() == std::ssize(monsters);
    };
    const float end = Time::RealNow() + Patience;
    float sinceHit = 0;
    bool isShown = false;
    while (!(isDone() && isShown) && Time::RealNow() < end) {
      co_await NextFrame();
      tally.Look();
      // The clock for the picture starts once any victim has a counted hit. With the default 0.05
      // and frames of 0.02 seconds, the picture comes on the third such frame, at 0.06.
      if (tally.Untouched() < static_cast<int>(isAtMecha ? 1 : monsters.size())) sinceHit += Time::Delta();
      // The exchange lets this happen once. The flag is set even when no pictures are wanted, or
      // the loop would run until its time is up.
      if (sinceHit > drill.PictureAfter && !std::exchange(isShown, true)) co_await TakePicture(drill.Name);
    }
    const Tally::Victim total = tally.Total();
    // Spared() must be 0: each victim needs a counted hit before the first one's health runs out,
    // so a shot meant for several cannot pass by killing them one after another.
    Report(drill.Name, tally.ToString(),
           isDone() && tally.Spared() == 0 && total.ShieldLost > 0 && (total.Push > LeastPush || !drill.Pushes));
  }

  // Narrows which hits the tally counts. Shield and health lost to other attacks still show up in
  // its sums, as those are read from the actor.
  static std::optional<AttackType> CountedKind(DrillKind kind) {
    if (kind == DrillKind::Power) return AttackType::PowerAttack;
    if (kind == DrillKind::Active) return AttackType::UniqueAttack;
    return std::nullopt;
  }

  static Ref<Actor> PlaceMonster(const Drill& drill, Vector2 place) {
    const Vector3 position = Here() + Vector3(place.x, 0, place.y);
    const Ref<Actor> monster = ActorMgr->CallEnemyOne(drill.Monster, position, 1, 1, false, true);
    const bool actsByItself = drill.Kind == DrillKind::Attacked && drill.Part.empty() && !drill.Pattern;
    // Without its tree the monster neither walks nor attacks by itself. Only an Attacked drill
    // with no Part and no Pattern keeps the tree, for there it is the attacker.
    if (!actsByItself) monster->GetComponent<BehaviorTree>()->Destroy();
    if (drill.Kind >= DrillKind::Attacked) return monster;
    monster->Property.MaxHP = monster->BattleProperty.HP = drill.Hp;
    monster->Shield()->AddShield(drill.Shield, 0);
    return monster;
  }

  // Keeps attacking until Play() stops it. Aimed needs only the switch, since the tree then shoots
  // by itself; the other kinds repeat their attack with a pause of 0.6 seconds.
  static Routine Fire(Drill drill, Ref<Actor> first) {
    co_await Seconds(0.3f);
    if (drill.Kind == DrillKind::Aimed) co_return LetShoot(true);
    for (;;) {
      if (drill.Kind == DrillKind::Blind) FireAhead();
      // The reference is tested on each lap, because the monster may be gone by then.
      if (drill.Kind == DrillKind::Missiles && first) LaunchMissile(first->Owner());
      if (drill.Kind == DrillKind::Active) co_await PressSkill();
      // Fight() has already charged the first shot, so each lap releases first and charges for the
      // next one afterwards.
      if (drill.Kind == DrillKind::Power) {
        co_await ReleaseCharge();
        co_await Seconds(4);
        co_await Charge();
      }
      co_await Seconds(0.6f);
    }
  }

  static Routine Attack(Drill drill, Ref<Actor> monster) {
    co_await Seconds(0.3f);
    if (!drill.Part.empty()) monster->GetTransform().Find(drill.Part)->Owner().SetActive(true);
    if (drill.Pattern) Instantiate(drill.Pattern, monster->GetTransform().Position().WithY(1), Quaternion::Identity);
  }

  static void FireAhead() {
    Weapon& weapon = *Player()->MainWeapon();
    // Turned anew before each shot, so that the shot follows the mecha's facing and not an earlier
    // aim.
    weapon.Shooter->GetTransform().SetForward(Player()->GetTransform().Forward());
    weapon.FireBegin(true, AttackType::NormalAttack);
  }

  static void LaunchMissile(Ref<SceneObject> target) {
    const Ref<ShooterSystem> pod = Player()->GetTransform().Find("Missiles")->GetComponent<ShooterSystem>();
    pod->SetDamage(Truncate(Player()->BattleProperty.Atk()));
    pod->SetTarget(target);
    pod->FireBegin(Player()->ID, AttackType::Other);
  }

  // Fills the skill points to their maximum, then waits for the button, which may not be usable at
  // once.
  static Routine PressSkill() {
    Player()->SpCtrl->AddSp(FloatType::value, Player()->SpCtrl->MaxSp());
    co_await Await("the skill is never ready", [] { return SkillButton()->IsUsable(); });
    co_await Use(SkillButton(), 0.1f);
  }

  // It runs to and fro until its ring is full.
  static Routine Charge() {
    // The bar is checked only after a run each way, so the mecha ends up about where it began.
    while (!Player()->UIPowerBarCtrl->bFilled) {
      co_await Hold(KeyCode::A, 0.4f);
      co_await Hold(KeyCode::D, 0.4f);
    }
    co_await Seconds(0.1f);
  }

  // The tree releases it in place of its next shot.
  static Routine ReleaseCharge() {
    LetShoot(true);
    co_await Await("the charge is never released", [] { return !Player()->UIPowerBarCtrl->bFilled; });
    // Switched off again once the charge is gone, so that ordinary shots do not go on.
    LetShoot(false);
  }

  static Routine Hold(KeyCode key, float seconds) {
    InputFeed::KeyDown(key);
    co_await Seconds(seconds);
    InputFeed::KeyUp(key);
  }

  // Polls once a frame and throws `failure` after Patience seconds. The time is real, so a paused
  // game cannot stretch it, and a condition that already holds costs no frame. The condition is a
  // plain function pointer, so a lambda passed here cannot capture.
  static Routine Await(const char* failure, bool (*isMet)()) {
    for (const float end = Time::RealNow() + Patience; !isMet();) {
      if (Time::RealNow() > end) throw std::runtime_error(failure);
      co_await NextFrame();
    }
  }

  // Drawing by the processor is slow, so no other frame is drawn.
  static Routine TakePicture(std::string name) {
    // DrawOffScreen() sets the device up again; if that fails, the drill goes on without a
    // picture.
    if (!TakesPictures() || !Graphics::DrawOffScreen()) co_return;
    co_await EndOfFrame();
    std::ranges::replace(name, ' ', '-');
    // With the option "out/a.png", a drill named "two walls" is saved as "out/two-walls.png".
    Graphics::SaveScreenshot(
        std::filesystem::path(Launcher::Instance()->Options.Screenshot).replace_filename(name + ".png"));
    Graphics::SetDevice(nullptr);
  }

  // The one place where a drill's measurements are judged; the throw is what keeps Play() from
  // counting it as passed.
  static void Report(const std::string& name, const std::string& seen, bool isEnough) {
    if (!isEnough) throw std::runtime_error("too little happened: " + seen);
    Log::Info("Range, {0}: {1}", name, seen);
  }

  static bool TakesPictures() {
    const Options& options = Launcher::Instance()->Options;
    return options.Headless && !options.Screenshot.empty();
  }
  static void LetShoot(bool may) { GameHelper::SetBehaviorTreeProp(Player()->Owner(), "bAutoShoot", may); }
  static Ref<Button> SkillButton() { return BattleUtils::UIBattleCtrl->View->skillView->skillBt; }
  static Vector3 Here() { return Player()->GetTransform().Position(); }

  // The Fire() or Attack() routine of the current drill.
  RoutineHandle firing_;

  DESCRIBED(RangeTrial)
};

DESCRIBE(Drill) {
  using T = Drill;
  type.Fields<&T::Name, &T::Kind, &T::Weapon, &T::Piercings, &T::Reflections, &T::Ricochets, &T::Yaw, &T::Monster,
              &T::Places, &T::Shield, &T::Hp, &T::Part, &T::Pattern, &T::Pushes, &T::PictureAfter>();
}

DESCRIBE(RangeTrial) {
  type.Inherits<Component>().Fields<&RangeTrial::Chapter, &RangeTrial::Room, &RangeTrial::Stand, &RangeTrial::Drills>();
}
