/*
 * Runs a menu of selectable items that opens from a button, and a variant whose selection can be
 * cleared. Items are cloned from prefabs, report pointer events through their signals, and are
 * found again by index through items_. The drop-down keeps two indices: selected_ outlasts the
 * menu, while highlighted_ follows the pointer and starts from selected_ at each opening. Select
 * changes the selection silently, whereas a click on an item closes the menu first and then may
 * raise onValueChanged.
 */
#include "ui/framework/controls/DropDown.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"

using namespace engine;

void DropDownMenuItem::Init(int index, const std::string& text, const std::string& label) {
  menuIndex = index;
  label_ = label.empty() ? text : label;
  Widgets::SetText(textMenuItem, text);
  if (imageMenuItem) imageMenuItem->Owner().SetActive(false);
  SetHighlighted(false);
}

// A picture has no text to fall back on, so an empty label stays empty and the field will show
// nothing for this item.
void DropDownMenuItem::Init(int index, Ref<Sprite> sp, const std::string& label) {
  menuIndex = index;
  label_ = label;
  Widgets::SetSprite(imageMenuItem, sp);
  if (textMenuItem) textMenuItem->Owner().SetActive(false);
  SetHighlighted(false);
}

void DropDownMenuItem::SetHighlighted(bool isHighlighted) {
  Widgets::SetActive(bgHighlighted, isHighlighted);
  // The text of a picture item was switched off by Init, so its colour is left alone.
  if (textMenuItem && textMenuItem->Owner().ActiveSelf())
    textMenuItem->SetColor(isHighlighted ? textColorHighlighted : textColor);
}

bool DropDownMenuItem::IsChecked() const { return imageCheck && imageCheck->Owner().ActiveSelf(); }

void DropDown::OnStart() {
  if (!Widgets::IsSet(btnForClick) || !Widgets::IsSet(menu)) return;
  // Without a button or a menu nothing is wired, and the menu opens through OpenMenu alone.
  btnForClick->OnClick.Add({this, [this] { menu->ActiveSelf() ? CloseMenu() : OpenMenu(); }});
}

// The blocker stands elsewhere, and would stay behind.
void DropDown::OnDisable() {
  if (blocker_) CloseMenu();
}

void DropDown::OnDestroy() {
  // Clears all listeners of the button, including those that others have added.
  if (btnForClick) btnForClick->OnClick.Clear();
}

Ref<DropDownMenuItem> DropDown::AddMenuItemText(int menuIndex, const std::string& text, const std::string& label) {
  const Ref<DropDownMenuItem> item = MakeItem(textMenuItemPrefab);
  item->Init(menuIndex, text, label);
  return Register(item);
}

Ref<DropDownMenuItem> DropDown::AddMenuItemImage(int menuIndex, Ref<Sprite> sp, const std::string& label) {
  const Ref<DropDownMenuItem> item = MakeItem(imageMenuItemPrefab);
  item->Init(menuIndex, sp, label);
  return Register(item);
}

// The clone is activated explicitly because the prefab may be an inactive model. It must carry a
// DropDownMenuItem, as the callers use the result unchecked.
Ref<DropDownMenuItem> DropDown::MakeItem(Ref<SceneObject> prefab) {
  const Ref<SceneObject> item = Instantiate(prefab, menu->GetTransform());
  item->SetActive(true);
  return item->GetComponent<DropDownMenuItem>();
}

Ref<DropDownMenuItem> DropDown::Register(Ref<DropDownMenuItem> item) {
  item->menuItemPointerEnterHandler.Add(On<&DropDown::HandleItemPointerEnter>(this));
  item->menuItemPointerClickHandler.Add(On<&DropDown::HandleItemPointerClick>(this));
  // Items with a negative index still report enter and click, but the lookups give null for them.
  if (item->menuIndex >= 0) items_.Add(item->menuIndex, item);
  return item;
}

void DropDown::Select(int index) {
  selected_ = highlighted_ = index;
  ShowSelectedLabel();
}

void DropDown::ShowSelectedLabel() {
  // An index without an item leaves the former text standing.
  if (const auto item = GetSelectedMenuItem()) Widgets::SetText(textLabel, item->GetLabel());
}

