#include "battle/actors/ActorOperations.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/objects/ColorBlock.h"
#include "battle/weapons/ArmedTest.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/skills/SkillConfig.h"
#include "battle/weapons/special/FlameSpraySystem.h"
#include "engine/assets/Assets.h"
#include "engine/base/system/Files.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Application.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/time/GameSpeed.h"
#include "game/progress/chapters/ChapterEnums.h"
#include "scripting/battle/LuaBuffEffect.h"
#include "scripting/lua/CallLuaSystem.h"
#include "support/ScriptContent.h"
#include "support/server/StandInServer.h"

using namespace engine;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::SizeIs;

namespace {

// `battle` is a helper, and `player` the mecha if there is one. Other names stay from one call to the next.
std::string Script(const std::string& code) {
  return EvaluateLua("((function() local battle, player = Types.LuaBattleHelper(), Types.GameHelper.Player\n" + code +
                     " end)())");
}
float Number(const std::string& expression) { return std::stof(Script("return " + expression)); }

class BattleScripts : public ArmedTest {
 protected:
  void SetUp() override {
    ArmedTest::SetUp();
    CallLuaSystem::Instance().Init();
  }
};

TEST_F(BattleScripts, EachChangeIsTakenBackByItsPartner) {
  EnterWith(Cannon);
  Gun().Shooter.As<ShooterSystem>()->randomOffset = 20;
  const struct {
    std::string Add, Remove, Reading;
    float Times, Plus = 0;
  } cases[] = {
      {"AddPlayerSpeed(0.5)", "RemovePlayerSpeed(kept)", "player.BattleProperty.MoveSpeed", 1.5f},
      {"ChangePlayerMoveSpeed('value', 1)", "RemovePlayerMoveSpeedChange(kept)", "player.BattleProperty.MoveSpeed", 1,
       1},
      {"ChangePlayerPowerSpeed('factor', 1)", "RemovePlayerPowerSpeedChange(kept)",
       "player.UIPowerBarCtrl.PowerBarFillSpeed", 2},
      {"AddPlayerSkillCdSpeed(0.5)", "RemovePlayerSkillCdSpeed(kept)", "player.SkillCdCtrl.CdSpeed", 1, 0.5f},
      {"ChangePlayerAtkSpeed(0.25)", "RemovePlayerAtkSpeed(kept)", "player.MainWeapon.AtkSpeed", 1.25f},
      {"ChangePlayerMaxHp('factor', 0.1)", "ChangePlayerMaxHp('value', -kept)", "player.HP + player.MaxHp", 1.1f},
      {"AddPlayerInsideProp('pDamageUp', 'value', 0.05)", "RemovePlayerInsideProp('pDamageUp', kept)",
       "battle:GetPlayerPropValue('pDamageUp')", 1, 5},
      {"AddPlayerOutsideProp('Attack', 7)", "RemovePlayerOutsideProp('Attack', 7)",
       "battle:GetPlayerPropValue('Attack')", 1, 7},
      {"AddAttackRange(0.5)", "RemoveAttackRange(kept)", "player.MainWeapon.Property.attackRange", 1.5f},
      {"AddAttackRepelForce(2)", "RemoveAttackRepelForce(kept)", "player.MainWeapon.Shooter.RepelForce", 1, 2},
      {"AddBulletSpeed(0.2)", "RemoveBulletSpeed(kept)", "player.MainWeapon.Shooter:GetInitSpeedValue()", 1.2f},
      {"AddExplosionRangeFactor(1)", "RemoveExplosionRangeValue(kept)", "player.MainWeapon.Shooter.DamageRange", 2},
      {"AddAccuracy(3)", "RemoveAccuracy(kept)", "player.MainWeapon.Shooter.randomOffset", 0.25f},
      {"AddShooterConsecutiveCount({2})", "AddShooterConsecutiveCount({-2})", "battle:GetShooterConsecutiveCount()[1]",
       1, 2},
  };
  for (const auto& change : cases) {
    SCOPED_TRACE(change.Add);
    const float before = Number(change.Reading);
    Script("kept = battle:" + change.Add);
    EXPECT_NEAR(Number(change.Reading), before * change.Times + change.Plus, 0.01f);
    Script("battle:" + change.Remove);
    EXPECT_NEAR(Number(change.Reading), before, 0.01f);
  }
}

TEST_F(BattleScripts, HpFollowsItsMaximumExactly) {
  EnterWith(Rifle);
  const float hp = Mecha().BattleProperty.HP = Mecha().MaxHp() / 2;
  Script("battle:ChangePlayerCureRate(0.5); battle:ChangePlayerMaxHp('value', 100)");
  EXPECT_EQ(Mecha().HP(), hp + 100);
  Script("battle:ChangePlayerMaxHp('value', -100)");
  EXPECT_EQ(Mecha().HP(), hp);
}

TEST_F(BattleScripts, TheResultPanelTakesNoDropsAndAnUnknownWeapon) {
  Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/UISystem/UISystem.prefab"));
  EXPECT_EQ(Script(R"(
    local panel = require("UI/Panel").Open({Keep = function() end}, "ResultPanel")
    panel:ShowDrops(nil)
    local nothing = panel.ui.Label_Notice.Text
    panel:ShowDrops({Weapons = {{Code = 999}}})
    return nothing .. "|" .. panel.ui.Label_Notice.Text)"),
            "本次没有获得奖励|");
}

TEST_F(BattleScripts, OutsideABattleNothingHappens) {
  EXPECT_EQ(Script(R"(
    battle:ChangePlayerHp(1, true); battle:ChangePlayerRushDot(1); battle:RemoveAttackRange({1}); battle:AddBulletCount(1)
    return table.concat({tostring(battle:ChangePlayerAtkSpeed(1)), #battle:AddBulletSpeed(1), battle:AddPlayerSpeed(1),
                         tostring(battle:FireBuffShooter(0, true)), battle:GetCurLevelType().Name}, " "))"),
            "nil 0 0 nil Normal");
}

TEST_F(BattleScripts, ABeamTakesRicochetsWithARange) {
  EnterWith(Laser);
  EXPECT_NO_THROW(Script("battle:AddShooterEject(1, 2)"));
}

TEST_F(BattleScripts, TheFlamesBlockStandsWithAnotherWeaponToo) {
  EnterWith(Rifle);
  Script("battle:CreatColorBlock(0.5, 12, 1, 2, 0.6)");
  EXPECT_EQ(CountOf("ColorBlock"), 1);
}

TEST_F(BattleScripts, FireHooksAreHeardUntilTheirHandleIsGivenBack) {
  EnterWith(Rifle);
  Script(R"(heard, emitter = {count = 0}, player.MainWeapon.Shooter
            hook = battle:AddFireStartEvent(emitter, function(self) self.count = self.count + 1 end, heard))");
  Gun().Shooter->FireBegin(Mecha().ID, AttackType::NormalAttack);
  Script("battle:RemoveFireStartEvent(emitter, hook); battle:RemoveFireEndEvent(emitter, nil)");
  Gun().Shooter->FireBegin(Mecha().ID, AttackType::NormalAttack);
  EXPECT_EQ(Number("heard.count"), 1);
}

TEST_F(BattleScripts, DamageFunctionsOfAFlameComeAndGoInAnyOrder) {
  EnterWith(Flamer);
  const auto damage = [] { return Gun().Shooter.As<FlameSpraySystem>()->DamageFunc(10, nullptr, nullptr); };
  Script(R"(flame = player.MainWeapon.Shooter
            double = battle:AddFireDamageFunc(flame, function(damage) return damage * 2 end)
            triple = battle:AddFireDamageFunc(flame, function(damage) return damage * 3 end))");
  EXPECT_EQ(damage(), 30);
  Script("battle:RemoveFireDamageFunc(flame, triple)");
  EXPECT_EQ(damage(), 20);
  Script("battle:RemoveFireDamageFunc(flame, double)");
  EXPECT_FALSE(Gun().Shooter.As<FlameSpraySystem>()->DamageFunc);
}

TEST_F(BattleScripts, SetThingsDownAndMoveMonsters) {
  EnterWith(Flamer);
  Mecha().GetTransform().SetForward(Vector3::Forward);
  const Ref<AIActor> near = Dummy({2, 0, 12}), centred = Dummy({0.2f, 0, 12}), elite = Dummy({0, 0, 18});
  elite->type = MonsterType::Elite;
  engine::Lua::Globals().Set("monsters", std::vector{near, elite});

  Script("battle:CreatColorBlock(0.5, 12.9, 2, 3, 0.4); ball = battle:CreatElementBall({-3, 9, 6}, 5, 2, 10, 0.5)");
  const Ref<ColorBlock> block = Scenes::FindFirst<ColorBlock>();
  EXPECT_THAT(block->GetTransform().Position(), IsNear({0, 0.4f, 5.5f}));
  EXPECT_EQ(block->Hp(), Mecha().MaxHp() / 2);
  EXPECT_EQ(block->Damage, 12);
  EXPECT_NEAR(Number("ball.Transform.Position.y"), 1.1f, 1e-4f);

  Script("battle:DragAIToCenter({0, 5, 12}, 3, 0.5, 1)");
  EXPECT_THAT(near->GetTransform().Position(), IsNear({1.5f, 0, 12}));
  EXPECT_THAT(centred->GetTransform().Position(), IsNear({0.2f, 0, 12}));

  Script("battle:CreatBlackHoleFromPlayer({0, 0, 17}, 1, 1, 1, 1, 0.25, 'hole')");
  Advance(1.5f);
  EXPECT_GT(Loss(elite), 0);
  EXPECT_LT(elite->GetTransform().Position().z, 17.5f);

  Script("for _, monster in ipairs(monsters) do battle:EnemyOnCritDead(monster) end");
  EXPECT_TRUE(near->bOnDead());
  EXPECT_FALSE(elite->bOnDead());
  Script("battle:ConstraintActorWithTime(monsters[2], 1)");
  EXPECT_FALSE(elite->Owner().ActiveSelf());
  Advance(1.1f);
  EXPECT_TRUE(elite->Owner().ActiveSelf());
}

TEST_F(BattleScripts, RandomBulletsSpareTheMonsterThatTheyLeave) {
  EnterWith(Rifle);
  const Ref<AIActor> source = Dummy({0, 0, 12});
  engine::Lua::Globals().Set("source", source);
  Script(R"(local prefab = player.MainWeapon.Shooter.BulletPrefab
            local model = prefab:GetComponent("Bullet")
            model.Velocity, model.MaxVelocity, model.Damage, model.creatorID = 4, 4, 10, player.ID
            battle:CreatRandomBullet(prefab, source, 5))");
  Advance(0.5f);
  const auto bullets = Scenes::FindAll<Bullet>();
  ASSERT_THAT(bullets, SizeIs(5));
  EXPECT_NEAR(Distance(bullets[0]->GetTransform().Position(), {0, 0.6f, 12}), 2, 0.2f);
  EXPECT_EQ(Loss(source), 0);

  engine::Lua::Globals().Set("bullet", bullets[0]);
  Script("calls = 0; battle:BulletAddSpeedEvent(bullet, 3, 5, function() calls = calls + 1 end)");
  Step(4);
  EXPECT_EQ(Number("calls"), 1);
}

TEST_F(BattleScripts, CarryThePlayerAlongACurve) {
  EnterWith(Rifle);
  const Ref<AnimCurveObject> late = New<AnimCurveObject>();
  late->animationCurve.Keys = {{0, 0}, {0.9f, 0}, {1, 1}};
  engine::Lua::Globals().Set("late", late);
  Script("battle:PlayerTransUp({2, 3, 8}, 1, late)");
  Advance(0.8f);
  EXPECT_THAT(Mecha().GetTransform().Position(), IsNear({0, 0, 2.5f}, 0.1f));
  Advance(0.4f);
  EXPECT_THAT(Mecha().GetTransform().Position(), IsNear({2, 3, 8}, 0.1f));
}

TEST_F(BattleScripts, AMovingProductCallsBackOnItsWay) {
  EnterWith(Rifle);
  Script(R"(local thing = battle:CreatObject("Thing")
            beats, product = 0, thing:AddComponent("MoveProduct")
            battle:InitMoveProduct(product, 4, 0.25, function() beats = beats + 1 end))");
  Advance(1.1f);
  EXPECT_EQ(Number("beats"), 4);
  EXPECT_NEAR(Number("product.Transform.Position.z"), 4.4f, 0.2f);
}

TEST_F(BattleScripts, ReachMonstersTreesPoolAndTweens) {
  EnterWith(Rifle);
  const Ref<AIActor> near = Dummy({0, 0, 8}), far = Dummy({0, 0, 18});
  engine::Lua::Globals().Set("near", near);
  EXPECT_EQ(Number("#battle:GetCurrentActiveEnemy()"), 2);
  EXPECT_EQ(Script("return battle:FindRangeEnemysFromPoint({0, 0, 8}, 1)[1] == battle:GetEnemyWithId(near.ID)"),
            "true");
  Script("battle:RangeDamage({'Enemy', 'Bullet'}, 2, 50, {0, 0, 8}, player.ID, nil, 'Other', '')");
  Step(5);
  EXPECT_GT(Loss(near), 0);
  EXPECT_EQ(Loss(far), 0);

  Script("battle:SetBehaviorTreeFloat(player.Owner, 'RollTime', 0.75)");
  EXPECT_EQ(Number("battle:GetBehaviorTreeFloat(player.Owner, 'RollTime')"), 0.75f);

  Script("thing = battle:ObjectPoolGetObjByName('Thing'); battle:ObjectPoolRecycleObj(thing, true)");
  EXPECT_EQ(CountOf("Thing"), 0);
  EXPECT_EQ(Script("return battle:ObjectPoolGetObjByName(thing) == thing"), "true");
  Script("battle:DOLocalScaleXZ(thing, 3, 0.2); battle:TweenFloatTo(0, 5, 0.2, function(value) reached = value end)");
  Advance(0.3f);
  EXPECT_THAT(Scenes::Find("Thing")->GetTransform().LocalScale(), IsNear({3, 1, 3}));
  EXPECT_EQ(Number("reached"), 5);

  const float loss = Loss(near);
  Script("battle:SetBuffShooterConfig(1, 1, 0, 2); battle:FireBuffShooter(1, true)");
  Advance(3);
  EXPECT_GT(Loss(near), loss);
}

TEST_F(BattleScripts, BuffsWithoutAnIdAreMadeByTheirName) {
  EnterWith(Rifle);
  const auto speed = [] { return Number("player.MainWeapon.Shooter:GetInitSpeedValue()"); };
  const float usual = speed();
  Script("buff = Types.BulletSpeed(); buff:OnAdd()");
  EXPECT_FLOAT_EQ(speed(), usual * 1.5f);
  Script("buff:OnRemove(true); buff = Types.TargetedAttack(); buff:OnAdd()");
  for (int fill = 0; fill < 2; ++fill) {
    Script("Types.EventManager.QueueEvent(Types.PlayerPowerFilledEvent())");
    Advance(1.5f);
    EXPECT_FLOAT_EQ(speed(), usual * 2);
  }
  Script("buff:OnRemove(true)");
  Advance(1);
  EXPECT_FLOAT_EQ(speed(), usual);
}

TEST_F(BattleScripts, NamesAndRowsThatAreUnknownAreErrors) {
  EXPECT_EQ(Script("return battle:GetSkillType('被动').Value .. battle:GetSkillAttackType('被动').Value"), "30");
  EXPECT_THAT(Script("return select(2, pcall(battle.GetSkillType, battle, '无'))"),
              HasSubstr("不存在对应类型的技能:无"));
  EXPECT_THAT(Script("return select(2, pcall(battle.GetSkillData, battle, battle:GetTableData().skill, '9_9'))"),
              HasSubstr("skill WeaponSkillTable中不存在key:9_9"));

  SkillPrefab& skills = StaticDataUtils::Instance()->SkillConfig->skillPrefab;
  skills.items = {skills.lableItems.at(1).obj};
  EXPECT_EQ(Script("return battle:GetSkillPrefab(0) == battle:GetSkillPrefab('Warning')"), "true");
  EXPECT_EQ(Script("return pcall(battle.GetSkillPrefab, battle, 1)"), "false");
}

TEST_F(BattleScripts, TheBuffListsCopySurvivesAMissingSource) {
  const TemporaryFolder shipped;
  Application::Settings().StreamingAssetsPath = shipped.Path();
  const std::filesystem::path source = shipped.Path() / "insideBuffPath.brannik";
  Files::Write(source, "one\r\ntwo\n");
  EXPECT_EQ(Script("return table.concat(battle:LoadLuaBuffPath(), '+')"), "one+two");
  remove(source);
  EXPECT_EQ(Script("return table.concat(battle:LoadLuaBuffPath(), '+')"), "one+two");
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));

  const std::string copy = (App.UserFolder() / "insideBuffPath.brannik").string();
  const auto copyFile = [](const std::string& from, const std::string& to, const std::string& done) {
    Script(Format("local copying = battle:CopyFile('{0}', '{1}', function() copied = {2} end)\n"
                  "Types.CoroutineSystem.Instance:StartRoutine(copying)",
                  from, to, done));
  };
  copyFile("file://" + copy, source.string(), "true");
  ASSERT_TRUE(Sandbox::StepUntil([] { return Script("return copied") == "true"; }));
  EXPECT_EQ(Files::Read(source), "one\r\ntwo\n");
  copyFile(copy + ".none", copy, "false");
  ASSERT_TRUE(Sandbox::StepUntil([&] { return Logged.TakeErrors() == std::vector<std::string>{"复制文件出错!"}; }));
  EXPECT_EQ(Script("return copied"), "true");

  StandInServer server;
  server.Bundles().Answer("list", HttpAnswer{"three"});
  copyFile(server.HttpAddr() + "list", copy, "'again'");
  ASSERT_TRUE(Sandbox::StepUntil([] { return Script("return copied") == "again"; }));
  EXPECT_EQ(Files::Read(copy), "three");
  copyFile(server.HttpAddr() + "none", copy, "false");
  ASSERT_TRUE(Sandbox::StepUntil([&] { return !Logged.TakeErrors().empty(); }));
  EXPECT_EQ(Files::Read(copy), "three");
}

