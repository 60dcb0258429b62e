#include "ui/screens/gacha/UIProbabilityWindow.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/items/SupplyTables.h"
#include "data/helpers/TableLookups.h"
#include "data/player/PlayerData.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/extensions/Hierarchy.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/items/ItemLooks.h"

using namespace engine;
using Vantrel::Data::LocalData;
using Vantrel::Data::Model::LotteryPreviewData;

namespace {

constexpr int Whole = 1, Fragments = 2;  // a row's Type

// Counted from 1; empty outside.
std::string Word(int number, std::initializer_list<const char*> words) {
  return number >= 1 && number <= std::ssize(words) ? words.begin()[number - 1] : "";
}

std::string KindText(const LotteryPreviewData& row) {
  if (row.Type == Whole) return Word(row.PondType, {"武器概率:", "防具概率:", "芯片概率:"});
  return row.Type == Fragments ? Word(row.PondType, {"武器碎片概率:", "防具碎片概率:", "芯片碎片概率:"}) : "";
}

}  // namespace

void SupplyIconItem::SetItem(int id, const LotteryPreviewData& data) {
  const UIEquipQualityData look = ItemLooks::OfQuality(Internet::Data::QUALITY{data.Quality});
  const SupplyType pool{data.PondType};
  const auto armor = pool == SupplyType::Armor ? LocalData().ArmorConfig->GetInfo(id) : nullptr;
  Widgets::SetSprite(back, look.icon);
  Widgets::SetSprite(imgCountBg, look.levelBg);
  Widgets::SetActive(iconFragment, data.Type == Fragments);
  Widgets::SetActive(rankBg, static_cast<bool>(armor));

  if (armor) {
    Widgets::SetSprite(icon, GameUIHelper::GetPieceIcon(armor->Name));
    SetName(armor->Name);
    Widgets::SetSprite(rankBg, look.gradeBg);
    Widgets::SetSprite(rankImg, ItemLooks::GradeIcon(armor->Rank));
    Widgets::SetActive(locked, armor->LevelReq > PlayerData::LocalLevel());
    Widgets::SetText(reqLv, Format("Lv.{0}", armor->LevelReq));
  } else if (const auto item = LocalData().ItemConfig->GetInfo(id); item && data.Type == Fragments) {
    SetIcon(item->Icon);
    SetName(item->ItemName);
  } else if (data.Type != Whole) {
    return;
  } else if (const auto chip = LocalData().ChipDatas->GetInfo(id); chip && pool == SupplyType::Chip) {
    SetIcon(chip->Icon);
    SetName(chip->Name);
  } else if (const auto weapon = LocalData().WeaponConfig->GetInfo(id); weapon && pool == SupplyType::Weapon) {
    Widgets::SetSprite(icon, GameUIHelper::GetPieceIcon(weapon->Name));
    SetName(weapon->Name);
  }
}

int SupplyIconItem::GetGrade(int level) { return level >= 10 && level <= 69 ? level / 10 : 7; }

void ProbabilityViewItem::Init(const LotteryPreviewData& data) {
  const std::string color = Word(data.Quality, {"白色", "绿色", "蓝色", "紫色", "橙色", "红色"});
  Widgets::SetText(tip, Format("{0}{1}{2}%", color, KindText(data), data.Prob));
  Widgets::FillRows<SupplyIconItem>(conten, Text::Split(data.EquipID, "|"),
                                    [&](SupplyIconItem& cell, const auto& id) { cell.SetItem(Parse<int>(id), data); });
}

void UIProbabilityWindow::OnWake() {
  HudView::OnWake();
  wired_.OnClick(btnBack, [this] { ExtensionMethods::ExitObj(Owner(), On<&UIProbabilityWindow::RemoveRows>(this)); });
}

void UIProbabilityWindow::Show(SupplyType pool) {
  type = pool;
  Widgets::SetActive(weaponEx, pool == SupplyType::Weapon);
  Widgets::SetText(tip, Word(static_cast<int>(pool), {"武器抽奖概率", "防具抽奖概率", "芯片抽奖概率"}));
  auto rows = LocalData().LotteryPreviewConfig->GetLotteryPreviewDatas(static_cast<int>(pool));
  std::ranges::stable_sort(rows, {}, [](const auto& row) { return std::pair(-row->Quality, row->Type); });
  RemoveRows();
  for (const auto& row : rows) {
    const Ref<SceneObject> copy = Instantiate(item, mainContent);
    copy->SetActive(true);
    copy->GetComponent<ProbabilityViewItem>()->Init(*row);
  }
}

void UIProbabilityWindow::RemoveRows() {
  ExtensionMethods::DestroyChildren(mainContent, item->GetTransform().SiblingIndex() + 1);
}

DESCRIBE(SupplyIconItem) {
  using T = SupplyIconItem;
  type.Inherits<Component>()
      .Fields<&T::back, &T::icon, &T::itemname, &T::iconFragment, &T::imgCountBg, &T::rankBg, &T::rankImg, &T::locked,
              &T::reqLv>()
      .Methods<&T::SetItem, &T::SetIcon, &T::SetName, &T::GetGrade>();
}

DESCRIBE(ProbabilityViewItem) {
  using T = ProbabilityViewItem;
  type.Inherits<Component>().Fields<&T::tip, &T::conten>().Methods<&T::Init>();
}

DESCRIBE(UIProbabilityWindow) {
  using V = UIProbabilityWindow;
  type.Inherits<HudView>().Fields<&V::weaponEx, &V::mainContent, &V::item, &V::btnBack, &V::tip>().State<&V::type>();
}
