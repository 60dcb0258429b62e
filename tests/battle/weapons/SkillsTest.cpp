#include "battle/actors/Shields.h"
#include "battle/actors/gauges/CdCtrl.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/objects/devices/Loudspeaker.h"
#include "battle/weapons/ArmedTest.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/skills/EmitterSkills.h"
#include "battle/weapons/skills/SatelliteOrbitalGunSkill.h"
#include "battle/weapons/skills/SkillConfig.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "battle/weapons/skills/VortexNebulaCrackSkill.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/pool/ObjectPool.h"
#include "net/game/messages/equipment/WeaponMessages.h"
#include "scripting/lua/CallLuaSystem.h"
#include "support/ScriptContent.h"

using namespace engine;
using Internet::Data::SKILL_TYPE;
using testing::AllOf, testing::ElementsAre, testing::Gt, testing::Lt, testing::SizeIs;

namespace {

class Skills : public ArmedTest {
 protected:
  static SkillSystem& System() { return SkillSystem::Instance(); }
  static void GiveSp(float sp) { Mecha().SpCtrl->AddSp(FloatType::value, sp); }
  static void Kill(Ref<AIActor> monster) { monster->DirectDamage(10 * FullHp, {}, Mecha().ID, AttackType::Other, ""); }

  // The flamethrower, with a script that only records its calls.
  void EnterWithScriptedSkill(int level) {
    AddLuaScripts({{"main.lua", R"(
      _G.calls = {}
      local function note(text) table.insert(_G.calls, text) end
      function SkillLoad(id, level) note("load " .. id .. " " .. level) end
      function SkillInit(id) note("init " .. id) end
      function SkillWarning(id, seconds, target, onEnd) note(("warn %.1f"):format(seconds)); onEnd(target) end
      function SkillTrigger(id, target) note("trigger " .. id) end
      function SkillEnd(id) note("end " .. id) end)"}});
    CallLuaSystem::Instance().Init();
    EnterWithSkillLevel(Flamer, 4012, level);
  }
  void EnterWithSkillLevel(int weaponId, int skillId, int level) {
    Player().EquipPart(weaponId);
    Shared<Internet::Data::Weapon> weapon;
    Internet::Data::Skill& skill = weapon.Ensure().Skills.Ensure()[SKILL_TYPE::ACTIVE].Ensure();
    skill.Id = skillId;
    skill.SkillLevel = level;
    Player().GetEquipedActorPartByType(PartType::Weapon)->SetNetWeaponInfo(weapon);
    Enter();
  }
};

TEST_F(Skills, AScriptedSkillIsLoadedReleasedAndEnded) {
  EnterWithScriptedSkill(2);
  EXPECT_EQ(Mecha().SkillCdCtrl->BaseCd(), Optional<float>(10));
  EXPECT_TRUE(System().PlayerSkillRes.At(SkillType::ActiveSkill).skillIcon);
  Dummy({0, 0, 8});
  EXPECT_TRUE(System().ReleaseActiveSkill());
  System().SkillEnd();
  EXPECT_EQ(EvaluateLua("table.concat(calls, ', ')"),
            "load 401 2, init 401, init 403, warn 0.4, trigger 401, end 401, end 403");
}

TEST_F(Skills, ALevelWithoutARowLeavesTheSkillUnavailable) {
  EnterWithScriptedSkill(9);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("不存在401_9的终极技能配置!"));
  GiveSp(100);
  Dummy({0, 0, 8});
  EXPECT_FALSE(System().IsAciveSkillReady());
  EXPECT_FALSE(System().ReleaseActiveSkill());
}

TEST_F(Skills, ASecondLevelShortensTheCooldownOfASkillInCodeToo) {
  EnterWithSkillLevel(Cannon, 3012, 2);
  EXPECT_EQ(Mecha().SkillCdCtrl->BaseCd(), Optional<float>(10));
}

TEST_F(Skills, ReadinessIsToldOnceAndOnlyAReleaseIsPaidFor) {
  EnterWith(Cannon);
  int told = 0;
  Holdings held;
  held.Listen<ActiveSkillReadyEvent>([&](const auto&) { ++told; });
  Step();  // the cooldown is over from the battle's first frame on
  GiveSp(99);
  EXPECT_FALSE(System().IsAciveSkillReady());
  GiveSp(1);
  EXPECT_TRUE(System().IsAciveSkillReady());
  EXPECT_FALSE(System().ReleaseActiveSkill()) << "there is no target";
  Dummy({0, 0, 8});
  Mecha().NegativeState = PlayerNegativeState::Silence;
  EXPECT_FALSE(System().ReleaseActiveSkill());
  EXPECT_TRUE(System().IsAciveSkillReady());
  Step();
  EXPECT_EQ(told, 1);

  Mecha().NegativeState = PlayerNegativeState::Normal;
  EXPECT_TRUE(System().ReleaseActiveSkill());
  EXPECT_EQ(Mecha().SpCtrl->CurSp(), 0);
  GiveSp(100);
  Advance(11);
  EXPECT_FALSE(System().IsAciveSkillReady());
  Advance(1.1f);
  EXPECT_TRUE(System().IsAciveSkillReady());
}

TEST_F(Skills, AFaultInTheCastDoesNotHoldThePlayer) {
  EnterWith(Cannon);
  Dummy({0, 0, 8});
  Hub().EffectConfigData->activeSkillEffect = nullptr;
  EXPECT_ANY_THROW(System().ReleaseActiveSkill());
  EXPECT_FALSE(Mecha().BehaviorTree->Get<bool>("IsOnActiveSkill"));
}

TEST_F(Skills, TheTurretFiresForItsWholeLifeAtEveryCast) {
  EnterWith(Rifle);
  const Ref<AIActor> monster = Dummy({0, 0, 9});
  for (int cast = 0; cast < 2; ++cast) {
    const float before = Loss(monster);
    ASSERT_TRUE(System().ReleaseActiveSkill());
    Advance(7.8f);
    EXPECT_EQ(CountOf("SpinningTurret"), 1);
    EXPECT_GT(Loss(monster), before);
    Advance(0.4f);
    EXPECT_EQ(CountOf("SpinningTurret"), 0);
  }
}

TEST_F(Skills, TheFanHitsLikeTheWeaponButHarder) {
  EnterWith(Rifle);
  const Ref<AIActor> monster = Dummy({3, 0, 6});
  ShooterSystem& weapon = *Gun().Shooter.As<ShooterSystem>();
  weapon.Damage = 57;
  weapon.ReflexCount = 2;
  System().ReleasePowerSkill();
  Step(2);
  ASSERT_THAT(Scenes::FindAll<Bullet>(), SizeIs(Gt(4)));
  EXPECT_EQ(Scenes::FindFirst<Bullet>()->Damage, 68);
  EXPECT_EQ(Scenes::FindFirst<Bullet>()->AttackType, AttackType::PowerAttack);
  EXPECT_EQ(Gun().GetComponent<BigDanmu>()->shooter->ReflexCount, 2);
  Advance(1);
  EXPECT_GT(Loss(monster), 0);
}

TEST_F(Skills, TheOrbitalStrikeIsAnnouncedMovesOnWaitsAndEndsWithTheRoom) {
  EnterWith(Laser);
  const Ref<AIActor> first = Dummy({0, 0, 7}), second = Dummy({4, 0, 12});
  ASSERT_TRUE(System().ReleaseActiveSkill());
  Advance(0.5f);
  EXPECT_EQ(CountOf("OrbitalMarker"), 1);
  EXPECT_EQ(CountOf("OrbitalStrike"), 0);
  Advance(0.8f);
  EXPECT_EQ(CountOf("OrbitalMarker"), 0);
  EXPECT_GT(Loss(first), 0);
  EXPECT_EQ(Loss(second), 0);
  Kill(first);
  EXPECT_TRUE(PlayUntil([&] { return Loss(second) > 0; }, 2));
  Kill(second);
  Advance(0.5f);
  EXPECT_EQ(CountOf("OrbitalStrike"), 1);
  EventManager::QueueEvent(RoomClearEvent());
  Advance(2);
  EXPECT_EQ(CountOf("OrbitalStrike"), 0);
}

TEST_F(Skills, TheOrbitalWarningNamesAnotherMonsterWhenItsOwnDies) {
  EnterWith(Laser);
  const Ref<AIActor> first = Dummy({0, 0, 7}), second = Dummy({4, 0, 12});
  std::vector<Ref<SceneObject>> struck;
  Gun().GetComponent<SatelliteOrbitalGunSkill>()->PlayWarningEffect(
      1, first->Owner(), [&](Ref<SceneObject> target) { struck.push_back(target); });
  Kill(first);
  Advance(1.2f);
  EXPECT_THAT(struck, ElementsAre(Ref(&second->Owner())));
}

TEST_F(Skills, SparksCircleTheMonsterThatWasHitAndGoWithTheLast) {
  EnterWith(Laser);
  const Ref<AIActor> first = Dummy({0, 0, 6}), second = Dummy({3, 0, 10});
  System().ReleasePowerSkill();
  ASSERT_TRUE(PlayUntil([] { return CountOf("Spark") == 3; }, 2));
  Advance(0.2f);
  const float ofTheCarrier = Loss(first);
  Advance(1);
  EXPECT_GT(Loss(first), ofTheCarrier);
  Kill(first);
  EXPECT_TRUE(PlayUntil([&] { return Loss(second) > 0; }, 1.5f));
  Kill(second);
  Advance(0.5f);
  EXPECT_EQ(CountOf("Spark") + CountOf("_skill_rotate_target"), 0);

  // The first cast's five seconds end within the second's.
  Dummy({0, 0, 6});
  System().ReleasePowerSkill();
  Advance(4.5f);
  EXPECT_EQ(CountOf("Spark"), 3);
  Advance(1.2f);
  EXPECT_EQ(CountOf("Spark"), 0);
}

TEST_F(Skills, TheVortexPullsStopsAtTheWallAndExplodes) {
  EnterWith(Cannon);
  PlacePlayer({2, 0, 8});
  VortexNebulaCrackSkill& skill = *Gun().GetComponent<VortexNebulaCrackSkill>();
  const Ref<SceneObject> mark = SceneObject::Create("Mark");
  mark->GetTransform().SetPosition(skill.shooter->GetTransform().Position() + Vector3::Right);
  const Ref<AIActor> monster = Dummy(mark->GetTransform().Position().WithY(0) + Vector3(1.5f, 0, 1.5f));
  skill.OnSkill(mark);
  skill.OnSkill(mark);
  EXPECT_EQ(CountOf("Vortex"), 1);

  Advance(skill.lifeTime);
  EXPECT_THAT(skill.ins->GetTransform().Position().x, AllOf(Gt(5), Lt(5.5f)));
  EXPECT_THAT(monster->GetTransform().Position(), IsNear(skill.ins->GetTransform().Position(), 0.8f));
  const float ground = Loss(monster);
  EXPECT_GT(ground, 0);
  Advance(1.2f);
  EXPECT_GT(Loss(monster) - ground, GameHelper::GetSkillDamage(2));
  EXPECT_EQ(CountOf("Vortex"), 0);
}

TEST_F(Skills, TheWaveHitsEachMonsterOnItsWayOnce) {
  EnterWith(Cannon);
  const Ref<AIActor> near = Dummy({0, 0, 5}), aside = Dummy({1.5f, 0, 8}), far = Dummy({0, 0, 16});
  System().ReleasePowerSkill();
  Advance(1.2f);
  EXPECT_NEAR(Loss(near), GameHelper::GetSkillDamage(2, SkillType::PowerSkill), 1);
  EXPECT_EQ(Loss(aside), Loss(near));
  EXPECT_EQ(Loss(far), 0);
  EXPECT_GT(near->GetTransform().Position().z, 5.1f);
  EXPECT_EQ(CountOf("ShockWave"), 0);
}

TEST_F(Skills, ThePowerShieldReplacesItselfAndLeavesOtherShieldsAlone) {
  EnterWith(Flamer);
  Mecha().Shield()->AddShield(7, 0);
  System().ReleasePowerSkill();
  Advance(2);
  System().ReleasePowerSkill();
  Advance(2.5f);
  EXPECT_FLOAT_EQ(Mecha().Shield()->Value(), 7 + 60 + 0.5f * Mecha().BattleProperty.Atk());
  EXPECT_EQ(CountOf("PowerShield"), 1);
  Advance(1.6f);
  EXPECT_EQ(Mecha().Shield()->Value(), 7);
  EXPECT_EQ(CountOf("PowerShield"), 0);
}

TEST_F(Skills, ThePowerShieldIsShownUntilItIsSpent) {
  EnterWith(Flamer);
  Mecha().Shield()->AddShield(7, 0);
  System().ReleasePowerSkill();
  Mecha().SetHP(Mecha().HP() - Mecha().Shield()->Value() + 1);
  Advance(0.2f);
  EXPECT_EQ(CountOf("PowerShield"), 1);
  Mecha().SetHP(Mecha().HP() - 10);
  Advance(0.2f);
  EXPECT_EQ(CountOf("PowerShield"), 0);
  Advance(3);
  EXPECT_EQ(CountOf("ValueShieldHint"), 0);
}

TEST_F(Skills, TheSoundTurretHurtsWhatItTurnsTo) {
  EnterWith(Flamer);
  const Ref<AIActor> monster = Dummy({3, 0, 8});
  EXPECT_THROW(Hub().SkillConfig->GetPrefab("Nothing"), std::runtime_error);
  const auto turret =
      ObjectPool::Instance().GetObj(Hub().SkillConfig->GetPrefab("Loudspeaker"))->GetComponent<Loudspeaker>();
  turret->GetTransform().SetPosition({0, 0, 8});
  turret->Init(2, 360)->FireBegin(Mecha().ID, AttackType::UniqueAttack);
  turret->AttackStart();
  turret->SetTarget(monster->Owner());
  Advance(2.5f);
  EXPECT_GT(Loss(monster), 0);
  EXPECT_EQ(CountOf("Loudspeaker") + CountOf("DetectorBox"), 0);
}

}  // namespace