class TimedEffect : public GameTest {
 protected:
  void Begin(LuaBuffEffectBase& effect, float milliseconds) {
    const auto note = [this, start = Time::Now()](std::string what) {
      return [=, this](const Value&) { Heard.push_back(Format("{0} {1:F1}", what, Time::Now() - start)); };
    };
    effect.InitOnce(note("add"), note("remove"), note("tick"), nullptr, note("list"), {});
    effect.Init(false, false, false, milliseconds, milliseconds, milliseconds, 0, 1);
    effect.AddEffect();
  }

  std::vector<std::string> Heard;
  LuaBuffEffectPool& Pool = LuaBuffEffectPool::Instance();
};

TEST_F(TimedEffect, TicksInGameTimeAndParksItself) {
  const auto effect = std::make_shared<LuaBuffEffectBase>();
  Begin(*effect, 3000);
  Advance(1.5f);
  GameHelper::GamePause();
  Advance(5);
  GameHelper::GameResume();
  Advance(2);
  EXPECT_THAT(Heard, ElementsAre("add 0.0", "tick 0.0", "tick 1.0", "tick 2.0", "remove 3.0", "list 3.0"));
  EXPECT_EQ(Pool.InstanieFromPool(), effect);
}

TEST_F(TimedEffect, IsUsedAgainWithoutItsOldLoop) {
  const auto effect = std::make_shared<LuaBuffEffectBase>();
  for (int use = 0; use < 3; ++use) {
    Heard.clear();
    Begin(*effect, 1000);
    if (use == 2) break;
    effect->RemoveEffect();
    effect->PushToPool();
    ASSERT_EQ(Pool.InstanieFromPool(), effect);
    ASSERT_EQ(Pool.InstanieFromPool(), nullptr);
  }
  Advance(2);
  EXPECT_THAT(Heard, ElementsAre("add 0.0", "tick 0.0", "remove 1.0", "list 1.0"));
}

