#include "tools/panels/UIGMPlayerPropertyView.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/Shields.h"
#include "battle/actors/gauges/CdCtrl.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/buffs/BuffEffectPool.h"
#include "battle/buffs/BuffEffects.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/ChipScript.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/GrowthEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;
using GameHelper::Player;

namespace {

using Stat = UIGMPlayerPropertyView::GMPlayerProperty;
using Typed = GMRows::Typed;

// The stats that are rows of the player's property table.
constexpr std::pair<Stat, PropNameType> TableStats[] = {{Stat::CritRate, PropNameType::pCritRate},
                                                        {Stat::CritDamage, PropNameType::pCritDamage},
                                                        {Stat::BulletDamageDown, PropNameType::pBulletDamageDown},
                                                        {Stat::ColliderDamageDown, PropNameType::pColliderDamageDown},
                                                        {Stat::DodgeRate, PropNameType::pMissRate}};

constexpr std::pair<const char*, Stat> FightingStats[] = {
    {"攻击力", Stat::Atk},       {"攻击速度", Stat::AtkSpeed},         {"攻击范围", Stat::ShootRange},
    {"暴击率", Stat::CritRate},  {"暴击伤害", Stat::CritDamage},       {"移速", Stat::Speed},
    {"生命上限", Stat::HPMax},   {"子弹减伤", Stat::BulletDamageDown}, {"碰撞减伤", Stat::ColliderDamageDown},
    {"闪避率", Stat::DodgeRate}, {"回复加成", Stat::CureRate}};

void SetHp(Typed typed) {
  const float hp = Parse<float>(typed);
  Player()->SetMaxHp(hp);
  Player()->ForceChangeHp(hp);  // also while the switch below holds the HP
}

void SetExperience(Typed typed) {
  PlayerInsideGrowCtrl::Instance().iGrowExp = Truncate(Parse<float>(typed));
  PlayerInsideGrowCtrl::Instance().CheckLv();
}

void AddEnergy(Typed typed) {
  const float energy = Parse<float>(typed);
  Player()->SpCtrl->AddSp(FloatType::value, energy);
  EventManager::QueueEvent(GetEnergyBlockEvent(std::trunc(energy)));
}

void AddBuff(UIGMBoxUnit& row) {
  const int id = Parse<int>(row.Input_Value->GetText());
  BuffSystem::Instance().AddBuff(id);
  EventManager::QueueEvent(BuffSelectEvent(id));
}

void AddChip(UIGMBoxUnit& row) {
  InitChipCustom(ChipSystem::Instance(), Parse<int>(row.Input_Value->GetText()),
                 Parse<int>(row.Input_ChipStar->GetText()), Parse<int>(row.Input_ChipQuality->GetText()));
}

}  // namespace

// The page outlives the battle, and its multiplier must not reach the next one.
void UIGMPlayerPropertyView::OnWake() {
  Init();
  held_.Listen<BattleClearEvent>([this](const BattleClearEvent&) { EndMultiplier(); });
}

void UIGMPlayerPropertyView::OnDestroy() {
  Holder::OnDestroy();
  EndMultiplier();
}

void UIGMPlayerPropertyView::Init() {
  MapGetProp = {{Stat::Atk, [] { return Player()->BattleProperty.Atk(); }},
                {Stat::ShootRange, [] { return Player()->MainWeapon()->Property.attackRange(); }},
                {Stat::Speed, [] { return Player()->BattleProperty.MoveSpeed(); }},
                {Stat::HPMax, [] { return Player()->MaxHp(); }},
                {Stat::CureRate, [] { return Player()->CureRate(); }},
                {Stat::AtkSpeed, [] { return Player()->MainWeapon()->AtkSpeed(); }},
                {Stat::Shield, [] { return Player()->ShieldValue(); }},
                {Stat::ShieldTime, [this] { return ShieldTime; }}};
  for (const auto& [stat, prop] : TableStats)
    MapGetProp.Add(stat, [prop = prop] { return GamePropSystem::ValueOf(prop); });
}

