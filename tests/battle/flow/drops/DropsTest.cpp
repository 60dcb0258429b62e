/*
 * Checks what a fight leaves behind: amounts split into pieces, rewards that land and later fly
 * in, pickups on a timer, and two helpers that change damage over time. The fixture looks up item
 * rows in the local tables and finds pieces by searching the scene, so a test acts through the
 * emitter, the hole manager or an event and then looks at what lies there. Game time moves through
 * Step, Advance and PlayUntil, so a queued event needs one of them before its effect can be
 * checked.
 */
#include <numeric>

#include "../Heard.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/drops/EmitterSystem.h"
#include "battle/flow/drops/HoleComponent.h"
#include "battle/flow/drops/TimedDamage.h"
#include "battle/weapons/bullets/Bullet.h"
#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/Staging.h"
#include "game/progress/properties/GamePropSystem.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "support/BattleTest.h"

using namespace engine;
using Internet::Data::EQUIP_TYPE;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

using DropPieces = EngineTest;

TEST_F(DropPieces, AnAmountIsSplitWithoutLoss) {
  EXPECT_THAT(EmitterSystem::GetRandValue(-1, {}), IsEmpty());
  for (int count = 0; count < 300; ++count) {
    const std::vector<int> values = EmitterSystem::GetRandValue(count, {});
    EXPECT_EQ(std::accumulate(values.begin(), values.end(), 0), count);
    EXPECT_THAT(values, testing::Each(testing::Ge(1)));
    // Together the three checks pin down the small counts. For 3 the size is at least 3, each
    // value at least 1 and the sum 3, so the split must be 1, 1, 1; for 0 it must be empty.
    EXPECT_THAT(std::ssize(values), testing::AllOf(testing::Ge(std::min(count, 4)), testing::Le(6)));
  }
}

class BattleDrops : public BattleTest {
 protected:
  static constexpr int Coin = 1, Stamina = 3, Energy = 6, Repair = 7, Alloy = 122001;

  static ItemObjectEmitter& Emitter() { return *Actors().dropEmitter; }
  static ItemObjectEmitter::Row Row(int id) { return Vantrel::Data::LocalData().ItemConfig->GetInfo(id); }
  static std::vector<Ref<ItemObject>> Lying() { return Scenes::FindAll<ItemObject>(); }
  // Inactive pieces are included, so one that is merely switched off does not pass as taken.
  static bool AllAreTaken() { return Scenes::FindAll<ItemObject>(Inactive::Include).empty(); }
};

TEST_F(BattleDrops, ARewardLandsOnTheFloorAndFliesInWhenAskedFor) {
  Internet::Data::ItemAddInfo drop;
  for (const auto& [slot, name] :
       {std::pair{EQUIP_TYPE::BODY, "学徒胸甲"}, {EQUIP_TYPE::WEAPON, "晨星步枪"}, {EQUIP_TYPE::LEG, "Stilts"}}) {
    Internet::Data::Armor armor;
    armor.ArmorType = slot;
    armor.Name = name;
    drop.Armors.Ensure().push_back(Share(armor));
  }
  drop.Items.Ensure() = {{404, 1}, {Coin, 4}, {Stamina, 9}, {Alloy, 2}};
  const int coins = PlayerInsideGrowCtrl::Instance().iCoin;
  Emitter().EmitterHandle(Share(drop), Vector3{5.9f, 3, 15});
  // The armour and the id that cannot be resolved are logged and left out, and the rest of the
  // reward must still come out.
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("Stilts"), HasSubstr("404")));
  Advance(2);
  ASSERT_THAT(Lying(), SizeIs(7));
  // Thrown from x 5.9 at height 3, the pieces must settle on the floor around x 5.
  for (const auto& piece : Lying()) EXPECT_THAT(piece->GetTransform().Position(), IsNear({5, 0, 15}, 0.3f));

  int readable = 0;
  Holdings held;
  // Adding bGet instead of 1 makes the handler read the piece itself, so the sum reaches seven
  // only if each piece is still readable when its event arrives.
  held.Listen<PlayerGetItemObjectEvent>([&](const auto& event) { readable += event.Item->bGet; });
  EventManager::QueueEvent(CollectDropItem());
  ASSERT_TRUE(PlayUntil(AllAreTaken, 2));
  Step(2);
  EXPECT_EQ(readable, 7);
  EXPECT_EQ(PlayerInsideGrowCtrl::Instance().iCoin, coins + 4);
  EXPECT_FALSE(Scenes::Find("EmitterParent_Drop_Coin"));
}

TEST_F(BattleDrops, EveryShownItemOfTheTableHasItsLook) {
  for (const auto& row : *Vantrel::Data::LocalData().ItemConfig) {
    Emitter().Emitter(row, Vector3{0, 0, 15}, 1, row->ShowType == 2);
    if (row->ShowType == 2) continue;
    // Relies on the piece just emitted being the last one the search returns.
    EXPECT_TRUE(ChildOf(Lying().back()->Owner(), "IconRenderer").GetComponent<SpriteRenderer>()->Sprite) << row->Icon;
  }
}

