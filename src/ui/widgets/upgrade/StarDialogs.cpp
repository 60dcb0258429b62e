#include "ui/widgets/upgrade/StarDialogs.h"

#include "data/helpers/TableLookups.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Colored.h"
#include "engine/ui/text/Label.h"
#include "framework/game/screens/GameUIHelper.h"
#include "framework/game/screens/ScreenHelpers.h"
#include "game/progress/equipment/WeaponQueries.h"
#include "net/game/messages/equipment/WeaponMessages.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/items/PropList.h"

using namespace engine;
using namespace Internet::Data;
using namespace UpgradeParts;

StarNews::StarNews(const UpgradeRules::StarRow& step) {
  if (!step) return;
  if (const auto prop = Text::Split(step->newPropsText, ":"); prop.size() >= 2) {
    const bool isPercent = prop[0].ends_with('%');
    NewProp.emplace(prop[0].substr(0, prop[0].size() - isPercent), prop[1] + (isPercent ? "%" : ""));
  }
  for (const auto& piece : Text::Split(step->skillUpText, "|")) {
    const auto ids = Text::Split(piece, ":");
    if (ids.size() < 2) continue;
    const int before = Parse<int>(ids[0]), after = Parse<int>(ids[1]);
    Skills.push_back({GameDataHelper::GetSkillTypeNameBySkillId(before),
                      ToString(GameDataHelper::GetSkillLevelBySkillId(before)),
                      ToString(GameDataHelper::GetSkillLevelBySkillId(after))});
  }
}

TextRow StarNews::NewPropRow() const {
  return {NewProp->first, NewProp->second, Colored("新增", GameUIHelper::GetNewPropColor())};
}

void StarItem::UpdateStarItem(int star, int starLevel) {
  Widgets::SetIcon(starIcon, GameUIHelper::GetStarIcon(star));
  ItemLooks::ShowStar(starNameIcon, starLevelIcon, star, starLevel);
}

void StarProgressItem::UpdateStatus(bool isOn) { Widgets::SetActive(imageBar, isOn); }

void StarDetialBoardItem::UpdateItem(int weaponId, int star, int starLevel, int currentWeaponoStar,
                                     int currentWeaponStarLevel) {
  Widgets::SetIcon(starIcon, GameUIHelper::GetStarIcon(star));
  GameUIHelper::SetStarText(starText, star, starLevel);
  const bool reached = std::pair(star, starLevel) <= std::pair(currentWeaponoStar, currentWeaponStarLevel);
  Widgets::SetSprite(bg, reached ? spBgOn : spBgOff);
  if (!reached) detailText->SetColor(Color::FromBytes(131, 134, 139));

  const StarNews news(GameDataHelper::GetWeaponStarData(weaponId, star, starLevel));
  std::string detail = news.NewProp ? news.NewProp->first + "+" + news.NewProp->second : "";
  for (const TextRow& skill : news.Skills) {
    detail += (detail.empty() ? "" : "\n") + Format("{0}升至{1}级", skill[0], skill[2]);
  }
  detailText->SetText(detail);
}

void DlgStarDetail::UpdateStarDetails(int weaponId, int currentWeaponoStar, int currentWeaponStarLevel) {
  GameHelper::ClearParentChilds(contentNode);
  for (const UpgradeRules::StarRow& step : GameDataHelper::GetAllWeaponStarData(weaponId)) {
    if (step->star == 0 && step->starLevel == 0) continue;
    Instantiate(starDetailBoardPrefab, contentNode)
        ->GetComponent<StarDetialBoardItem>()
        ->UpdateItem(weaponId, step->star, step->starLevel, currentWeaponoStar, currentWeaponStarLevel);
  }
}

void DlgStarUpSuccess::UpdateData(const Weapon& weaponDataNow, const Weapon& weaponDataPrev) {
  const int star = weaponDataNow.StarLevel;
  starItemNow->UpdateStarItem(star, star);
  starItemPrev->UpdateStarItem(weaponDataPrev.StarLevel, weaponDataPrev.StarLevel);

  const RecordView::SlotLevels slot{PropList::LevelsOf(EQUIP_TYPE::WEAPON).Level, 0};
  const auto &now = OrEmpty(weaponDataNow.MainProps), &prev = OrEmpty(weaponDataPrev.MainProps);
  std::vector<TextRow> rows;
  for (size_t i = 0; i < std::min(now.size(), prev.size()); ++i) {
    const PropText before(now[i]->PropType, PropList::ValueAt(*prev[i], slot), "F0", "F0");
    const PropText after(now[i]->PropType, PropList::ValueAt(*now[i], slot), "F0", "F0");
    rows.push_back({after.Label, before.Value, after.Value});
  }
  const StarNews news(GameDataHelper::GetWeaponStarData(weaponDataNow.Code, star, star));
  if (news.NewProp) rows.emplace_back(news.NewPropRow()).emplace_back();
  FillTextRows(propList, rows);
  FillTextRows(skillList, news.Skills);
}

void NewWeaponDlg::UpdateData(const Weapon& weapon) {
  Widgets::SetText(weaponName, *weapon.Name);
  Widgets::SetSprite(weaponIcon, GameUIHelper::GetPieceIcon(*weapon.Name));
}

DESCRIBE(StarItem) {
  using V = StarItem;
  type.Inherits<Component>().Fields<&V::starIcon, &V::starNameIcon, &V::starLevelIcon, &V::starText>();
  type.Methods<&V::UpdateStarItem>();
}

DESCRIBE(StarProgressItem) {
  type.Inherits<Component>().Fields<&StarProgressItem::imageBar>().Methods<&StarProgressItem::UpdateStatus>();
}

DESCRIBE(StarDetialBoardItem) {
  using V = StarDetialBoardItem;
  type.Inherits<Component>().Fields<&V::bg, &V::starIcon, &V::starText, &V::detailText, &V::spBgOn, &V::spBgOff>();
  type.Methods<&V::UpdateItem>();
}

DESCRIBE(DlgStarDetail) {
  using V = DlgStarDetail;
  type.Inherits<Component>().Fields<&V::contentNode, &V::starDetailBoardPrefab>().Methods<&V::UpdateStarDetails>();
}

DESCRIBE(DlgStarUpSuccess) {
  using V = DlgStarUpSuccess;
  type.Inherits<Component>().Fields<&V::starItemNow, &V::starItemPrev, &V::propList, &V::skillList>();
  type.Methods<&V::UpdateData>();
}

DESCRIBE(NewWeaponDlg) {
  using V = NewWeaponDlg;
  type.Inherits<Component>().Fields<&V::weaponName, &V::weaponIcon>().Methods<&V::UpdateData>();
}
