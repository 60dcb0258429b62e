#include "ui/widgets/weapons/WeaponDetailsInfo.h"

#include "battle/weapons/FireBase.h"
#include "battle/weapons/Weapon.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/game/screens/GameUIHelper.h"
#include "game/progress/equipment/WeaponQueries.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/WeaponMessages.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/weapons/SkillItem.h"

using namespace engine;
using Internet::Data::EQUIP_TYPE;
using WeaponRecord = Internet::Data::Weapon;

namespace {

constexpr int GuideStep = 7;

const WeaponRecord& BagWeapon(int64_t id) { return *RecordView::Current().Weapons().At(id); }

}  // namespace

void WeaponStarTextItem::UpdateData(int star, int level) { ItemLooks::ShowStar(nameIcon, levelIcon, star, level); }

void WeaponBaseInfo::Set(int64_t _id) {
  id = _id;
  const WeaponRecord& weapon = BagWeapon(id);
  SetWeapon(weapon);
  ShowQuality(wname, weapon.Quality, 0, false);
  if (textTypeName) textTypeName->SetText(GameDataHelper::GetWeaponTypeName(weapon.WeaponType));
}

void WeaponBaseInfo::SetWeapon(const WeaponRecord& weapon) {
  ShowPiece(*weapon.Name, weapon.Quality, GameDataHelper::CalcWeaponCE(weapon));
  Widgets::SetText(wname, *weapon.Name);
  Widgets::SetIcon(qualityIcon, GameUIHelper::GetStarIcon(weapon.StarLevel));
  GameUIHelper::SetStarText(qualityText, weapon.StarLevel, weapon.StarLevel);
}

void WeaponMainPropInfo::Set(int64_t id) { SetWeapon(BagWeapon(id)); }

void WeaponMainPropInfo::Set(int64_t idToCompare, int64_t idNow) {
  Fill(OrEmpty(BagWeapon(idToCompare).MainProps), EQUIP_TYPE::WEAPON, &OrEmpty(BagWeapon(idNow).MainProps));
}

void WeaponMainPropInfo::SetWeapon(const WeaponRecord& weapon) { Fill(OrEmpty(weapon.MainProps), EQUIP_TYPE::WEAPON); }

void WeaponDetailInfoBoard::OnStart() {
  const auto explain = [this](Ref<SkillItem>, const SkillIdLevel& skill) {
    ExtensionMethods::OpenObjClickedClose(skillInfoDlg->Owner());
    skillInfoDlg->UpdateSkillInfo(skill.id, skill.level);
  };
  for (const Ref<SkillItem>& cell : UISkillItemArray) cell->clickHandler.Add({this, explain});
}

void WeaponDetailInfoBoard::Set(int64_t id) {
  baseInfo->Set(id);
  mainPropInfo->Set(id);
  ShowFiguresAndSkills(BagWeapon(id));
}

void WeaponDetailInfoBoard::Set(int64_t idToCompare, int64_t idNow) {
  baseInfo->Set(idToCompare);
  mainPropInfo->Set(idToCompare, idNow);
  ShowFiguresAndSkills(BagWeapon(idToCompare));
}

void WeaponDetailInfoBoard::ShowFiguresAndSkills(const WeaponRecord& weapon) {
  const Ref<SceneObject> model = ItemLooks::Model(*weapon.Name);
  const Ref<Weapon> gun = model ? model->GetComponent<Weapon>() : nullptr;
  const auto show = [&](const Ref<Label>& label, auto figure) {
    Widgets::SetText(label, gun ? ToString(figure()) : "--");
  };
  show(textAtkSpeed, [&] { return gun->AttackRate(); });
  show(textAtkRange, [&] { return gun->Property.attackRange(); });
  show(textRangeAngle, [&] { return gun->Shooter->GetRangeAngle(); });
  show(textBulletCount, [&] { return gun->Shooter->GetBulletCount(); });

  std::vector<SkillIdLevel> skills = GameDataHelper::GetWeaponSkillList(weapon);
  skills.resize(UISkillItemArray.size(), {0, -1});
  for (size_t i = 0; i < skills.size(); ++i) UISkillItemArray[i]->UpdateSkillItem(skills[i].id, skills[i].level);
}

void WeaponDetailsInfo::OnEnable() { EventManager::QueueEvent(ShowMainSceneGuide(GuideStep, false, nullptr)); }

void WeaponDetailsInfo::Set(int64_t id) {
  using namespace GameDataHelper;
  WeaponDetailInfoBoard::Set(id);
  Widgets::SetActive(redDotUpgrade, CanWeaponSlotUpgrade() || CanWeaponStarUpgrade(id));
  Widgets::SetActive(redDotChange, HasMorePowerfulWeapon(id));
}

void WeaponDetailsInfo::SetSweapon(const WeaponRecord& weapon) {
  Widgets::SetActive(Btn_Switch, false);
  Widgets::SetActive(Btn_Upgrade, false);
  baseInfo->SetWeapon(weapon);
  mainPropInfo->SetWeapon(weapon);
  ShowFiguresAndSkills(weapon);
}

DESCRIBE(WeaponStarTextItem) {
  using V = WeaponStarTextItem;
  type.Inherits<Component>().Fields<&V::nameIcon, &V::levelIcon>().Methods<&V::UpdateData>();
}

DESCRIBE(WeaponBaseInfo) {
  using V = WeaponBaseInfo;
  type.Inherits<PieceHeader>()
      .Fields<&V::weaponTypeIcon, &V::qualityIcon, &V::qualityText, &V::wname, &V::textTypeName>()
      .Methods<&V::Set, &V::SetWeapon>();
}

DESCRIBE(WeaponMainPropInfo) {
  using V = WeaponMainPropInfo;
  type.Inherits<PropList>()
      .Methods<Overload<void(int64_t)>(&V::Set), Overload<void(int64_t, int64_t)>(&V::Set), &V::SetWeapon>();
}

DESCRIBE(WeaponDetailInfoBoard) {
  using V = WeaponDetailInfoBoard;
  type.Inherits<Component>()
      .Fields<&V::baseInfo, &V::mainPropInfo, &V::textAtkSpeed, &V::textAtkRange, &V::textRangeAngle,
              &V::textBulletCount, &V::UISkillItemArray, &V::skillInfoDlg>()
      .Methods<Overload<void(int64_t)>(&V::Set), Overload<void(int64_t, int64_t)>(&V::Set)>();
}

DESCRIBE(WeaponDetailsInfo) {
  using V = WeaponDetailsInfo;
  type.Inherits<WeaponDetailInfoBoard>()
      .Fields<&V::redDotUpgrade, &V::redDotChange, &V::Btn_Switch, &V::Btn_Upgrade, &V::Text_Descibe>()
      .Methods<&V::SetSweapon>();
}
