/*
 * Drives the early equipment screen, which fades between a panel with the worn equipment and a
 * panel for choosing items or laying the puzzle. The puzzle button or a slot opens the second
 * panel through OpenPuzzlePanel, and the mask or an ActorRefreshEvent leads back through
 * ReturnToEquipPanel. Both use FadeOver and refresh the views when its last fade is done.
 * CurViewType holds the current mode and is handed to the property view with these refreshes.
 */
#include "tools/prototypes/equip/EquipCanvas.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "tools/prototypes/equip/PuzzleBoards.h"
#include "ui/framework/overlay/SceneLoader.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/widgets/items/IconView.h"

using namespace engine;

namespace Prototype {

// Hidden lines can be skipped, because a copy destroys itself when it is disabled.
void ItemBoxView::ClearPropLine() { DestroyCopies<Prototype::PropLineView>(*this, Inactive::Skip); }

void ItemBoxView::ClearEquipIcon() { DestroyCopies<IconView>(*this, Inactive::Skip); }

void PlayerPropView::UpdateUIRect() { StartRoutine(HudHelper::UpdateUIRect(GetComponent<RectTransform>())); }

void PlayerPropView::Clear() {
  Transform& icon = OtherPropIcon->GetTransform();
  // The listeners are removed before the toggle is switched off, so that they are not told of the
  // change.
  OtherPropIcon->OnValueChanged.Clear();
  icon.SetLocalScale(icon.LocalScale().WithY(1));
  OtherPropIcon->SetIsOn(false);
  icon.Owner().SetActive(false);
  DestroyCopies<Prototype::PropLineView>(*this, Inactive::Include);
}

void EquipCanvasView::Refresh(const Args& args) {
  CanvasView::Refresh(args);
  PlayerPropView->Refresh(args);
  SetPuzzleCut();
  SetEquipViews();
  // The first argument may also be an EquipViewType, as from InitState and ReturnToEquipPanel;
  // then the item box stays as it is.
  if (!args.empty() && args[0].Is<ItemType>()) InitItemView(args[0].As<ItemType>(), {});
}

void EquipCanvasView::SetPuzzleCut() {
  const Ref<Sprite> picture = PlayerModel::LocalRecord()->Bag.FragCutIcon;
  if (picture) Cut->SetSprite(picture);
  // Without a picture the image is made invisible by its alpha, and its object stays active.
  Cut->SetColor(Color::White.WithAlpha(picture ? 1 : 0));
}

void EquipCanvasView::SetEquipViews() {
  const auto worn = PlayerModel::LocalRecord()->GetEquipedActorParts(false);
  for (const Ref<EquipUnitView>& cell : EquipUnitViews) {
    const auto part = std::ranges::find(worn, cell->type, [](const Shared<ActorPart>& one) { return one->PartType; });
    if (part != worn.end()) cell->Refresh({*part});
  }
}

void EquipCanvasView::InitItemView(ItemType boxType, const Args& parameters) {
  ItemBoxView->Init(boxType);
  ItemBoxView->Refresh(parameters);
}

void EquipCanvasCtrl::InitState() {
  Widgets::SetActive(EquipPanel, true);
  Widgets::SetActive(PuzzlePanel, false);
  // The assignment sets the mode and hands it to the view in the same call.
  View().Refresh({CurViewType = EquipViewType::EquipShow});
}

void EquipCanvasCtrl::AddListeners() {
  wired_.OnClick(View().Back, [] { SceneLoader::Load(HomeScene); });
  wired_.OnClick(View().Puzzle, On<&EquipCanvasCtrl::OnClickPuzzle>(this));
  wired_.OnClick(View().Mask, On<&EquipCanvasCtrl::OnClickMask>(this));
  for (const Ref<EquipUnitView>& cell : View().EquipUnitViews) {
    // The cell is captured by copy, since the listener outlives this loop.
    wired_.OnToggle(cell->GetComponent<Toggle>(), [this, cell](bool) { OnToggleEquip(cell->type); });
  }
  wired_.Listen<ActorRefreshEvent>([this](const auto&) { ReturnToEquipPanel(); });
  wired_.Listen<PuzzleGridClickedEvent>([this](const auto&) { UpdateView(View().PlayerPropView, {CurViewType}); });
}

// Fades out the first panel, swaps the two, runs between, and then fades in the second; after
// comes last. The callbacks hold copies of the parameters, because they run when this call may
// long have returned.
void EquipCanvasCtrl::FadeOver(ObjectRef from, ObjectRef to, Callback<> between, Callback<> after) {
  HudHelper::FadeOut(from, {this, [=, this] {
                              from->SetActive(false);
                              to->SetActive(true);
                              between();
                              HudHelper::FadeIn(to, {this, after});
                            }});
}

void EquipCanvasCtrl::OpenPuzzlePanel(bool withBoard, Callback<> after) {
  FadeOver(
      EquipPanel, PuzzlePanel, [this, withBoard] { Widgets::SetActive(PuzzleBox, withBoard); },
      [this, after] {
        // Waits for the fade, so that the property view is refreshed while its panel is shown, and
        // comes before after, which fills the item box.
        UpdateView(View().PlayerPropView, {CurViewType = EquipViewType::ItemShift});
        after();
      });
}

void EquipCanvasCtrl::OnClickPuzzle() {
  OpenPuzzlePanel(true, [this] {
    View().InitItemView(ItemType::Puzzle, {});
    // The panel may have been hidden again during the fade, and then the board is not set up. If
    // the panel has no board component yet, it gets one here.
    if (PuzzlePanel->ActiveInHierarchy()) PuzzlePanel->GetOrAddComponent<PuzzleBoxCtrl>()->Init();
  });
}

void EquipCanvasCtrl::OnToggleEquip(PartType slot) {
  // The slot goes to the item box as its first parameter, while the puzzle is opened without one.
  OpenPuzzlePanel(false, [this, slot] { View().InitItemView(ItemType::Equip, {slot}); });
}

void EquipCanvasCtrl::OnClickMask() {
  // While an icon is selected, a click on the mask merely deselects it, and the panel stays.
  if (IconView::CurSelectIcon) return IconView::CurSelectIcon->SetDeSelect();
  if (View().ItemBoxView->BoxType == ItemType::Puzzle) {
    const Ref<PuzzleBoxCtrl> board = PuzzlePanel->GetComponent<PuzzleBoxCtrl>();
    // Without a board the click ends here, and the panel stays open.
    if (!board) return;
    View().ItemBoxView->ClearFrags();
    board->Back();
  }
  ReturnToEquipPanel();
}

void EquipCanvasCtrl::ReturnToEquipPanel() {
  FadeOver(PuzzlePanel, EquipPanel, nullptr, [this] { View().Refresh({CurViewType = EquipViewType::EquipShow}); });
}

DESCRIBE(EquipUnitView) {
  using V = EquipUnitView;
  type.Inherits<HudView>().Fields<&V::type, &V::PropLineView, &V::IconView>();
}

DESCRIBE(ItemBoxView) {
  using V = ItemBoxView;
  type.Inherits<HudView>()
      .Fields<&V::BoxType, &V::PropLineView, &V::EquipIconView, &V::SelectItem, &V::Title, &V::ItemView>()
      .Field<&V::Describe_>("Describe")
      .Methods<&V::ClearPropLine, &V::ClearEquipIcon, &V::ClearFrags>();
}

DESCRIBE(PlayerPropView) {
  using V = PlayerPropView;
  type.Inherits<HudView>().Fields<&V::PropLineView, &V::OtherPropIcon, &V::SubPropGroup>();
  type.Methods<&V::UpdateUIRect, &V::Clear>();
}

DESCRIBE(EquipCanvasView) {
  using V = EquipCanvasView;
  type.Inherits<CanvasView>();
  type.Fields<&V::ItemBoxView, &V::PlayerPropView, &V::EquipUnitViews, &V::Puzzle, &V::Mask, &V::Cut>();
}

DESCRIBE(EquipCanvasCtrl) {
  using T = EquipCanvasCtrl;
  type.Inherits<HudBase>().Fields<&T::EquipPanel, &T::PuzzlePanel, &T::PuzzleBox>();
}

}  // namespace Prototype
