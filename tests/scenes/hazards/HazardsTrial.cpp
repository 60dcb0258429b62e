#include "app/GameStart.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/objects/BubbleBomb.h"
#include "battle/objects/DestructibleObj.h"
#include "battle/objects/devices/DiamondIceBlade.h"
#include "battle/objects/traps/Trap.h"
#include "battle/weapons/FireBase.h"
#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Waits.h"

using namespace engine;

// Shows the room once the tables are there, sets the devices down as the scripts would, and breaks a barrel.
class HazardsTrial : public Component {
 public:
  Ref<PTBattleMgr> Battle;
  Ref<SceneObject> Room;

 protected:
  void OnStart() override { StartRoutine(Play()); }

 private:
  static Ref<SceneObject> Place(const std::string& name, Vector3 position) {
    const auto original = Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/" + name + ".prefab");
    return Instantiate(original, position, Quaternion::Identity);
  }

  static void PlaceDevices() {
    Place("Trap/FirePatch", {-3.5f, 0.1f, 8})->GetComponent<Trap>()->Init(1, 1, 5);
    Place("Trap/TarPatch", {0, 0.1f, 8});
    Place("Effect/ElementBall", {3.5f, 0.6f, 7.5f})->GetComponent<Trap>()->Init(1, 1, 10);
    Place("Device/ColorBlock", {3.5f, 0.6f, 1});
    Place("Device/BubbleBomb", {3.5f, 0.8f, 4.5f})
        ->GetComponent<BubbleBomb>()
        ->Init(0, 0.05f, 0.05f, 0.6f, 1, 0.25f, {}, {});
    const Ref<SceneObject> center = SceneObject::Create("Center");
    center->GetTransform().SetPosition({-3.3f, 0, 4});
    const Ref<DiamondIceBlade> blades = Place("Device/DiamondIceBlade", {})->GetComponent<DiamondIceBlade>();
    blades->Init(blades->BladePref, center, 180, 3, 1.3f);
    const Ref<SceneObject> blizzard = Place("Effect/BlizzardDevice", {0, 0, 2.6f});
    for (const Ref<FireBase>& flame : blizzard->GetComponentsInChildren<FireBase>()) flame->FireBegin(0, {});
  }

  Routine Play() {
    const Task<bool> start = GameStart::Run();
    co_await start;
    BattleUtils::BattleMgr = Battle;
    Room->SetActive(true);
    PlaceDevices();
    co_await Seconds(0.8f);
    const Ref<DestructibleObj> barrel = Room->GetTransform().Find("Struck")->GetComponent<DestructibleObj>();
    barrel->SetHp(0);
    Until gone([barrel] { return !barrel || !barrel->IsActiveAndEnabled(); });
    co_await gone;
    Log::Info("The barrel has burst");
  }

  DESCRIBED(HazardsTrial)
};

DESCRIBE(HazardsTrial) { type.Inherits<Component>().Fields<&HazardsTrial::Battle, &HazardsTrial::Room>(); }