TEST_F(TimedEffect, SetAnewWhileItRunsItStillEnds) {
  const auto effect = std::make_shared<LuaBuffEffectBase>();
  Begin(*effect, 3000);
  Advance(0.5f);
  effect->Init(false, false, false, 1000, 1000, 1000, 0, 1);
  Advance(2);
  EXPECT_THAT(Heard, ElementsAre("add 0.0", "tick 0.0", "tick 0.6", "remove 1.6", "list 1.6"));
}

TEST_F(BattleScripts, ActorBuffsStackAndLeaveNothingBehind) {
  using namespace ExtensionMethods;
  EnterWith(Rifle);
  const float speed = Mecha().BattleProperty.MoveSpeed();
  for (int patch = 0; patch < 2; ++patch) AddActorBuff(Mecha(), 60003, "Tar", 0, false, 1, {50});
  EXPECT_FLOAT_EQ(Mecha().BattleProperty.MoveSpeed(), speed / 4);
  RemoveActorOneBuff(Mecha(), "Tar");
  Advance(3);
  EXPECT_FLOAT_EQ(Mecha().BattleProperty.MoveSpeed(), speed / 2);
  RemoveActorBuff(Mecha(), "Tar");
  EXPECT_FLOAT_EQ(Mecha().BattleProperty.MoveSpeed(), speed);

  for (const float seconds : {1.0f, 2.0f})
    AddActorBuff(Mecha(), 60001, "Held", seconds, false, 1, {Hub().EffectConfigData->immobilizeEffect});
  Advance(1.5f);
  EXPECT_EQ(Mecha().NegativeState, PlayerNegativeState::AllAstrict);
  Advance(1);
  EXPECT_EQ(Mecha().NegativeState, PlayerNegativeState::Normal);
  EXPECT_THAT(Mecha().BuffList, IsEmpty());
}

