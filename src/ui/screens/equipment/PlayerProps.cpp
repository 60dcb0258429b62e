#include "ui/screens/equipment/PlayerProps.h"

#include "data/design/DataManager.h"
#include "data/design/properties/PropertyTables.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/text/Label.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/upgrade/UpgradeParts.h"

using namespace engine;
using enum PropNameType;

namespace {

bool IsOneOf(PropNameType type, std::initializer_list<PropNameType> types) {
  return std::ranges::count(types, type) > 0;
}

PropNameType PercentTwin(PropNameType type) {
  return type == AtkSpeed ? pAttackSpeed : PropNameType{static_cast<int>(type) + 1};
}

}  // namespace

void PlayerPropBoard::Refresh(const Args& args) {
  using Row = Shared<Vantrel::Data::Model::PropTypeData>;
  HudView::Refresh(args);
  ExtensionMethods::OpenObjClickedClose(page);
  const PropValues totals = GameDataHelper::GetPlayerAllPropTotalValue({}, true);
  std::vector<Row> shown;
  for (const auto& [type, value] : totals) {
    const Row row = Vantrel::Data::LocalData().PropTypeConfig->GetInfo(static_cast<int>(type));
    if (row && row->IsShowInBoard != 0 && value != 0) shown.push_back(row);
  }
  std::ranges::stable_sort(shown, {}, [](const Row& row) { return row->SortID; });

  std::vector<UpgradeParts::TextRow> rows;
  for (const Row& row : shown) {
    const std::string text = GetPropFinalValueText(PropNameType{row->EnumID}, totals);
    if (!text.empty()) rows.push_back({Text::Replace(row->Name, "%", ""), text});
  }
  UpgradeParts::FillTextRows(list, rows);
}

std::string PlayerPropBoard::GetPropFinalValueText(PropNameType propType, const PropValues& totals) {
  const float value = totals.At(propType), percent = GetCertainPropValue(PercentTwin(propType), totals);
  const std::string plain = Format("{0:F1}", value), scaled = Format("{0:F1}", (percent / 100 + 1) * value);
  if (IsOneOf(propType, {MaxHp, Attack, MoveSpeed, AtkSpeed})) return scaled;
  if (IsOneOf(propType, {BulletDamageDown, ColliderDamageDown})) {
    const float general = GetCertainPropValue(DamageDown, totals);
    return general == 0 ? scaled : Format("{0}<color={1}>(+{2:F1})</color>", scaled, colorUpValue, general);
  }
  if (IsOneOf(propType, {pCritRate, pCritDamage, pDamageUp, pMissRate, pEnAcquiEff, pAccumulationSpeed}) ||
      (propType >= pRifle && propType <= pEjector)) {
    return plain + "%";
  }
  if (IsOneOf(propType, {ItemHPCure, LevelUpHpCure, KillHpCure, PassLevelHpCure})) {
    return percent == 0 ? plain : Format("{0:F1}%+{1}", percent, plain);
  }
  return propType == Range || (propType >= RifleAtt && propType <= ActiveskillDamAtt) ? plain : "";
}

void PlayerPropList::Refresh(const Args& args) {
  HudView::Refresh(args);
  const auto show = [](const Ref<Label>& label, float value) {
    Widgets::SetText(label, Format("{0:F0}", value));
    return value;
  };
  const auto of = [](PropNameType type) { return GamePropSystem::Prop(type).OutsideValue(); };
  show(score, GamePropSystem::Instance().GetScore(show(hp, of(MaxHp)), show(atk, of(Attack)),
                                                  show(bulletDown, of(BulletDamageDown)),
                                                  show(colliderDown, of(ColliderDamageDown))));
}

DESCRIBE(PlayerPropBoard) {
  using V = PlayerPropBoard;
  type.Inherits<HudView>().Fields<&V::page, &V::list>().Methods<&V::GetPropFinalValueText, &V::GetCertainPropValue>();
}

DESCRIBE(PlayerPropList) {
  using V = PlayerPropList;
  type.Inherits<HudView>().Fields<&V::score, &V::hp, &V::atk, &V::bulletDown, &V::colliderDown>();
}
