// The buffs that suit every weapon.
#include "battle/actors/AIActor.h"
#include "battle/actors/gauges/UIRollBarCtrl.h"
#include "battle/buffs/catalogue/Catalogue.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/drops/ItemObjectEmitter.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/system/Random.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "game/progress/chapters/ChapterEnums.h"
#include "net/game/messages/equipment/BagMessages.h"

using namespace engine;
using namespace Catalogue;
using enum PropNameType;

namespace {

bool IsEnemyHurtingPlayer(const DamageEvent& damage) {
  return damage.bPlayer && GameHelper::IsIdFromEnemy(damage.FromId);
}

}  // namespace

// Does nothing but count for Being.
class Nihility : public Standing<0, &CommonBuff::nihility> {
 public:
  static int getCount() { return count; }

 private:
  static inline int count = 0;

  void OnAdd() override {
    ++SuperpositionCount;
    ++count;
    held_.OnRelease([] { count = 0; });
  }
  DESCRIBED(Nihility)
};

class Being : public Listening<DamageEvent, 100000, &CommonBuff::being> {
  void React(const DamageEvent& damage) override {
    if (!IsEnemyHurtingPlayer(damage)) return;
    Log::Info("NihilityCount{0}", Nihility::getCount());
    Protect(Tuning().invincibleTime * Nihility::getCount());
  }
  DESCRIBED(Being)
};

class Maneuverability : public Stacking<2001, &CommonBuff::maneuverability> {
  void Apply(Holdings& held) override { Boosts::MoveSpeed(held, Tuning().speedAddFactor); }
  void OnRemove(bool isAll) override {
    Log::Info("移除Buff 机动性");
    StackingBuff::OnRemove(isAll);
  }
  DESCRIBED(Maneuverability)
};

class FirePowerUpgrade : public Stacking<2002, &CommonBuff::firePowerUpgrade> {
  void Apply(Holdings& held) override { Boosts::Points(held, pDamageUp, Tuning().damageAddFactor); }
  DESCRIBED(FirePowerUpgrade)
};

class RedAlert : public Listed<WoundBuff, 2003, &CommonBuff::redAlert> {
  void OnAdd() override {
    if (ReportIfHeld("红色警戒")) return;
    WoundBuff::OnAdd();
    SuperpositionCount = 1;
  }
  void Give(Holdings& held, float missing) override {
    Boosts::Points(held, pMissRate, std::min(missing * Tuning().minHpAddMissFactor, Tuning().maxMissAddFactor));
  }
  DESCRIBED(RedAlert)
};

class Accurate : public Stacking<2004, &CommonBuff::accurate> {
  void Apply(Holdings& held) override { Boosts::Points(held, pCritRate, Tuning().critRateAddFactor); }
  DESCRIBED(Accurate)
};

// Losing it does not kill.
class MaxHpUp : public Stacking<2005, &CommonBuff::maxHpUp> {
  void Apply(Holdings& held) override {
    const float gain = Player()->MaxHp() * Tuning().maxHpAddFactor;
    Player()->SetMaxHp(Player()->MaxHp() + gain);
    Player()->SetHP(Player()->HP() + gain);
    Boosts::Undo(held, Player(), [gain](PlayerActor& player) {
      if (player.HP() > 1) player.SetHP(std::max(player.HP() - gain, 1.0f));
      player.SetMaxHp(player.MaxHp() - gain);
    });
  }
  DESCRIBED(MaxHpUp)
};

class AutomaticResponse : public Stacking<2006, &CommonBuff::automaticResponse> {
  void Apply(Holdings& held) override {
    ReportIfHeld("自动反应");
    Boosts::Points(held, pMissRate, Tuning().missAddFactor);
  }
  DESCRIBED(AutomaticResponse)
};

class CoatStrengthen : public Stacking<2007, &CommonBuff::coatStrengthen> {
  void Apply(Holdings& held) override {
    ReportIfHeld("涂层强化");
    Boosts::Points(held, pDamageDown, Tuning().damageDownAddFactor);
  }
  DESCRIBED(CoatStrengthen)
};

class FastReload : public Stacking<2008, &CommonBuff::fastReload> {
  void Apply(Holdings& held) override { Boosts::AttackSpeed(held, Tuning().attackSpeedAddFactor); }
  DESCRIBED(FastReload)
};

class CavityTrauma : public Stacking<2009, &CommonBuff::cavityTrauma> {
  void Apply(Holdings& held) override { Boosts::Points(held, pCritDamage, Tuning().critDamageAddFactor); }
  DESCRIBED(CavityTrauma)
};

