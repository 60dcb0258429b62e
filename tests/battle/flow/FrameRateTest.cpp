#include <random>
#include <ranges>

#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/buffs/BuffEffectPool.h"
#include "battle/buffs/BuffEffects.h"
#include "battle/flow/MonsterCreator.h"
#include "battle/flow/drops/TimedDamage.h"
#include "battle/weapons/ArmedTest.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "data/config/GameBaseData.h"
#include "data/helpers/TimeHelper.h"
#include "engine/assets/Assets.h"
#include "engine/scene/loop/Loop.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/Staging.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TickTimer.h"
#include "framework/game/time/TimedCallbacks.h"
#include "support/ScriptContent.h"

using namespace engine;

namespace {

// Plays the same situation on a slow, an uneven, a fast and a stuttering display.
class FrameRate : public ArmedTest {
 protected:
  using Figures = std::map<std::string, float>;  // seconds, metres or counts

  static constexpr float SlowFrame = 1.0f / 30, FastFrame = 1.0f / 144;

  void EnterActing(int weaponId) {
    Player().EquipPart(weaponId);
    MechaActs = true;
    EnterEmptyRoom();
  }

  // Figures may differ by 2 %, or by `slack`.
  template <class Situation>
  void Compare(float slack, Situation play) {
    std::map<std::string, std::map<std::string, float>> all;
    std::mt19937 random(1);
    std::uniform_real_distribution uneven(0.015f, 0.019f);
    bool isLong = false;
    const std::pair<const char*, std::function<float()>> paces[] = {
        {"30", [] { return SlowFrame; }},
        {"uneven 60", [&] { return uneven(random); }},
        {"144", [] { return FastFrame; }},
        {"4 and 28 ms", [&] { return (isLong = !isLong) ? 0.028f : 0.004f; }}};
    for (const auto& [name, frameTime] : paces) {
      frameTime_ = frameTime;
      for (const auto& [figure, value] : play()) all[figure][name] = value;
    }
    for (const auto& [figure, values] : all) {
      const auto [least, most] = std::ranges::minmax(std::views::values(values));
      EXPECT_GT(least, 0) << figure;
      EXPECT_LE(most - least, std::max(least * 0.02f, slack)) << figure << ": " << testing::PrintToString(values);
    }
  }

  // Game seconds until `done`.
  template <class Condition>
  float TimeUntil(Condition done) {
    const float start = Time::Now();
    while (!done()) {
      if (Time::Now() > start + 30) throw std::runtime_error("it takes too long");
      Loop::Step(frameTime_());
    }
    return Time::Now() - start;
  }
  void Play(float seconds) {
    TimeUntil([end = Time::Now() + seconds] { return Time::Now() >= end; });
  }
  // When each is over.
  Figures EndsOf(const std::map<std::string, std::function<bool()>>& ongoing) {
    Figures ends;
    const float start = Time::Now();
    TimeUntil([&] {
      for (const auto& [name, isOver] : ongoing) {
        if (!ends.contains(name) && isOver()) ends[name] = Time::Now() - start;
      }
      return ends.size() == ongoing.size();
    });
    return ends;
  }

