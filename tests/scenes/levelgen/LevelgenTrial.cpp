#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Waits.h"
#include "tools/levelgen/LevelGenerator.h"

using namespace engine;
using Morrowgate::LevelGen::LevelGenerator;

class LevelgenTrial : public Component {
 public:
  Ref<LevelGenerator> Generator;
  std::vector<int> Seeds;

 protected:
  void OnStart() override { StartRoutine(Play()); }

 private:
  Routine Play() {
    std::vector<std::string> plans;
    Ref<LevelGenerator> level;
    for (const int seed : Seeds) {
      if (level) level->Owner().Destroy();
      level = Instantiate(Generator);
      level->Seed = seed;
      co_await NextFrame();
      co_await NextFrame();
      const std::string plan = PlanOf(*level);
      const bool isKnown = std::ranges::count(plans, plan) > 0;
      Log::Info("Seed {0}: {1} rooms, {2}", seed, level->RoomIdx, isKnown ? "the same level again" : "a new level");
      plans.push_back(plan);
    }
    LookAt(*level);
    co_await NextFrame();
    Application::Quit();
  }

  static std::string PlanOf(const LevelGenerator& level) {
    std::string plan;
    for (const Ref<Transform>& piece : level.Container().Children())
      plan += Format("{0} {1} {2}\n", piece->Owner().Name(), piece->Position(), piece->Forward());
    return plan;
  }

  static void LookAt(const LevelGenerator& level) {
    Bounds whole;
    for (const Ref<Transform>& piece : level.Container().Children()) whole.Encapsulate(piece->Position());
    const Ref<Camera> camera = Camera::Main();
    camera->GetTransform().SetPosition(whole.Center.WithY(50));
    camera->OrthographicSize = std::max(whole.Size.z + 24, (whole.Size.x + 24) / camera->Aspect()) / 2;
  }

  DESCRIBED(LevelgenTrial)
};

DESCRIBE(LevelgenTrial) { type.Inherits<Component>().Fields<&LevelgenTrial::Generator, &LevelgenTrial::Seeds>(); }
