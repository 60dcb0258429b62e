#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/math/Color.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/ui/pointer/PointerEvent.h"
#include "ui/framework/screen/Widgets.h"

namespace engine {
class Button;
}

// A line of a drop-down's menu: a text or a picture.
class DropDownMenuItem : public engine::Component,
                         public engine::IPointerEnterHandler,
                         public engine::IPointerClickHandler {
 public:
  int menuIndex = 0;
  engine::Ref<engine::Image> bgHighlighted;
  engine::Ref<engine::Label> textMenuItem;
  engine::Color textColor = engine::Color::White, textColorHighlighted = engine::Color::White;
  engine::Ref<engine::Image> imageMenuItem, imageCheck;

  engine::Signal<engine::Ref<DropDownMenuItem>, int> menuItemPointerEnterHandler, menuItemPointerClickHandler;

  // The label is for the drop-down's field. A text item without one takes its text.
  void Init(int index, const std::string& text, const std::string& label);
  void Init(int index, engine::Ref<engine::Sprite> sp, const std::string& label);
  const std::string& GetLabel() const { return label_; }
  void SetHighlighted(bool isHighlighted);
  void SetCheck(bool isCheck) { Widgets::SetActive(imageCheck, isCheck); }
  bool IsChecked() const;

  void OnPointerEnter(const engine::PointerEvent&) override { menuItemPointerEnterHandler(this, menuIndex); }
  void OnPointerClick(const engine::PointerEvent&) override { menuItemPointerClickHandler(this, menuIndex); }

 private:
  std::string label_;

  DESCRIBED(DropDownMenuItem)
};

// A field that opens a menu. While that is open, a blocker over the screen closes it at a click; so the menu needs a
// canvas that sorts above it.
class DropDown : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> root;  // of the blocker; without one, the canvas
  engine::Ref<engine::SceneObject> blockerPrefab, textMenuItemPrefab, imageMenuItemPrefab;
  engine::Ref<engine::SceneObject> menu;
  engine::Ref<engine::Button> btnForClick;
  engine::Ref<engine::Label> textLabel;
  engine::Ref<engine::Image> imageArrow;
  engine::Ref<engine::Sprite> spArrowDown, spArrowUp;
  // Only for the player's pick.
  engine::BindableEvent<int> onValueChanged;

  // An item with a negative index cannot be looked up. Throws DuplicateKey.
  engine::Ref<DropDownMenuItem> AddMenuItemText(int menuIndex, const std::string& text, const std::string& label = {});
  engine::Ref<DropDownMenuItem> AddMenuItemImage(int menuIndex, engine::Ref<engine::Sprite> sp,
                                                 const std::string& label = {});

  virtual void Select(int index);
  // -1 while nothing is selected.
  int GetSelectedIndex() const { return selected_; }
  engine::Ref<DropDownMenuItem> GetMenuItem(int index) const { return items_.ValueOr(index); }
  engine::Ref<DropDownMenuItem> GetSelectedMenuItem() const { return GetMenuItem(selected_); }
  engine::Ref<DropDownMenuItem> GetHighlightedMenuItem() const { return GetMenuItem(highlighted_); }

  void OpenMenu();
  void CloseMenu();
  virtual void HandleItemPointerEnter(engine::Ref<DropDownMenuItem> sender, int index);
  virtual void HandleItemPointerClick(engine::Ref<DropDownMenuItem> sender, int index);

 protected:
  void OnStart() override;
  void OnDisable() override;
  void OnDestroy() override;

  int selected_ = -1, highlighted_ = -1;

 private:
  engine::Ref<DropDownMenuItem> MakeItem(engine::Ref<engine::SceneObject> prefab);
  engine::Ref<DropDownMenuItem> Register(engine::Ref<DropDownMenuItem> item);
  void ShowSelectedLabel();

  engine::Dictionary<int, engine::Ref<DropDownMenuItem>> items_;
  engine::Ref<engine::SceneObject> blocker_;

  DESCRIBED(DropDown)
};

// A filter: the selected item is checked, and a second click on it clears the selection. The event then still carries
// the clicked index, so listeners ask GetSelectedIndex. Items with a negative index are headers.
class DropDownEx : public DropDown {
 public:
  void SetNoSelectLabel(const std::string& strLabel);

  void Select(int index) override;
  void HandleItemPointerEnter(engine::Ref<DropDownMenuItem> sender, int index) override;
  void HandleItemPointerClick(engine::Ref<DropDownMenuItem> sender, int index) override;

 private:
  std::string noSelectLabel_;

  DESCRIBED(DropDownEx)
};
