#include "battle/weapons/skills/SkillSystem.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/CdCtrl.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/skills/SkillConfig.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/player/ActorPart.h"
#include "data/player/PlayerData.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/motion/ClipOperations.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/time/TimedCallbacks.h"
#include "net/game/messages/equipment/WeaponMessages.h"

using namespace engine;
using GameHelper::Player;
using Vantrel::Data::LocalData;

namespace {

constexpr float CastEffectHeight = 0.6f, CastEffectSeconds = 2;

std::vector<float> NumbersOf(const std::string& param) {
  std::vector<float> numbers;
  for (const std::string& part : Text::Split(param, "|")) {
    if (const std::optional<float> number = TryParse<float>(part)) numbers.push_back(*number);
  }
  return numbers;
}

void SetOnActiveSkill(bool on) {
  if (Player()) GameHelper::SetBehaviorTreeProp(Player()->Owner(), "IsOnActiveSkill", on);
}

bool IsFreeToCast(const PlayerActor& player) {
  return player.BehaviorState != PlayerBehaviorState::Skill && player.NegativeState != PlayerNegativeState::Silence &&
         !player.bOnSkill;
}

}  // namespace

void SkillSystem::Init() {
  // The bus drops an event that nobody listens to.
  held_.Release();
  held_.Listen<BattleFindActiveEnemyEvent>([](const BattleFindActiveEnemyEvent&) {});

  FindSkills();
  PlayerSkillRes.Clear();
  lacksActiveSkillRow_ = wasReady_ = false;
  if (const auto inCode = Skill(SkillType::ActiveSkill).As<ActiveSkill>()) SetActiveSkillCosts(inCode->cd, inCode->sp);

  const Shared<ActorPart> part = PlayerModel::LocalRecord()->GetEquipedActorPartByType(PartType::Weapon);
  if (const auto weapon = part ? part->NetWeaponInfo() : nullptr; weapon && weapon->Skills) {
    for (const auto& [kind, record] : *weapon->Skills) Load(static_cast<SkillType>(kind), *record);
  }
  SkillInit();
}

void SkillSystem::FindSkills() {
  PlayerSkillGroup.Clear();
  PlayerSkillList.clear();
  const Ref<Weapon> weapon = Player()->MainWeapon();
  if (!weapon) return;
  for (const Ref<ISkill>& skill : weapon->GetComponents<ISkill>()) {
    PlayerSkillGroup.Add(skill->Type(), skill);
    if (const auto scripted = skill.As<SkillInfoBase>()) PlayerSkillList.push_back(scripted);
  }
}

void SkillSystem::Load(SkillType type, const Internet::Data::Skill& record) {
  if (!Skill(type)) return Log::Error("The weapon has no component for its skill {0}.", record.Id);
  if (const auto scripted = Skill(type).As<SkillInfoBase>()) scripted->OnInit(record.SkillLevel);
  if (type == SkillType::ActiveSkill && !ActiveSkillKey().empty()) LoadActiveSkillRow(record.SkillLevel);

  const auto row = LocalData().SkillConfig->GetInfo(record.Id);
  const Ref<Sprite> name = row->skillNameIcon.empty() ? nullptr : GameHelper::LoadIconSprite(row->skillNameIcon);
  PlayerSkillRes.Set(type, {record.Id, GameHelper::LoadIconSprite(row->icon), name});
}

std::string SkillSystem::ActiveSkillKey() const {
  const Ref<ISkill> skill = Skill(SkillType::ActiveSkill);
  if (const auto scripted = skill.As<SkillInfoBase>()) return scripted->skillIndexID;
  const auto inCode = skill.As<ActiveSkill>();
  return inCode ? inCode->skillIndexID : "";
}

void SkillSystem::LoadActiveSkillRow(int level) {
  const std::string param = GetCurrentActiveSkillParam(level);
  lacksActiveSkillRow_ = NumbersOf(param).size() < 2;
  if (!lacksActiveSkillRow_) return SetActiveSkillCosts(GetCurrentActiveSkillCd(param), GetCurrentActiveSkillSp(param));
  if (!param.empty()) Log::Error("The active skill's row \"{0}\" lacks its cooldown or its cost.", param);
}

void SkillSystem::SetActiveSkillCosts(float cd, float sp) {
  Player()->SkillCdCtrl->Init(cd);
  currentActiveSkillSp = sp;
}

void SkillSystem::SkillInit() {
  for (const Ref<SkillInfoBase>& skill : std::vector(PlayerSkillList)) skill->Begin();
}

void SkillSystem::SkillEnd() {
  for (const Ref<SkillInfoBase>& skill : std::vector(PlayerSkillList)) {
    if (skill) skill->OnEnd();
  }
  PlayerSkillGroup.Clear();
  PlayerSkillList.clear();
}

void SkillSystem::Dispose() {
  Singleton::Dispose();
  held_.Release();
}

void SkillSystem::ReadySkill(SkillType type) {
  if (const auto skill = Skill(type).As<SkillInfoBase>()) skill->OnReady(GetSkillTarget(SkillType::PowerSkill));
}

void SkillSystem::InitSkill(SkillType type) {
  if (const auto skill = Skill(type).As<SkillInfoBase>()) skill->Begin();
}

void SkillSystem::EndSkill(SkillType type) {
  if (const auto skill = Skill(type).As<SkillInfoBase>()) skill->OnEnd();
}

Ref<SceneObject> SkillSystem::GetSkillTarget(SkillType type) const {
  if (const Ref<SceneObject> aimedAt = Player()->GetCurrentAttackTarget()) return aimedAt;
  return GameHelper::FindNextEnemy(Player()->GetTransform().Position(), type, INFINITY);
}

