#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/buffs/Boosts.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffEffectPool.h"
#include "battle/buffs/BuffEffects.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/ChipScript.h"
#include "battle/buffs/DamageSystem.h"
#include "battle/buffs/NPCActor.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "game/progress/equipment/ChipSystem.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "scripting/lua/CallLuaSystem.h"
#include "support/BattleTest.h"
#include "support/ScriptContent.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

PlayerInsideGrowCtrl& Growing() { return PlayerInsideGrowCtrl::Instance(); }
BuffSystem& Buffs() { return BuffSystem::Instance(); }

class Hurry : public StackingBuff {
  void Apply(Holdings& held) override { Boosts::MoveSpeed(held, 0.5f); }
  DESCRIBED(Hurry)
};

DESCRIBE(Hurry) { type.Inherits<StackingBuff>().Attribute(BuffInfoAttribute{-5}); }

using DamageTags = EngineTest;

TEST_F(DamageTags, SumByNameCompoundAcrossNamesAndApplyValuesLast) {
  DamageSystem& tags = DamageSystem::Instance();
  const auto hit = [&](AttackType type, const DamageTagList& others = {}) {
    DamageSystem::BaseTags baseTags;
    return tags.RequestOneHit(100, tags.GetDamageBaseTagByAttackType(type, baseTags), others, 0);
  };
  EXPECT_EQ(tags.AddDamageTagFromPlayer(FloatType::value, {"蓄力", 10}), 1);
  EXPECT_EQ(tags.AddDamageTagFromPlayer(FloatType::factor, {"蓄力", 0.25f}), 1);
  EXPECT_EQ(tags.AddDamageTagFromPlayer(FloatType::factor, {"蓄力", 0.25f}), 2);
  tags.AddDamageTagFromPlayer(FloatType::factor, {"火", 1});

  EXPECT_EQ(hit(AttackType::NormalAttack), 100);
  EXPECT_EQ(hit(AttackType::UniqueAttack), 160);
  EXPECT_EQ(hit(AttackType::PowerAttack, {"蓄力", "火"}), 310);
  EXPECT_TRUE(tags.RemoveDamageTagFromPlayer(FloatType::factor, 1));
  EXPECT_FALSE(tags.RemoveDamageTagFromPlayer(FloatType::factor, 1));
  EXPECT_EQ(hit(AttackType::PowerAttack), 135);

  tags.AddHitTagFromPlayer(FloatType::factor, {"蓄力", -0.5f});
  EXPECT_EQ(tags.OnHitFromEnemy(10.9f, {}), 10);
  EXPECT_EQ(tags.OnHitFromEnemy(11, {"蓄力"}), 5);
  tags.ClearAllFormPlayer();
  EXPECT_EQ(hit(AttackType::PowerAttack, {"火"}), 100);
}

using HeldBuffs = StartedGameTest;

TEST_F(HeldBuffs, AreListedToldToTheScriptAndTagHits) {
  AddLuaScripts({{"main.lua", R"(_G.calls = ""
      function AddBuffOne(id) _G.calls = _G.calls .. "+" .. id end
      function RemoveBuffOne(id) _G.calls = _G.calls .. "-" .. id end)"}});
  CallLuaSystem::Instance().Init();
  Vantrel::Data::LocalData().BuffBaseConfig->GetInfo(2002)->DamageTag = "火";

  for (const int id : {2002, 2011, 2002, 2011, 999}) Buffs().AddBuff(id);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("【999】")));
  EXPECT_THAT(Buffs().currentBuff, ElementsAre(2002, 2011, 2002));
  DamageTagList tags{"机关"}, none;
  EXPECT_EQ(&Buffs().GetCurrentBuffDamageTag(tags), &tags);
  EXPECT_THAT(tags, ElementsAre("机关", "火"));
  Lua::Run("own = {'机关'}; Types.BuffSystem.Instance:GetCurrentBuffDamageTag(own)", "test");
  EXPECT_EQ(EvaluateLua("own[2]"), "火");

  Buffs().RemoveBuff(2002);
  EXPECT_THAT(Buffs().GetCurrentBuffDamageTag(none), IsEmpty());
  EXPECT_EQ(EvaluateLua("calls"), "+2002+2011+2002-2002");
}

