/*
 * Reacts when an object tagged as the player enters a trigger, and ignores all others. The shop
 * fills the offer buttons and then queues the event that it was entered; the weapon trigger shows
 * the reset button on entering and hides it on leaving; the console trigger just queues its event.
 * The first two reach the screen through the DemoUICtrl beside ValueDemoMgr, so both must exist by
 * then.
 */
#include "tools/prototypes/map/MapTriggers.h"

#include "battle/actors/gauges/DemoUICtrl.h"
#include "battle/actors/gauges/ValueDemo.h"
#include "battle/flow/BattleUtils.h"
#include "battle/weapons/Weapon.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"

using namespace engine;

namespace Prototype {
namespace {

constexpr size_t OfferCount = 4;

bool IsPlayer(const Collider& other) { return other.Owner().HasTag("Player"); }

DemoUICtrl& UICtrl() { return *BattleUtils::ValueDemoMgr->GetComponent<DemoUICtrl>(); }

std::string OfferText(int id) {
  if (id == 0) return "NULL:999999";
  return TempBuff{id} == TempBuff::MinID ? "HP200:500" : Format("{0}:600", TempBuff{id});
}

}  // namespace

void MapShopEnter::OnTriggerEnter(Collider& other) {
  if (!IsPlayer(other)) return;
  // Four options count as already rolled, so later visits show the same ones. Each is drawn on its
  // own, and an offer may come up twice.
  if (Options.size() != OfferCount) {
    Options.resize(OfferCount);
    for (int& id : Options) id = Random::Range(static_cast<int>(TempBuff::ATKRate), static_cast<int>(TempBuff::MaxID));
  }
  RefreshUI();
  EventManager::QueueEvent(EnterShopEvent());
}

void MapShopEnter::RefreshUI() {
  for (size_t i = 0; i < OfferCount; ++i) {
    // Throws if the screen has fewer than four shop buttons.
    const Ref<Button> offer = UICtrl().ShopOptions.at(i);
    // Inactive labels are included because the shop may still be hidden at this point.
    offer->GetComponentInChildren<Label>(Inactive::Include)->SetText(OfferText(Options.at(i)));
    offer->OnClick.Clear();
  }
}

void WeaponMapObj::OnTriggerEnter(Collider& other) {
  if (IsPlayer(other) && !ObjWeapon.empty()) UICtrl().ActiveResetBt(GetTransform().Position(), ObjWeapon);
}

void WeaponMapObj::OnTriggerExit(Collider& other) {
  if (IsPlayer(other) && !ObjWeapon.empty()) UICtrl().InActiveResetBt();
}

void ConsoleTrigger::OnTriggerEnter(Collider& other) {
  if (IsPlayer(other)) EventManager::QueueEvent(ShowConsoleUIEvent());
}

DESCRIBE(MapShopEnter) { type.Inherits<Component>().Fields<&MapShopEnter::Options>(); }

DESCRIBE(WeaponMapObj) { type.Inherits<Component>().Fields<&WeaponMapObj::ObjWeapon>(); }

DESCRIBE(ConsoleTrigger) { type.Inherits<Component>(); }

}  // namespace Prototype