bool SkillSystem::IsAciveSkillReady() {
  const Ref<PlayerActor> player = Player();
  if (!Skill(SkillType::ActiveSkill) || lacksActiveSkillRow_) return false;
  if (!player || player->BehaviorState == PlayerBehaviorState::Skill) return false;

  const bool ready = player->SkillCdCtrl->IsComplete() && player->SpCtrl->CurSp() >= currentActiveSkillSp;
  if (ready && !wasReady_) EventManager::QueueEvent(ActiveSkillReadyEvent());
  wasReady_ = ready;
  return ready;
}

bool SkillSystem::ReleaseActiveSkill() {
  if (!Skill(SkillType::ActiveSkill)) {
    Log::Error("已选择释放主动技能，但当前武器 上未挂载主动技能 ！请检查！");
    return false;
  }
  if (lacksActiveSkillRow_) return false;
  const Ref<SceneObject> target = GetSkillTarget(SkillType::ActiveSkill);
  if (!target || !IsFreeToCast(*Player())) return false;

  GameHelper::PlayerToTarget(target);
  PlayActiveSkillEffect();
  SetOnActiveSkill(true);  // only HoldPlayer lets go of the player again
  OnActiveSkill(target, HoldPlayer());
  PayForActiveSkill();
  return true;
}

void SkillSystem::PlayActiveSkillEffect() const {
  const Ref<SceneObject> effect = EffectSystem::Instance().PlayFromPrefab(
      StaticDataUtils::Instance()->EffectConfigData->activeSkillEffect, nullptr, CastEffectSeconds);
  effect->GetTransform().SetPosition(Player()->GetTransform().Position().WithY(CastEffectHeight));
}

// Gives the seconds of the skill's warning.
float SkillSystem::HoldPlayer() const {
  const Callback<> letGo = [] { SetOnActiveSkill(false); };
  const Optional<SkillTimeLable> time = GameHelper::GetCurSkillTIme(SkillType::ActiveSkill);
  if (!time) return PlayActiveSkillAnimation(letGo);
  GameHelper::Wait(time->SkillTime, letGo);
  return time->SkillTime;
}

float SkillSystem::PlayActiveSkillAnimation(Callback<> callback) const {
  const float length = ExtensionMethods::PlayAnimationToTime(Player()->Animation, "ANI_Attack_01");
  GameHelper::Wait(StaticDataUtils::Instance()->GameBaseData->BattleConfig.activeSkillPreTime, std::move(callback));
  return length;
}

void SkillSystem::OnActiveSkill(Ref<SceneObject> target, float preTime) const {
  const Ref<ISkill> skill = Skill(SkillType::ActiveSkill);
  const Ref<ISkillWarning> warning = skill.As<ISkillWarning>();
  if (!warning) return skill->OnSkill(target);
  warning->PlayWarningEffect(preTime, target, [skill](Ref<SceneObject> struck) {
    if (Player() && skill) skill->OnSkill(struck);
  });
}

void SkillSystem::PayForActiveSkill() const {
  Player()->SkillCdCtrl->ResetCd();
  Player()->SpCtrl->CurSpCalculator().AddValue(FloatType::value, -currentActiveSkillSp);
  EventManager::QueueEvent(ActiveSkillReleasedEvent(currentActiveSkillSp));
}

void SkillSystem::ReleasePowerSkill() {
  const Ref<ISkill> skill = Skill(SkillType::PowerSkill);
  if (!skill) return Log::Error("已经满足蓄力技能释放条件，但当前武器 上未挂载蓄力技能 ！请检查！");
  skill->OnSkill(GetSkillTarget(SkillType::PowerSkill));
  Player()->UIPowerBarCtrl->ResetPowerBar();
}

std::string SkillSystem::GetCurrentActiveSkillParam(int lv) const {
  const std::string key = Format("{0}_{1}", ActiveSkillKey(), lv);
  if (const auto row = LocalData().WeaponSkillConfig->GetInfo(key)) return row->Param;
  Log::Error("不存在" + key + "的终极技能配置!");
  return "";
}

float SkillSystem::GetCurrentActiveSkillCd(const std::string& param) const { return NumbersOf(param).at(0); }

float SkillSystem::GetCurrentActiveSkillSp(const std::string& param) const { return NumbersOf(param).at(1); }

void SkillSystem::SetNotSkillEx(bool notEx) {
  if (notEx) {
    currentActiveSkillSp = 0;
  } else if (const auto inCode = Skill(SkillType::ActiveSkill).As<ActiveSkill>()) {
    currentActiveSkillSp = inCode->sp;
  } else if (const std::string param = GetCurrentActiveSkillParam(1); !param.empty()) {
    currentActiveSkillSp = GetCurrentActiveSkillSp(param);
  }
}

DESCRIBE(SkillRes) { type.Fields<&SkillRes::skillId, &SkillRes::skillIcon, &SkillRes::skillName>(); }

DESCRIBE(SkillSystem) {
  using S = SkillSystem;
  type.State<&S::PlayerSkillGroup, &S::PlayerSkillList, &S::PlayerSkillRes, &S::currentActiveSkillSp>()
      .Properties<&S::IsAciveSkillReady>()
      .Methods<&S::Init, &S::SkillInit, &S::SkillEnd, &S::ReadySkill, &S::InitSkill, &S::EndSkill, &S::GetSkillTarget,
               &S::ReleaseActiveSkill, &S::PlayActiveSkillEffect, &S::PlayActiveSkillAnimation, &S::OnActiveSkill,
               &S::ReleasePowerSkill, &S::GetCurrentActiveSkillParam, &S::GetCurrentActiveSkillCd,
               &S::GetCurrentActiveSkillSp, &S::SetNotSkillEx>();
}
