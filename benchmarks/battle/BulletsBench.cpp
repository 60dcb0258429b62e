#include "Bench.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/Bullet.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTask.h"
#include "engine/physics/BareScene.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/device/RecordingDevice.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/render/rig/VirtualCamera.h"
#include "engine/scene/Scenes.h"
#include "framework/game/Staging.h"
#include "support/BattleTest.h"

using namespace engine;

class BenchWalkInCircles : public ActionTask {
  TaskStatus OnTick() override {
    GetTransform().Rotate(Vector3::Up, 90 * Time::Delta());
    GetTransform().Translate(Vector3::Forward * 3 * Time::Delta());
    return TaskStatus::Running;
  }

  DESCRIBED(BenchWalkInCircles)
};
DESCRIBE(BenchWalkInCircles) { type.Inherits<ActionTask>(); }

namespace {

constexpr int Monsters = 200;
constexpr float RoomSide = 80, BulletSpeed = 6, BulletLife = 4;
const std::string Prefabs = "Assets/_Assets_HotFix/Prefab/";

// The battle scene with a wide room. The monsters fire eight tenths of the bullets; one tenth is reflected by the near
// wall, and one tenth is the player's and hits monsters.
class CrowdedBattle : BattleTest {
 public:
  explicit CrowdedBattle(int bullets) {
    SetUp();
    WidenRoom();
    Mecha().AllImmune = 1;
    const float tenthEvery = BulletLife / (bullets / 10.f);
    for (int i = 0; i < Monsters; ++i)
      AddMonster({i % 20 * 1.5f - 14.25f, 0, 30 + i / 20 * 2.f}, tenthEvery * Monsters / 8);
    // Both fire ten at a time. The first stands on the room's navigation mesh, or its bullets would not reflect.
    const Ref<ShooterSystem> reflecting = AddEmitter({0, 1, 10}, "EnemyPellet", tenthEvery * 10, 10);
    reflecting->Direction.y = 180;
    reflecting->ReflexCount = 1;
    reflecting->FireBegin(0, AttackType::Other);
    const Ref<ShooterSystem> hitting = AddEmitter({0, 1, 8}, "PlayerBolt", tenthEvery * 10, 10);
    hitting->LifeTime = 2 * BulletLife;
    hitting->FireBegin(Mecha().ID, AttackType::NormalAttack);

    Play(static_cast<int>(2 * BulletLife / Sandbox::FrameTime));
    const std::vector<Ref<Bullet>> flying = Scenes::FindAll<Bullet>();
    const double share = 1.0 * flying.size() / bullets;
    if (share < 0.95 || share > 1.1) throw std::logic_error(Format("{0} of the bullets are in flight", share));
    const auto isSeen = [](const Ref<Bullet>& bullet) {
      return std::ranges::any_of(bullet->GetComponentsInChildren<Renderer>(), &Renderer::IsVisible);
    };
    if (std::ranges::count_if(flying, isSeen) < 0.9 * flying.size())
      throw std::logic_error("the camera must see nearly the whole battle");
  }
  ~CrowdedBattle() override { TearDown(); }

  void Play(int frames) {
    while (frames-- > 0) {
      device_.Passes.clear();
      Step();
    }
  }
  double DrawCalls() const { return static_cast<double>(device_.Calls().size()); }

 private:
  void TestBody() override {}

  static void WidenRoom() {
    PTRoomCtrl& room = *Battle().CurRoomCtrl;
    room.roomWidth = room.roomLength = RoomSide;
    ChildOf(room.Owner(), "Door").SetActive(false);
    Transform& walls = ChildOf(room.Owner(), "Walls").GetTransform();
    walls.SetLocalScale({RoomSide / 11, 1, RoomSide / 22});

    const Ref<Camera> overview =
        Staged("{Tag: MainCamera, Position: [0, 130, 0], Rotation: [73, 0, 0], Components: [Camera]}")
            ->GetComponent<Camera>();
    for (const Ref<Camera>& camera : Scenes::FindAll<Camera>()) {
      if (camera == overview || !camera->Owner().HasTag("MainCamera")) continue;
      overview->Stack = camera->Stack;
      camera->SetEnabled(false);
    }
    for (const Ref<VirtualCamera>& rig : Scenes::FindAll<VirtualCamera>()) rig->SetEnabled(false);
  }

  static Ref<ShooterSystem> AddEmitter(Vector3 position, const std::string& bullet, float every, int count) {
    const Ref<ShooterSystem> emitter = SceneObject::Create("Emitter")->AddComponent<ShooterSystem>();
    emitter->GetTransform().SetPosition(position);
    emitter->BulletPrefab = Assets::Load<SceneObject>(Prefabs + "Bullet/" + bullet + ".prefab");
    emitter->bLoop = true;
    emitter->TimeCell = every;
    emitter->Count = count;
    emitter->AngelRange = 50;
    emitter->mVelocity = BulletSpeed;
    emitter->Acceleration = 0;
    emitter->LifeTime = BulletLife;
    return emitter;
  }

  void AddMonster(Vector3 position, float firesEvery) {
    const std::string walker =
        "Template: " + Prefabs +
        "EnemyUnit/Monster_Crawler.prefab\nComponents: [BehaviorTree: {Root: {Class: BenchWalkInCircles}}]";
    const Ref<AIActor> monster = placed_ == 0 ? PlaceMonster(position, walker) : PlaceMonster(position);
    monster->Property.MaxHP = monster->BattleProperty.HP = 1e6f;
    const Ref<ShooterSystem> emitter = AddEmitter(position.WithY(1), "EnemyPellet", firesEvery, 1);
    emitter->GetTransform().SetParent(monster->GetTransform());
    emitter->Delay = firesEvery * placed_++ / Monsters;
    emitter->FireBegin(monster->ID, AttackType::NormalAttack);
  }

  RecordingDevice& device_ = RecordingDevice::Install();
  int placed_ = 0;
};

struct Figures {
  double Frame, BareStep, DrawCalls;
};

Figures MeasureWith(int bullets) {
  using namespace bench::shots;
  CrowdedBattle battle(bullets);
  BareScene bare({.Shots = Scatter(10000, 10), .Actors = Scatter(Monsters, 3), .Walls = {}});
  const auto [ours, theirs] = bench::MeasureFrames([&] { battle.Play(1); }, [&] { bare.Step(); });
  return {ours, theirs, battle.DrawCalls()};
}

}  // namespace

BENCH(Bullets) {
  const Figures few = MeasureWith(1000), many = MeasureWith(10000);
  bench::Report("a frame with 10,000 bullets and 200 monsters", many.Frame, "a step of bare Bullet", many.BareStep,
                bench::AtMost(1.5));
  bench::Report("that frame", many.Frame, "one with 1,000 bullets", few.Frame, bench::AtMost(8));
  bench::Report("its draw calls", many.DrawCalls, "allowed", 250, bench::AtMost(1), "calls");
}