TEST_F(BattleDrops, NearPickupsComeAfterTheirDelayAndGiveEnergyAndHealth) {
  Mecha().ForceChangeHp(1);
  Mecha().SpCtrl->CurSpCalculator().SetValue(0);
  GameProp& gain = GamePropSystem::Prop(PropNameType::pEnAcquiEff);
  // The calculator adds to what is there, so adding 1 minus the current value ends at exactly 1; a
  // gain of 1.2 would receive -0.2.
  gain.InsideTempCalculator.AddValue(FloatType::value, 1 - gain.Value());
  for (const int id : {Energy, Repair}) Emitter().Emitter(Row(id), Vector3{1.5, 0, 2.5}, 1, true);
  Emitter().Emitter(Row(Alloy), Vector3{1.5, 0, 2.5}, 1, false);
  Advance(0.9f);
  EXPECT_THAT(Lying(), SizeIs(3));
  Advance(1);
  ASSERT_THAT(Lying(), SizeIs(1));
  // The piece emitted with false as its last argument stays down until the room is cleared,
  // although it lies at the same spot as the two already taken.
  EXPECT_EQ(Lying()[0]->Type, DropItemType::UnCollectable);
  EXPECT_EQ(Mecha().SpCtrl->CurSp(), 51);
  EXPECT_NEAR(Mecha().HP(), 1 + GamePropSystem::ValueOf(PropNameType::ItemHPCure) + 0.35f * Mecha().MaxHp(), 1);

  EventManager::QueueEvent(RoomClearEvent());
  EXPECT_TRUE(PlayUntil(AllAreTaken, 2));
}

TEST_F(BattleDrops, ATimedPickupComesOneAtATime) {
  HoleComponent& holes = *Actors().holeManager;
  const auto pickups = [] { return Scenes::FindAll<HoleItem>(); };
  int uses = 0;
  Advance(0.5f);
  holes.AddOneHole(Energy, 2, [&](const Value&) { ++uses; }, {});
  Advance(1.9f);
  EXPECT_THAT(pickups(), IsEmpty());
  EventManager::QueueEvent(CollectDropItem());
  Advance(3);
  // 4.9 seconds have passed since the hole was added, enough for two waits of 2, yet one pickup
  // lies there: no second joins it, and CollectDropItem does not draw it in.
  ASSERT_THAT(pickups(), SizeIs(1));

  PlacePlayer(pickups()[0]->GetTransform().Position());
  ASSERT_TRUE(PlayUntil(AllAreTaken, 1));
  EXPECT_EQ(uses, 1);
  EventManager::TriggerEvent(RoomClearEvent());
  Advance(3);
  EXPECT_THAT(pickups(), IsEmpty());

  holes.ResetAllHole();
  // A zero here brings the next pickup on the following step instead of after another wait.
  holes.randomCount = 0;
  Step();
  ASSERT_THAT(pickups(), SizeIs(1));
  pickups()[0]->SetLifeTime(0.2f);
  Advance(0.3f);
  EXPECT_THAT(pickups(), IsEmpty());
  // A pickup that runs out of time must clear this flag too, not just one that is picked up.
  EXPECT_FALSE(holes.GetOneHole(Energy)->bHave);
  holes.RemoveOneHole(Energy);
  EXPECT_THAT(holes.GetAllHole(), IsEmpty());
}

TEST_F(BattleDrops, SustainedDamageTicksUntilItsTimeIsUp) {
  const auto monster = PlaceMonster({0, 0, 20});
  int ticks = 0;
  monster->DmgNameEvent.Add([&](const std::string& name, float) { ticks += name == "burn"; });
  monster->Owner().AddComponent<SustainedDamage>()->Init(2, 1.8f, 0.5f, Mecha().ID, "burn");
  Advance(3);
  // Ticks fall at 0.5, 1.0 and 1.5 seconds; the next, at 2.0, would come after the 1.8 have run
  // out.
  EXPECT_EQ(ticks, 3);
}

TEST_F(DropPieces, AGrowingBulletStartsEachFlightFromItsOwnDamage) {
  const auto shot = Staged("Components: [Bullet, InjuryIncrease]");
  Bullet& bullet = *shot->GetComponent<Bullet>();
  bullet.SetEnabled(false);
  bullet.Damage = 100;
  Advance(1);
  EXPECT_NEAR(bullet.Damage, 200, 3);
  shot->SetActive(false);
  shot->SetActive(true);
  // Set after the object is switched on again, so the new flight has to pick up this value late.
  // The result is five times 10 and carries nothing over from the earlier 100.
  bullet.Damage = 10;
  Advance(5);
  EXPECT_EQ(bullet.Damage, 50);
}