 private:
  std::function<float()> frameTime_;
};

class FrameRateArmed : public FrameRate, public testing::WithParamInterface<int> {};

TEST_P(FrameRateArmed, AWeaponHitsAsOften) {
  constexpr int Hits = 40;
  constexpr Vector3 Place{0, 0, 7};
  EnterActing(GetParam());
  Gun().AddAtkSpeed(1);
  Mecha().UIPowerBarCtrl->ResetPowerBar();
  const Ref<AIActor> dummy = Dummy(Place);
  int hits = 0;
  Holdings held;
  held.Listen<FixDamageEvent>([&](const FixDamageEvent& hit) { hits += hit.AttackType == AttackType::NormalAttack; });
  const auto areDealt = [&](int count) {
    dummy->GetTransform().SetPosition(Place);
    dummy->BattleProperty.HP = FullHp;
    return hits >= count;
  };
  Compare(SlowFrame, [&]() -> Figures {
    hits = 0;
    TimeUntil([&] { return areDealt(5); });
    hits = 0;
    return {{"time of the hits", TimeUntil([&] { return areDealt(Hits); })}};
  });
}

INSTANTIATE_TEST_SUITE_P(Weapons, FrameRateArmed, testing::Values(100001, 100002, 100003, 100004));

TEST_F(FrameRate, ADashCoversItsWay) {
  EnterActing(Rifle);
  GameSettings::Instance()->SetBattleRushButtonOn(true);
  Compare(0, [&]() -> Figures {
    PlacePlayer({0, 0, 2.5f});
    Mecha().GetTransform().SetForward(Vector3::Forward);
    Mecha().SetRollPoint(3);
    Play(0.1f);
    EventManager::QueueEvent(BattleRushButtonClickedEvent());
    Play(1);
    return {{"way", Distance(Mecha().GetTransform().Position(), {0, 0, 2.5f})}};
  });
}

TEST_F(FrameRate, WhatIsTimedLastsAsLong) {
  EnterWith(Rifle);
  Actors().IsWait = false;
  const Ref<AIActor> dummy = Dummy({0, 0, 20});
  const Ref<MonsterCreator> creator = SceneObject::Create("Creator")->AddComponent<MonsterCreator>();
  creator->SetWaveParam(0, 1)->SetUp();
  const Ref<ShooterSystem> emitter =
      Staged("Components: [ShooterSystem: {bLoop: true, TimeCell: 0.05}]")->GetComponent<ShooterSystem>();
  emitter->BulletPrefab = Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/Bullet/PlayerBolt.prefab");
  int calls = 0, burns = 0, shots = 0, blows = 0;
  dummy->DmgNameEvent.Add([&](const std::string& name, float) { burns += name == "burn"; });
  const Ref<AIActor> other = Dummy({3, 0, 20});
  other->DmgNameEvent.Add([&](const std::string&, float) { ++blows; });
  emitter->CreatEvent.Add([&] { ++shots; });

  Compare(SlowFrame, [&] {
    calls = burns = shots = blows = creator->curWave = 0;
    bool hasRung = false;
    const float speed = Mecha().BattleProperty.MoveSpeed();
    BEBattleSpeed::Settings faster;
    faster.mAddRate = 1;

    GameHelper::Loop(4, 0.05f, [&] { ++calls; });
    TimeHelper::TimerUtility().Delay(4, [&] { hasRung = true; });
    EvaluateLua(R"((function()
      _G.owner, _G.waits = Types.ScriptOwner(), 0
      owner:Run(function(wait) for i = 1, 80 do wait(0.05) _G.waits = i end end)
      return 0
    end)())");
    BuffEffectPool::Instance().Add<BEBattleSpeed>(Share(faster), Share(BuffEffectBase::Stack()), 4);
    dummy->Owner().GetOrAddComponent<SustainedDamage>()->Init(2, 4.2f, 0.25f, Mecha().ID, "burn");
    other->Owner().GetOrAddComponent<SustainedDamage>()->Init(2, 3, 0.3f, Mecha().ID, "");
    emitter->FireBegin(Mecha().ID, AttackType::NormalAttack);
    creator->StartTimer();

    Figures ends = EndsOf({{"a loop", [&] { return calls > 80; }},
                           {"a timer", [&] { return hasRung; }},
                           {"a script's waits", [&] { return EvaluateLua("waits") == "80"; }},
                           {"a chip's effect", [&] { return Mecha().BattleProperty.MoveSpeed() < speed * 1.5f; }},
                           {"damage over time", [&] { return burns >= 16; }},
                           {"an emitter", [&] { return shots > 80; }},
                           {"reinforcements", [&] { return creator->curWave >= 4; }}});
    emitter->FireShut();
    ends["blows of a burn that ends on a beat"] = static_cast<float>(blows);
    return ends;
  });
}

TEST_F(FrameRate, ABallHurtsWhatItCirclesAtEachOfItsTurns) {
  EnterWith(Laser);
  const Ref<AIActor> dummy = Dummy({0, 0, 7});
  Compare(0, [&]() -> Figures {
    dummy->BattleProperty.HP = FullHp;
    SkillSystem::Instance().ReleasePowerSkill();
    Play(8);
    return {{"damage", Loss(dummy)}};
  });
}

// The boss's tree ends its spiral after 4 s. Its last events take a frame each.
TEST_F(FrameRate, ABossCompletesItsSpiral) {
  EnterWith(Rifle);
  Compare(3 * SlowFrame, [&]() -> Figures {
    const Ref<SceneObject> spiral = ObjectPool::Instance().GetObj(Hub().GameBaseData->GetPoolPrefabByName("Spiral"));
    spiral->GetTransform().SetPosition({0, 1, 12});
    const float seconds = TimeUntil([&] { return !spiral->ActiveSelf(); });
    EXPECT_LT(seconds, 4);
    return {{"spiral", seconds}};
  });
}

}  // namespace
