#include "ui/widgets/items/UIWeaponRewardView.h"

#include "data/helpers/TableLookups.h"
#include "engine/assets/Palette.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/screens/GameUIHelper.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/equipment/WeaponMessages.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;
using namespace Internet::Data;

void SupplyResultName::UpdateData(const std::string& strContent, int quality) {
  textContent->SetText(strContent);
  textContent->SetOutlineColor(GetOutlineColor(quality));
  textContent->SetColor(Palette::Of(GetOutlineColor(quality) == Color::White ? "Night" : "Text"));
  Widgets::SetIcon(nameBg, "supply_result_name_bg_" + GameUIHelper::GetQualityIconString(QUALITY{quality}));
}

Color SupplyResultName::GetOutlineColor(int quality) const {
  switch (QUALITY{quality}) {
    case QUALITY::BLUE:
      return colorOutlineBlue;
    case QUALITY::PURPLE:
      return colorOutlinePurple;
    case QUALITY::ORANGE:
      return colorOutlineOrange;
    case QUALITY::RED:
      return colorOutlineRed;
    default:
      return Color::White;
  }
}

void UIWeaponRewardView::Show(Shared<Weapon> weapon) {
  curWeapon = std::move(weapon);
  InitWeapon();
}

void UIWeaponRewardView::InitWeapon() {
  constexpr float NameDelay = 1.5f;
  const Shared<Weapon> weapon = RecordView::Current().Weapons().ValueOr(curWeapon->Id, curWeapon);
  wired_.Release();
  EventManager::QueueEvent(ShowWeaponRewardPageEvent(true));
  Widgets::SetActive(weaponNode, true);
  Widgets::SetActive(resultNode, false);
  Widgets::SetSprite(imageWeapon, GameUIHelper::GetPieceIcon(*weapon->Name, "_A"));
  wired_.Keep(GameHelper::Wait(NameDelay, {this, [this, weapon] { ShowName(*weapon); }}));
}

void UIWeaponRewardView::ShowName(const Weapon& weapon) {
  Widgets::SetActive(resultNode, true);
  resultName->UpdateData(*weapon.Name, static_cast<int>(weapon.Quality));
  wired_.OnClick(resultBack, On<&UIWeaponRewardView::Leave>(this));
}

// The caller hears of it only when the page is gone, since it may open the page again.
void UIWeaponRewardView::Leave() {
  wired_.Release();
  Widgets::SetActive(weaponNode, false);
  Widgets::SetActive(resultNode, false);
  EventManager::QueueEvent(ShowWeaponRewardPageEvent(false));
  ExtensionMethods::ExitObj(Owner(), Action_OnBackClick);
}

DESCRIBE(SupplyResultName) {
  using V = SupplyResultName;
  type.Inherits<Component>()
      .Fields<&V::textContent, &V::nameBg, &V::colorOutlineBlue, &V::colorOutlinePurple, &V::colorOutlineOrange,
              &V::colorOutlineRed>()
      .Methods<&V::UpdateData, &V::GetOutlineColor>();
}

DESCRIBE(UIWeaponRewardView) {
  using V = UIWeaponRewardView;
  type.Inherits<HudView>()
      .Fields<&V::weaponNode, &V::imageWeapon, &V::resultNode, &V::resultBack, &V::resultName>()
      .State<&V::curWeapon, &V::Action_OnBackClick>()
      .Methods<&V::InitWeapon>();
}
