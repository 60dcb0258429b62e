#include "tools/levelgen/Sandboxes.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Waits.h"
#include "scripting/lua/LuaEnvironment.h"
#include "tools/levelgen/LevelGenerator.h"
#include "tools/prototypes/map/MapTriggers.h"

using namespace engine;

namespace Morrowgate::LevelGen {
namespace {

constexpr int LevelCount = 10;
constexpr float Pause = 0.1f, Spacing = 320;

void DisableShops(const Component& level) {
  for (const auto& shop : level.GetComponentsInChildren<Prototype::MapShopEnter>(Inactive::Include))
    shop->SetEnabled(false);
}

}  // namespace

Routine TESTLEVELCLONE::GenerateAll() {
  for (int index = 0; index < LevelCount; ++index) {
    co_await Seconds(Pause);
    LevelGenerator->Owner().SetActive(false);
    const Ref<LevelGen::LevelGenerator> clone = Instantiate(LevelGenerator);
    DisableShops(*clone);
    co_await Seconds(Pause);
    clone->Seed = 0;
    clone->SectionContainer = SceneObject::Create(ToString(index))->GetTransform();
    clone->Owner().SetActive(true);
    co_await Seconds(Pause);
    clone->Container().Translate({Spacing * index, 0, 0}, Space::World);
    co_await NextFrame();
  }
}

std::vector<std::string> LuaTestRunner::Types() {
  std::vector<std::string> names;
  for (const TypeInfo* type : engine::Types::All()) {
    if (Text::Contains(type->FullName.substr(0, type->FullName.rfind('.')), "xxx.Lua")) names.push_back(type->FullName);
  }
  return names;
}

void LuaTestRunner::Init() {
  table = Ashgrove::Scripts::Lua::LuaEnvironment::I()->CreateLua(std::string("Player/xxx.lua"));
  table.Set("count", 10);
  OnGetHitpoint = table.FindFunction("OnGetHitpoint");
}

void LuaTestRunner::OnDestroy() {
  OnGetHitpoint = {};
  table = {};
}

DESCRIBE(TESTLEVELCLONE) { type.Inherits<Component>().Fields<&TESTLEVELCLONE::LevelGenerator>(); }

DESCRIBE(LuaTestRunner) {
  using T = LuaTestRunner;
  type.Inherits<Component>()
      .State<&T::OnGetHitpoint, &T::table>()
      .Properties<&T::Types>()
      .Methods<&T::Init, &T::Call>();
}

}  // namespace Morrowgate::LevelGen