void DropDown::OpenMenu() {
  Widgets::SetActive(menu, true);
  Widgets::SetSprite(imageArrow, spArrowUp);
  highlighted_ = selected_;
  if (const auto item = GetHighlightedMenuItem()) item->SetHighlighted(true);
  // A blocker that is still there is kept, so opening twice does not stack two. Without a prefab
  // the menu opens with no blocker, and a click elsewhere does not close it.
  if (blocker_ || !Widgets::IsSet(blockerPrefab)) return;
  blocker_ = Instantiate(blockerPrefab, root ? root->GetTransform() : Canvas::Of(*this)->GetTransform());
  blocker_->SetName("Blocker");
  blocker_->SetActive(true);
  blocker_->GetComponent<Button>()->OnClick.Add(On<&DropDown::CloseMenu>(this));
}

void DropDown::CloseMenu() {
  Widgets::SetActive(menu, false);
  Widgets::SetSprite(imageArrow, spArrowDown);
  // The highlight goes before the index is reset, since the lookup needs the old index.
  if (const auto item = GetHighlightedMenuItem()) item->SetHighlighted(false);
  highlighted_ = -1;
  // blocker_ is emptied before the object is destroyed, so a further CloseMenu finds nothing to
  // destroy and the next opening makes a new one.
  if (const Ref<SceneObject> blocker = std::exchange(blocker_, nullptr)) blocker->Destroy();
}

void DropDown::HandleItemPointerEnter(Ref<DropDownMenuItem> sender, int index) {
  if (index == highlighted_) return;
  if (const auto item = GetHighlightedMenuItem()) item->SetHighlighted(false);
  sender->SetHighlighted(true);
  highlighted_ = index;
}

// With 2 selected, a click on 2 just closes the menu, while a click on 3 closes it, shows the
// label of 3 and raises onValueChanged(3). An index that has no item raises nothing.
void DropDown::HandleItemPointerClick(Ref<DropDownMenuItem>, int index) {
  CloseMenu();
  if (std::exchange(selected_, index) == index || !GetSelectedMenuItem()) return;
  ShowSelectedLabel();
  onValueChanged(index);
}

// Writes to the field at once, whatever is selected, so it belongs before the first Select.
void DropDownEx::SetNoSelectLabel(const std::string& strLabel) {
  noSelectLabel_ = strLabel;
  Widgets::SetText(textLabel, strLabel);
}

// The former item must lose its check before selected_ changes, because it is looked up through
// selected_. An index without an item, such as -1, clears the selection and shows the label for
// none.
void DropDownEx::Select(int index) {
  if (const auto former = GetSelectedMenuItem()) former->SetCheck(false);
  selected_ = highlighted_ = index;
  const Ref<DropDownMenuItem> item = GetSelectedMenuItem();
  if (item) item->SetCheck(true);
  Widgets::SetText(textLabel, item ? item->GetLabel() : noSelectLabel_);
}

// Over a header the highlight stays on the item that had it.
void DropDownEx::HandleItemPointerEnter(Ref<DropDownMenuItem> sender, int index) {
  if (index >= 0) DropDown::HandleItemPointerEnter(sender, index);
}

// With 2 selected, a click on 2 selects -1 and still raises onValueChanged(2). CloseMenu comes
// first because Select overwrites highlighted_, through which the highlighted item is found.
void DropDownEx::HandleItemPointerClick(Ref<DropDownMenuItem>, int index) {
  if (index < 0) return;
  CloseMenu();
  Select(index == selected_ ? -1 : index);
  onValueChanged(index);
}

DESCRIBE(DropDownMenuItem) {
  using I = DropDownMenuItem;
  type.Inherits<Component>()
      .Fields<&I::menuIndex, &I::bgHighlighted, &I::textMenuItem, &I::textColor, &I::textColorHighlighted,
              &I::imageMenuItem, &I::imageCheck>()
      .Methods<&I::GetLabel, &I::SetHighlighted, &I::SetCheck, &I::IsChecked>();
}

DESCRIBE(DropDown) {
  using D = DropDown;
  type.Inherits<Component>()
      .Fields<&D::root, &D::blockerPrefab, &D::textMenuItemPrefab, &D::imageMenuItemPrefab, &D::menu, &D::btnForClick,
              &D::textLabel, &D::imageArrow, &D::spArrowDown, &D::spArrowUp, &D::onValueChanged>()
      .Methods<&D::AddMenuItemText, &D::AddMenuItemImage, &D::Select, &D::GetSelectedIndex, &D::GetMenuItem,
               &D::GetSelectedMenuItem, &D::GetHighlightedMenuItem, &D::OpenMenu, &D::CloseMenu>();
}

DESCRIBE(DropDownEx) {
  type.Inherits<DropDown>()
      .Field<&DropDownEx::noSelectLabel_, &DropDownEx::SetNoSelectLabel>("_noSelectLabel")
      .Methods<&DropDownEx::SetNoSelectLabel>();
}