TEST_F(HeldBuffs, OneThatRemovesItselfAtOnceIsNotListed) {
  AddLuaScripts({{"main.lua", R"(
      function AddBuffOne(id)
        if id == 2002 then Types.BuffSystem.Instance:AddBuff(2011) end
        if id == 2002 then Types.BuffSystem.Instance:RemoveBuff(id) end
      end)"}});
  CallLuaSystem::Instance().Init();
  for (const int id : {2001, 2002}) Buffs().AddBuff(id);
  EXPECT_THAT(Buffs().currentBuff, ElementsAre(2001, 2011));
}

TEST_F(HeldBuffs, SomeNeedAllOfTheirForerunners) {
  Vantrel::Data::LocalData().BuffBaseConfig->GetInfo(2001)->PrePoseBuffId = "2002|2011";
  for (const auto& [held, mayBeTaken] :
       std::map<std::vector<int>, bool>{{{}, false}, {{2002}, false}, {{2011}, false}, {{2011, 2002}, true}}) {
    Buffs().currentBuff = held;
    EXPECT_EQ(Buffs().MayBeTaken(2001), mayBeTaken) << held.size();
  }
}

TEST_F(HeldBuffs, AnOfflineOfferHasWhatIsLeftAndMayBeTaken) {
  const auto offer = [] {
    Growing().GetGrowBuffDecision();
    return Growing().SelectableBuffs;
  };
  Growing().DicBuffIdToWeight = {{0, 0}, {2001, 1}, {2002, 1e9f}, {2011, 1}, {4018, 1e9f}};
  EXPECT_THAT(offer(), UnorderedElementsAre(2001, 2002, 2011)) << "4018 needs 4017";
  Growing().ReCalWeight(2011);
  Growing().ReCalWeight(2001);  // no chapter is on that could weigh it
  EXPECT_THAT(offer(), UnorderedElementsAre(2001, 2002));

  Buffs().currentBuff = {4017};
  EXPECT_THAT(offer(), UnorderedElementsAre(2001, 2002, 4018));
  Buffs().currentBuff = {4017, 4018};
  EXPECT_THAT(offer(), UnorderedElementsAre(2001, 2002));
}

TEST_F(HeldBuffs, OnlyChipsOfMainSlotsReachTheScript) {
  AddLuaScripts({{"BattleCore/ChipBuffEffect/ChipBuffEffectMGR.lua", R"(_G.started = ""
      function InitChip(row) _G.started = _G.started .. (row and row.BiochipsID or "none") .. " " end)"}});
  for (const auto& [code, slot] : {std::pair{300001, 2}, {300002, 1}}) {
    Internet::Data::BioChip& chip = ChipSystem::Instance().BuffMainSlotChipIdToData[code].Ensure();
    chip.Code = code;
    chip.StarNum = 1;
    chip.OnSlot = slot;
  }
  InitMainSlotChipEffect(ChipSystem::Instance());
  EvaluateLua("Types.ChipSystem.Instance:InitChipCustom(7, 1, 0) or 0");
  EXPECT_EQ(EvaluateLua("started"), "300001 none ");
}

class Growth : public BattleTest {
 protected:
  // With that much experience before the room's own.
  void ClearRoom(int experience) {
    Growing().iGrowExp = experience;
    EventManager::QueueEvent(InsideGrowEvent());
    Step();
  }
  static bool Ends() {
    return PlayUntil([] { return !Growing().IsEnterGrowFSM; });
  }
  static Ref<NPCActor> PlaceNpc(const std::string& name, Vector3 position) {
    const auto prefab = Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/EnemyUnit/" + name + ".prefab");
    const Ref<NPCActor> npc = Instantiate(prefab, position, Quaternion())->GetComponent<NPCActor>();
    npc->InsId = npc->InstanceId();
    npc->Setup();
    return npc;
  }
};

TEST_F(Growth, EachLevelBringsAnOfferAndTheRoomOneReport) {
  ClearRoom(140);
  ASSERT_TRUE(Ends());
  EXPECT_EQ(Growing().iGrowLv, 3);
  EXPECT_EQ(Scripts->Offers, 2);
  EXPECT_EQ(Buffs().currentBuff.size(), 2u);
  EXPECT_EQ(Battle().CurProgress, 2);
  EXPECT_EQ(Scripts->Reports.size(), 1u);
}

TEST_F(Growth, EndsWithoutAnEffectAndWithNothingToOffer) {
  Hub().EffectConfigData->playerInsideLvUpEffect = nullptr;
  Growing().DicBuffIdToWeight = {{2001, 0}};
  ClearRoom(60);
  EXPECT_TRUE(Ends());
  EXPECT_EQ(Scripts->Offers, 0);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("随机Buff权重为 0")));
}

TEST_F(Growth, TheTutorialOffersItsListsAndThenNothing) {
  Battle().isGuideChapter = true;
  Scripts->TakesOffers = false;
  ClearRoom(60);
  ASSERT_TRUE(PlayUntil([&] { return Scripts->Offers == 1; }));
  EventManager::TriggerEvent(UISelectBuffEvent(3, UIEventType::iLvUp));
  EXPECT_TRUE(Growing().IsLvUpBusinessed);
  Scripts->Pick(UIEventType::iLvUp);
  ASSERT_TRUE(Ends());
  EXPECT_THAT(Buffs().currentBuff, ElementsAre(2002));

  Growing().iGrowLv = 5;
  ClearRoom(500);
  EXPECT_TRUE(Ends());
  EXPECT_EQ(Growing().iGrowLv, 6);
  EXPECT_EQ(Scripts->Offers, 1);
}

TEST_F(Growth, OnlineTheServerOffersAndHearsThePick) {
  PlayerModel::SetIsNet(true);
  std::vector<int> picks;
  Holdings server;
  server.Listen<NetworkEvent>([&](const NetworkEvent& request) {
    if (request.type == NetworkEventType::PushSelectBuff) picks.push_back(request.buffId);
    if (request.type != NetworkEventType::GetBuffList) return;
    Growing().SelectableBuffs = {2004};
    request.afterNetWait();
  });
  ClearRoom(60);
  EXPECT_TRUE(Ends());
  EXPECT_THAT(picks, ElementsAre(2004));
}

TEST_F(Growth, NpcsOfferOneAfterTheOther) {
  Scripts->TakesOffers = false;
  const Ref<NPCActor> first = PlaceNpc("Monster_Terminal", {-3, 0, 8});
  const Ref<NPCActor> second = PlaceNpc("Monster_RepairBay", {3, 0, 8});
  PlacePlayer({-3, 0, 8});
  ASSERT_TRUE(PlayUntil([&] { return Scripts->Offers == 1; }));
  EXPECT_FALSE(first->Owner().ActiveSelf());

  PlacePlayer({3, 0, 8});
  Advance(1);
  EXPECT_FALSE(second->IsInvoke);
  second->NPCEventType = NPCEventType::Buff1Debuff2Buff;
  Scripts->Pick(UIEventType::npc3In1);
  EXPECT_TRUE(first->IsChated);
  EXPECT_TRUE(PlayUntil([&] { return second->IsChated; }));
  EXPECT_FALSE(second->IsBusinessed);
  EXPECT_EQ(Scripts->Offers, 1);
}

TEST_F(Growth, ARepairBayRepairsOnceAtTheEdgeOfItsRing) {
  Scripts->TakesOffers = false;
  const Ref<NPCActor> bay = PlaceNpc("Monster_RepairBay", {0, 0, 8});
  const float ring = bay->GetComponentsInChildren<ParticleSystem>().front()->StartSize.Least / 2;
  const float full = Mecha().MaxHp();
  Mecha().SetHP(full * 0.1f);
  PlacePlayer({0, 0, 8 - ring - Mecha().Radius() - 0.1f});
  Advance(1);
  EXPECT_NEAR(Mecha().HP(), full * 0.1f, 1);

  PlacePlayer({0, 0, 8 - ring - Mecha().Radius() + 0.1f});
  EXPECT_TRUE(PlayUntil([&] { return Scripts->Offers == 1; }));
  EXPECT_NEAR(Mecha().HP(), full * 0.6f, 1);
}

class BuffEffects : public BattleTest {
 protected:
  template <class T>
  Shared<T> Add(float rate, float seconds = 0) {
    typename T::Settings settings;
    settings.mAddRate = rate;
    return BuffEffectPool::Instance().Add<T>(Share(settings), Held, seconds);
  }
  // What a hit of 100 becomes; -1 when nobody answers.
  static float Fixed(Ref<Actor> target, int from) {
    float damage = -1;
    const bool isPlayer = target == Ref<Actor>(Mecha());
    EventManager::TriggerEvent(FixDamageEvent(100, target, isPlayer, from, DamgeType::Default,
                                              [&](float value) { damage = value; }, nullptr, {}));
    return damage;
  }
  static float Speed() { return Mecha().BattleProperty.MoveSpeed(); }

  Shared<BuffEffectBase::Stack> Held = Share(BuffEffectBase::Stack());
};

TEST_F(BuffEffects, ExpireOnTimeAlsoWhenUsedAgainAtOnce) {
  const float speed = Speed();
  Add<BEBattleSpeed>(1, 0.0005f);
  EXPECT_EQ(Speed(), speed);

  const Shared<BEBattleSpeed> first = Add<BEBattleSpeed>(1);
  first->PushToPool();
  EXPECT_EQ(Add<BEBattleSpeed>(0.5f, 1), first);
  Advance(0.9f);
  EXPECT_FLOAT_EQ(Speed(), speed * 1.5f);
  Advance(0.4f);
  EXPECT_EQ(Speed(), speed);
  EXPECT_THAT(*Held, IsEmpty());
}

TEST_F(BuffEffects, TakeBackWhatTheyGave) {
  const auto values = [] { return std::tuple(Mecha().CureRate(), Mecha().UIPowerBarCtrl->StartRate()); };
  Add<BEBattleCureRate>(0.5f);
  Add<BEBattleEnergyBar>(0.25f);
  Add<BEBattlePlayerHurt>(-0.25f);
  EXPECT_EQ(values(), std::tuple(1.5f, 0.25f));
  EXPECT_EQ(Fixed(Mecha(), 0), 75);
  while (!Held->empty()) Held->front()->PushToPool();
  EXPECT_EQ(values(), std::tuple(1.0f, 0.0f));
  EXPECT_EQ(Fixed(Mecha(), 0), -1);
}

TEST_F(BuffEffects, OneForAnotherKindOfMonsterLeavesTheDamageAlone) {
  for (const auto& [kind, rate] : {std::pair{MonsterType::Normal, 0.5f}, {MonsterType::Boss, 2.0f}}) {
    auto& settings = dynamic_cast<HitEffectConfig&>(*Add<BEBattlePlayerDamage>(rate)->buffEffectData);
    settings.IsAllType = false;
    settings.mMonsterType = kind;
  }
  const Ref<AIActor> monster = PlaceMonster({0, 0, 20});
  EXPECT_EQ(Fixed(monster, Mecha().ID), 50);
  EXPECT_EQ(Fixed(monster, monster->ID), -1);
  EXPECT_EQ(Fixed(PlaceMonster({3, 0, 20}, Guard), Mecha().ID), 100);
}

TEST_F(BuffEffects, ABuffTakesBackItsLatestStackOrAll) {
  const float speed = Speed();
  const Shared<Buff> buff = Buff::CreateById(-5);
  for (int i = 0; i < 3; ++i) buff->OnAdd();
  buff->OnRemove(false);
  EXPECT_EQ(buff->SuperpositionCount, 2);
  EXPECT_FLOAT_EQ(Speed(), speed * 2.25f);
  buff->OnRemove(true);
  EXPECT_EQ(buff->SuperpositionCount, 0);
  EXPECT_EQ(Speed(), speed);
}

}  // namespace
