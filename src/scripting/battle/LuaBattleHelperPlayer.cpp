#include "battle/actors/gauges/CdCtrl.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/actors/gauges/UIRollBarCtrl.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/DamageManager.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "framework/game/config/AnimCurveObject.h"
#include "game/progress/properties/GamePropSystem.h"
#include "scripting/battle/EachWeapon.h"
#include "scripting/battle/LuaBattleHelper.h"

using namespace engine;
using GameHelper::Player;
using H = LuaBattleHelper;

namespace {

GameProp& Prop(PropNameType type) { return *GamePropSystem::MapPropTypeToData.At(type); }

}  // namespace

void H::ChangePlayerCureRate(float value) const {
  if (const auto player = Player()) player->SetCureRate(player->CureRate() + value);
}

Optional<std::vector<Weapon::AtkSpeedIds>> H::ChangePlayerAtkSpeed(float value) const {
  return EachWeapon::Collect([=](Weapon& weapon) { return weapon.AddAtkSpeed(value); });
}

void H::RemovePlayerAtkSpeed(const std::vector<Weapon::AtkSpeedIds>& speeds) const {
  if (speeds.empty()) return;
  EachWeapon::With(speeds, [](Weapon& weapon, Weapon::AtkSpeedIds ids) { weapon.RemoveAtkSpeed(ids); });
}

void H::ChangePlayerEnergyStartRate(float value) const {
  if (const auto player = Player()) player->UIPowerBarCtrl->SetStartRate(player->UIPowerBarCtrl->StartRate() + value);
}

void H::ChangePlayerInsideExp(int value) const { PlayerInsideGrowCtrl::Instance().AddGrowExp(value); }

void H::ChangePlayerHp(float value, bool isFactor) const {
  if (const auto player = Player()) player->SetHP(player->HP() + (isFactor ? player->MaxHp() * value : value));
}

void H::CurePlayerHpByMaxHp(float factor) const {
  if (!Player()) return;
  const float cure = Player()->MaxHp() * factor;
  ChangePlayerHp(cure, false);
  BattleUtils::DamageMgr->LogCure("Buff-过关回血", cure);
}

float H::GetCurrentPlayerHpFactor() const {
  const auto player = Player();
  return player && player->MaxHp() > 0 ? player->HP() / player->MaxHp() : 0;
}

float H::ChangePlayerMaxHp(FloatType type, float value) const {
  const auto player = Player();
  if (!player) return 0;
  const float change = type == FloatType::factor ? player->MaxHp() * value : value;
  // This is no cure and no hit, so neither the cure rate nor a shield has a say, unless it would be the mecha's end.
  const float hp = player->HP() + change;
  const bool survives = player->HP() > 0 && hp > 0;
  if (survives) player->BattleProperty.HP = hp;
  player->SetMaxHp(player->MaxHp() + change);
  if (!survives) player->SetHP(hp);
  return change;
}

void H::ChangePlayerRushDot(int value) const {
  const auto player = Player();
  if (!player) return;
  player->maxRollPoint += static_cast<float>(value);
  player->RollBar->InitBar();
}

void H::ChangePlayerRushDotRegenerateSpeed(float value) const {
  if (const auto player = Player()) player->rollPointSecAddPoint *= 1 + value;
}

int H::AddPlayerSkillCdSpeed(float factor) const { return Player() ? Player()->SkillCdCtrl->AddCdSpeed(factor) : 0; }

void H::RemovePlayerSkillCdSpeed(int id) const {
  if (const auto player = Player()) player->SkillCdCtrl->RemoveCdSpeed(id);
}

int H::AddPlayerSpeed(float factor) const { return ChangePlayerMoveSpeed(FloatType::factor, factor); }

int H::ChangePlayerMoveSpeed(FloatType type, float value) const {
  return Player() ? Player()->BattleProperty.MoveSpeedCalculator()->AddValue(type, value) : 0;
}

void H::RemovePlayerMoveSpeedChange(int id) const {
  if (const auto player = Player()) player->BattleProperty.MoveSpeedCalculator()->RemoveValue(id);
}

int H::ChangePlayerPowerSpeed(FloatType type, float value) const {
  return Player() ? Player()->UIPowerBarCtrl->FillSpeedCalculator().AddValue(type, value) : 0;
}

void H::RemovePlayerPowerSpeedChange(int id) const {
  if (const auto player = Player()) player->UIPowerBarCtrl->FillSpeedCalculator().RemoveValue(id);
}

void H::SetPlayerInvincible(float time) const {
  if (const auto player = Player()) player->SetInvincibleState(time);
}

void H::PlayerTransUp(Vector3 pos, float time, Ref<AnimCurveObject> curve) const {
  if (const auto player = Player()) Tweens::Move(player->GetTransform(), pos, time).SetEase(curve->animationCurve);
}

int H::AddPlayerInsideProp(PropNameType propType, FloatType valueType, float value) const {
  return AddPlayerInsidePropValue(propType, valueType, value * 100);
}

int H::AddPlayerInsidePropValue(PropNameType propType, FloatType valueType, float value) const {
  return Prop(propType).InsideTempCalculator.AddValue(valueType, value);
}

bool H::RemovePlayerInsideProp(PropNameType propType, int id) const {
  return Prop(propType).InsideTempCalculator.RemoveValue(id);
}

void H::AddPlayerOutsideProp(PropNameType propType, float value) const { Prop(propType).outsideTempValue += value; }

float H::GetPlayerPropValue(PropNameType propType) const { return Prop(propType).Value(); }

void H::DescribePlayer(TypeBuilder<H>& type) {
  type.Methods<&H::ChangePlayerCureRate, &H::ChangePlayerAtkSpeed, &H::RemovePlayerAtkSpeed,
               &H::ChangePlayerEnergyStartRate, &H::ChangePlayerInsideExp, &H::ChangePlayerHp, &H::CurePlayerHpByMaxHp,
               &H::GetCurrentPlayerHpFactor, &H::ChangePlayerMaxHp, &H::ChangePlayerRushDot,
               &H::ChangePlayerRushDotRegenerateSpeed, &H::AddPlayerSkillCdSpeed, &H::RemovePlayerSkillCdSpeed,
               &H::AddPlayerSpeed, &H::ChangePlayerMoveSpeed, &H::RemovePlayerMoveSpeedChange,
               &H::ChangePlayerPowerSpeed, &H::RemovePlayerPowerSpeedChange, &H::SetPlayerInvincible, &H::PlayerTransUp,
               &H::AddPlayerInsideProp, &H::AddPlayerInsidePropValue, &H::RemovePlayerInsideProp,
               &H::AddPlayerOutsideProp, &H::RemovePlayerOutsideProp, &H::GetPlayerPropValue>()
      .Method<&H::RemovePlayerMoveSpeedChange>("RemovePlayerSpeed")
      .Method<&H::RemovePlayerInsideProp>("RemovePlayerInsidePropValue");
}