// Heals in each of the next few rooms.
class MobileWarfare : public Listening<EnterRoomEvent, 2010, &CommonBuff::mobileWarfare> {
  void OnAdd() override {
    ListeningBuff::OnAdd();
    roomsLeft_ = Tuning().durationTimes;
  }
  void React(const EnterRoomEvent&) override {
    Heal(Tuning().hpAddFactor);
    if (--roomsLeft_ <= 0) OnRemove(true);
  }

  int roomsLeft_ = 0;
  DESCRIBED(MobileWarfare)
};

class QuantumShield : public Standing<2011, &CommonBuff::quantumShield> {
  void OnAdd() override {
    held_.Release();
    Run(held_, Cycle());
  }
  static Routine Cycle() {
    while (Player()) {
      Protect(Tuning().actionTime);
      co_await Seconds(Tuning().actionTime + Tuning().waitTime);
    }
  }
  DESCRIBED(QuantumShield)
};

class CombatReflection : public Listening<DamageEvent, 2012, &CommonBuff::combatReflection> {
  void React(const DamageEvent& damage) override {
    if (!IsEnemyHurtingPlayer(damage)) return;
    Boosts::AttackSpeedForNow(rage_.Begin(), Tuning().atkSpeedAddFactor);
    rage_.EndAfter(Tuning().actionTime);
  }

  Boost rage_;
  DESCRIBED(CombatReflection)
};

// A critical hit may finish a normal monster.
class CrushingBeat : public Listening<DamageEvent, 2013, &CommonBuff::crushingBeat> {
  void React(const DamageEvent& damage) override {
    const Ref<AIActor> monster = damage.Actor.As<AIActor>();
    if (damage.bPlayer || !monster || damage.damgeType != DamgeType::Crit) return;
    if (Random::Value() < Tuning().seckillProbability && monster->type == MonsterType::Normal) monster->SetHp(0, true);
  }
  DESCRIBED(CrushingBeat)
};

class AllTerrainSkeleton : public Stacking<2014, &CommonBuff::allTerrainSkeleton> {
  void Apply(Holdings& held) override { Boosts::RollRegeneration(held, Tuning().revertSpeedAddFactor); }
  DESCRIBED(AllTerrainSkeleton)
};

class SprintTurbine : public Stacking<2015, &CommonBuff::sprintTurbine> {
  void Apply(Holdings& held) override {
    const int points = Tuning().splitPointAddCount;
    AddDashes(*Player(), points);
    Boosts::Undo(held, Player(), [points](PlayerActor& player) { AddDashes(player, -points); });
  }
  static void AddDashes(PlayerActor& player, int points) {
    player.maxRollPoint += points;
    player.RollBar->InitBar();
  }
  DESCRIBED(SprintTurbine)
};

class CureHealth : public Instant<2016, &CommonBuff::cureHealth> {
  void OnAdd() override { Heal(Tuning().hpAddFactor); }
  DESCRIBED(CureHealth)
};

// Spills one piece of each item that the server gives for the next pick.
class Dismantle : public Listening<BuffOnPushRecieveEvent, 8001> {
  void React(const BuffOnPushRecieveEvent& answer) override {
    held_.Release();
    const Ref<ItemObjectEmitter> emitter = BattleUtils::ActorMgr ? BattleUtils::ActorMgr->dropEmitter : nullptr;
    if (!emitter || !answer.Items || !answer.Items->Items) return;
    for (const int id : answer.Items->Items->Keys()) {
      emitter->Emitter(Vantrel::Data::LocalData().ItemConfig->GetInfo(id), Player()->GetTransform().Position(), 1,
                       false);
    }
  }
  DESCRIBED(Dismantle)
};

DESCRIBE(Nihility) { type.Methods<&Nihility::getCount>(); }
DESCRIBE(Being) {}
DESCRIBE(Maneuverability) {}
DESCRIBE(FirePowerUpgrade) {}
DESCRIBE(RedAlert) {}
DESCRIBE(Accurate) {}
DESCRIBE(MaxHpUp) {}
DESCRIBE(AutomaticResponse) {}
DESCRIBE(CoatStrengthen) {}
DESCRIBE(FastReload) {}
DESCRIBE(CavityTrauma) {}
DESCRIBE(MobileWarfare) {}
DESCRIBE(QuantumShield) {}
DESCRIBE(CombatReflection) {}
DESCRIBE(CrushingBeat) {}
DESCRIBE(AllTerrainSkeleton) {}
DESCRIBE(SprintTurbine) {}
DESCRIBE(CureHealth) {}
DESCRIBE(Dismantle) {}