TEST_F(BattleScripts, AnActorBuffThatHasEndedIsFreed) {
  EnterWith(Rifle);
  ExtensionMethods::AddActorBuff(Mecha(), 60003, "Tar", 0.2f, false, 1, {50});
  Advance(1);
  const std::weak_ptr<LuaBuffEffectBase> effect = LuaBuffEffectPool::Instance().InstanieFromPool();
  engine::Lua::Collect(true);
  EXPECT_TRUE(effect.expired());
}

TEST_F(BattleScripts, AScriptedBuffReleasesEveryStack) {
  const TemporaryFolder shipped;
  EnterWith(Rifle);
  const int id = 9001;
  AddLuaScripts({{"Counter.lua", R"(return {ID = 9001, Apply = function(owner)
                                      _G.stacks = (stacks or 0) + 1
                                      owner:Keep(function() _G.stacks = stacks - 1 end)
                                    end})"}});
  Files::Write(shipped.Path() / "insideBuffPath.brannik", "# a remark\n\nNowhere\nCounter\n");
  Application::Settings().StreamingAssetsPath = shipped.Path();
  EXPECT_THAT([] { Script("require('Battle/Buffs').LoadScripts()"); },
              testing::ThrowsMessage<std::exception>(HasSubstr("\nNowhere: ")));
  for (int stack = 0; stack < 2; ++stack) CallLuaSystem::Instance().CallFunctionWithInt("AddBuffOne", id);
  EXPECT_EQ(Number("stacks"), 2);
  BuffSystem::Instance().RemoveAllBuff();
  EXPECT_EQ(Number("stacks"), 0);
}

TEST_F(BattleScripts, ThePassiveLastsAsLongAsTheMechaAndTheTurretHurts) {
  Player().EquipPart(Flamer);
  Script("require('Battle/Offline').GiveSkills()");
  Enter();
  const float range = Gun().Property.attackRange();
  const Ref<AIActor> monster = Dummy({3, 0, 8});
  CallLuaSystem::Instance().CallFunctionWithStringObject("SkillTrigger", "401", monster->Owner());
  CallLuaSystem::Instance().CallFunctionWithStringString("SkillAction", "401", "Start");
  const auto update = [] {
    return CallLuaSystem::Instance().CallFunctionWithStringString_TaskStatus("SkillUpdateAction", "401", "Update");
  };
  EXPECT_EQ(update(), TaskStatus::Running);
  Advance(2);
  EXPECT_EQ(update(), TaskStatus::Success);
  EXPECT_GT(Loss(monster), 0);

  Mecha().Clear();
  EXPECT_FLOAT_EQ(Gun().Property.attackRange() * 1.1f, range);
}

}  // namespace
