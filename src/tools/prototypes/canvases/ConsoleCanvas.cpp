/*
 * Shows the console over a battle: its controller hides the root at the start, and
 * ShowConsoleUIEvent brings it up and refreshes the property box and the buff panel. The buff list
 * has a path of its own and is refreshed with the type of the chip that was clicked.
 * BattleItemPanel reads the battle's parts and chips whenever it is enabled and rebuilds its icons
 * from them.
 */
#include "tools/prototypes/canvases/ConsoleCanvas.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;

namespace Prototype {

void BuffPanel::ClearLables() {
  // The member is emptied before the labels go, and a label that is already gone is passed over.
  for (const Ref<BuffLable>& label : std::exchange(Lables, {})) {
    if (label) label->Owner().Destroy();
  }
}

void BuffUnitView::SetContent(const std::string& lable, int lv, int res) {
  Widgets::SetText(Lable, lable);
  Widgets::SetText(Vaule, Format("Lv{0}", lv));
  Widgets::SetText(ResText, res);
}

void BuffListView::ResetSurplusUpCount() {
  SurplusUpCount = MaxUpCount;
  SetCountText();
}

void BuffListView::Clear() {
  for (const auto& cell : GetComponentsInChildren<Prototype::BuffUnitView>(Inactive::Include)) {
    // The listeners go first, so the button calls nobody from here on, whenever the cell itself
    // goes.
    cell->Button->OnClick.Clear();
    cell->Destroy();
  }
}

void BattleItemPanel::Refresh() {
  Clear();
  CreateIcons();
}

void BattleItemPanel::CreateIcons() {
  // Without a battle manager there is nothing to show, and the panel stays empty after Refresh has
  // cleared it.
  if (!BattleUtils::BattleMgr) return;
  for (const Shared<ActorPart>& part : BattleUtils::BattleMgr->ActorParts) AddIcon(DefaultIcon, part->Icon);
  for (const Shared<Chip>& chip : BattleUtils::BattleMgr->Chips) {
    // A chip's icon is an object of its own, from which just the picture is taken; without one the
    // pattern's picture stays.
    AddIcon(DefaultChipIcon, chip->Icon ? chip->Icon->GetComponent<Image>()->GetSprite() : nullptr);
  }
}

void BattleItemPanel::AddIcon(const ImageRef& pattern, Ref<Sprite> picture) {
  const ImageRef icon = Instantiate(pattern, ContantTransform);
  if (picture) icon->SetSprite(picture);
  // The pattern may be hidden in the layout, and its copy would then be hidden as well.
  icon->Owner().SetActive(true);
  // Clear finds the copies through this list.
  Icons.push_back(icon->Owner());
}

void ConsoleCanvasView::Refresh(const Args& args) {
  HudView::Refresh(args);
  PlayerPropBoxView->Refresh({});
  BuffPanelView->Refresh();
}

void ConsoleCanvasCtrl::InitState() {
  Widgets::SetActive(Root, false);
  Widgets::SetActive(View().WindowView, false);
}

void ConsoleCanvasCtrl::AddListeners() {
  wired_.OnClick(View().Back, [this] { Widgets::SetActive(Root, false); });
  wired_.Listen<ShowConsoleUIEvent>([this](const auto&) {
    Widgets::SetActive(Root, true);
    View().Refresh({});
  });
  // The assignment remembers the type and passes it on in one step.
  wired_.Listen<PosChipClickedEvent>(
      [this](const auto& e) { UpdateView(View().BuffListView, {CurrentType = e.Type}); });
}

DESCRIBE(PlayerPropBoxView) {
  type.Inherits<HudView>().Fields<&PlayerPropBoxView::PropLineView>().Methods<&PlayerPropBoxView::Clear>();
}

DESCRIBE(BuffLable) { type.Inherits<Component>().Fields<&BuffLable::Text>().Methods<&BuffLable::SetText>(); }

DESCRIBE(BuffPanel) {
  using V = BuffPanel;
  type.Inherits<Component>().Fields<&V::BuffLabelPrefab, &V::ContantTransfrom>().State<&V::Lables>();
}

DESCRIBE(BuffUnitView) {
  using V = BuffUnitView;
  type.Inherits<HudUnit>().Fields<&V::Lable, &V::Vaule, &V::ResText, &V::Button>().Methods<&V::SetContent>();
}

DESCRIBE(BuffListView) {
  using V = BuffListView;
  type.Inherits<HudView>().Fields<&V::BuffUnitView, &V::CountText>().State<&V::SurplusUpCount>();
  type.Methods<&V::ResetSurplusUpCount, &V::SetCountText, &V::Clear>();
}

DESCRIBE(BattleItemPanel) {
  using V = BattleItemPanel;
  type.Inherits<Component>()
      .Fields<&V::DefaultIcon, &V::DefaultChipIcon, &V::ContantTransform>()
      .Methods<&V::Refresh>();
}

DESCRIBE(ConsoleCanvasView) {
  using V = ConsoleCanvasView;
  type.Inherits<HudView>()
      .Fields<&V::PlayerPropBoxView, &V::BuffPanelView, &V::BuffListView, &V::WindowView, &V::Back>();
}

DESCRIBE(ConsoleCanvasCtrl) { type.Inherits<HudBase>(); }

}  // namespace Prototype
