#include "scripting/battle/LuaBattleHelper.h"

#include "battle/weapons/skills/SkillConfig.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/game/config/ChipConfig.h"
#include "framework/game/effects/EffectConfig.h"
#include "net/protocol/transport/Http.h"

using namespace engine;
using namespace Vantrel::Data;
using H = LuaBattleHelper;

namespace {

constexpr std::string_view BuffListName = "insideBuffPath.brannik";

struct SkillKind {
  std::string_view Name;
  SkillType Skill;
  AttackType Attack;
};

const SkillKind& KindNamed(const std::string& name) {
  static constexpr SkillKind Kinds[] = {{"终极", SkillType::ActiveSkill, AttackType::UniqueAttack},
                                        {"蓄力", SkillType::PowerSkill, AttackType::PowerAttack},
                                        {"被动", SkillType::PassiveSkill, AttackType::NormalAttack}};
  const SkillKind* kind = std::ranges::find(Kinds, name, &SkillKind::Name);
  return kind != std::end(Kinds) ? *kind : throw std::runtime_error("不存在对应类型的技能:" + name);
}

std::vector<std::string> LinesOf(const std::string& text) {
  std::vector<std::string> lines = Text::Split(Text::Replace(text, "\r\n", "\n"), "\n");
  if (lines.back().empty()) lines.pop_back();
  return lines;
}

Task<std::string> ReadAddress(std::string address) {
  if (Quillet::Http::IsUrl(address)) {
    const auto getting = Quillet::Http::Get(address);
    const Quillet::Http::Reply reply = co_await getting;
    if (!reply.IsSuccess()) throw Quillet::HttpError(Format("status {0}", reply.Status));
    co_return reply.Body;
  }
  constexpr std::string_view FileScheme = "file://";
  if (address.starts_with(FileScheme)) address.erase(0, FileScheme.size());
  const auto reading = InBackground([address] { return Files::Read(address); });
  co_return co_await reading;
}

Routine Copy(std::string from, std::string to, Callback<> onFinish) {
  std::string text;
  try {
    const Task<std::string> reading = ReadAddress(from);
    text = co_await reading;
  } catch (const std::exception&) {
    co_return Log::Error("复制文件出错!");
  }
  Log::Info("file info :{0}", text);
  Files::Write(to, text);
  onFinish();
}

}  // namespace

H::Texts H::LoadLuaBuffPath() const {
  const std::filesystem::path copy = Application::Settings().PersistentDataPath / BuffListName;
  try {
    const std::string text = Files::Read(Application::Settings().StreamingAssetsPath / BuffListName);
    Guard([&] { Files::Write(copy, text); });
    return LinesOf(text);
  } catch (const FileError& error) {
    Log::Error("The list of the scripts' buffs cannot be read: {0}", error.what());
  }
  return exists(copy) ? LinesOf(Files::Read(copy)) : Texts();
}

PreparedRoutine H::CopyFile(std::string path, std::string toPath, Callback<> onFinish) const {
  return {[=] { return Copy(path, toPath, onFinish); }};
}

H::TableData H::GetTableData() const {
  return {LocalData().BuffBaseConfig, LocalData().ChipStarDatas, LocalData().WeaponSkillConfig};
}

Shared<Model::WeaponSkillData> H::GetSkillData(Shared<Table::WeaponSkillTable> table, const std::string& id) const {
  return table->CheckKey(id) ? table->GetInfo(id) : throw std::runtime_error("skill WeaponSkillTable中不存在key:" + id);
}

Ref<GameBaseData> H::GetGameBaseData() const { return StaticDataUtils::Instance()->GameBaseData; }
Ref<EffectConfig> H::GetEffectConfigData() const { return StaticDataUtils::Instance()->EffectConfigData; }
H::Object H::GetEffectfireSprintEffect() const { return GetEffectConfigData()->fireSprintEffect; }
H::Object H::GetEffectfiretimeSpeedEffect() const { return GetEffectConfigData()->timeSpeedEffect; }
H::Object H::GetEffectfiregravityTrapEffect() const { return GetEffectConfigData()->gravityTrapEffect; }
H::Object H::GetEffectfirequickDeliveryEffect() const { return GetEffectConfigData()->quickDeliveryEffect; }
H::Object H::GetEffectimmobilizeEffectEffect() const { return GetEffectConfigData()->immobilizeEffect; }

H::Object H::GetSkillPrefab(const std::string& lable) const {
  return StaticDataUtils::Instance()->SkillConfig->GetPrefab(lable);
}
H::Object H::GetSkillPrefab(int idx) const {
  return StaticDataUtils::Instance()->SkillConfig->skillPrefab.items.at(idx);
}
H::Object H::GetChipPrefab(const std::string& name) const {
  return StaticDataUtils::Instance()->ChipConfig->GetPrefab(name);
}
SkillParamConfig& H::GetSkillConfig() const { return StaticDataUtils::Instance()->SkillConfig->skillParamSetting; }

SkillType H::GetSkillType(const std::string& type) const { return KindNamed(type).Skill; }
AttackType H::GetSkillAttackType(const std::string& type) const { return KindNamed(type).Attack; }

DESCRIBE(LuaBattleHelper::TableData) { type.Fields<&TableData::buff, &TableData::chip, &TableData::skill>(); }

DESCRIBE(LuaBattleHelper) {
  DescribePlayer(type);
  DescribeWeapons(type);
  DescribeRoom(type);
  DescribeScene(type);
  type.Methods<&H::LoadLuaBuffPath, &H::CopyFile, &H::GetTableData, &H::GetSkillData, &H::GetGameBaseData,
               &H::GetEffectConfigData, &H::GetEffectfireSprintEffect, &H::GetEffectfiretimeSpeedEffect,
               &H::GetEffectfiregravityTrapEffect, &H::GetEffectfirequickDeliveryEffect,
               &H::GetEffectimmobilizeEffectEffect, &H::GetChipPrefab, &H::GetSkillConfig, &H::GetSkillType,
               &H::GetSkillAttackType, &H::StrArrayToList, &H::ActionLuaToCS, &H::EventActionObjLuaToCS,
               &H::EventActionFLuaToCS>()
      .Method<&H::ActionLuaToCS>("EventActionLuaToCS")
      .Method<Overload<Object(const std::string&) const>(&H::GetSkillPrefab)>("GetSkillPrefab")
      .Method<Overload<Object(int) const>(&H::GetSkillPrefab)>("GetSkillPrefab");
}