void UIGMPlayerPropertyView::ChangeValue(GMPlayerProperty type, float value) {
  PlayerActor& player = *Player();
  switch (type) {
    case Stat::Atk:
      return player.BattleProperty.AddAtk(value);
    case Stat::ShootRange:
      return player.MainWeapon()->Property.SetAttackRange(player.MainWeapon()->Property.attackRange() + value);
    case Stat::Speed:
      player.BattleProperty.MoveSpeedCalculator()->AddValue(FloatType::value, value);
      return;
    case Stat::HPMax:
      return player.SetMaxHp(player.MaxHp() + value);
    case Stat::CureRate:
      return player.SetCureRate(player.CureRate() + value);
    case Stat::AtkSpeed:
      player.MainWeapon()->AddAtkSpeed(value);
      return;
    case Stat::Shield:
      player.Shield()->AddShield(value, ShieldTime);
      return;
    case Stat::ShieldTime:
      ShieldTime = value;
      return;
    default:
      for (const auto& [stat, prop] : TableStats) {
        if (stat == type) GamePropSystem::Prop(prop).InsideTempCalculator.AddValue(FloatType::value, value);
      }
  }
}

void UIGMPlayerPropertyView::Refresh() {
  if (!Player()) return;
  Owner().SetActive(true);
  GMRows rows(Root_PlayerInfo, prefab_NumberBox, prefab_ToggleBox);
  AddStateRows(rows);
  AddGrowthRows(rows);
  for (const auto& [name, stat] : FightingStats) AddStatRow(rows, name, stat);
  AddCostRows(rows);
  AddStatRow(rows, "护盾值", Stat::Shield);
  AddStatRow(rows, "护盾持续时间", Stat::ShieldTime);
}

void UIGMPlayerPropertyView::AddStateRows(GMRows& rows) {
  rows.Number(
      "玩家血量：{0}", [] { return Player()->HP(); }, SetHp);
  rows.Entry("玩家伤害倍率：1", [page = Ref(this)](Typed typed) {
    page->MultiplyDamage(Parse<float>(typed));
    return "玩家伤害倍率：" + typed;
  });
  rows.Switch("玩家无敌", Player()->minvincible, [](bool on) { Player()->minvincible = on; });
}

void UIGMPlayerPropertyView::AddGrowthRows(GMRows& rows) {
  rows.Number(
      "玩家局内经验：{0}", [] { return float(PlayerInsideGrowCtrl::Instance().iGrowExp); }, SetExperience);
  rows.Number(
      "玩家持有能量块：{0}", [] { return Player()->SpCtrl->CurSp(); }, AddEnergy);
  if (const Ref<UIGMBoxUnit> row = rows.Form(prefab_NumberBox, AddBuff)) row->Text_Info->SetText("需要添加的Buffid");
  rows.Form(prefab_ChipBox, AddChip);
}

void UIGMPlayerPropertyView::AddStatRow(GMRows& rows, const std::string& name, GMPlayerProperty type) {
  const Ref<UIGMBoxUnit> row = rows.Number(name + "：{0}", MapGetProp.At(type), [page = Ref(this), type](Typed typed) {
    if (!typed.empty()) page->ChangeValue(type, Parse<float>(typed));
  });
  if (row) row->Text_Confirm->SetText("增加");
}

void UIGMPlayerPropertyView::AddCostRows(GMRows& rows) {
  rows.Switch("技能无CD", Player()->SkillCdCtrl->NotCD, [](bool on) { Player()->SkillCdCtrl->NotCD = on; });
  rows.Switch("技能无消耗", SkillSystem::Instance().currentActiveSkillSp == 0,
              [](bool on) { SkillSystem::Instance().SetNotSkillEx(on); });
  rows.Switch("冲刺无消耗", Player()->isExRoll, [](bool on) { Player()->isExRoll = on; });
}

void UIGMPlayerPropertyView::MultiplyDamage(float rate) {
  for (const Shared<BuffEffectBase>& effect : std::exchange(belist.Ensure(), {})) effect->PushToPool();
  const auto settings = Share(InsidePlayerDamageEffectConfig());
  settings->mAddRate = rate;
  BuffEffectPool::Instance().Add<BEBattlePlayerDamage>(settings, belist);
}

void UIGMPlayerPropertyView::EndMultiplier() {
  for (const Shared<BuffEffectBase>& effect : std::exchange(belist.Ensure(), {})) effect->RemoveEffect();
}

DESCRIBE(UIGMPlayerPropertyView) {
  using T = UIGMPlayerPropertyView;
  type.Inherits<Component>()
      .Fields<&T::Root_PlayerInfo, &T::prefab_NumberBox, &T::prefab_ToggleBox, &T::prefab_Inspector, &T::prefab_ChipBox,
              &T::Btn_Close, &T::ShieldTime>()
      .Methods<&T::Init, &T::Refresh, &T::ChangeValue>();
}
