#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Label;
class TextInput;
class Toggle;
}  // namespace engine

// A row of the GM panel's pages. Each template fills only the fields that it uses.
class UIGMBoxUnit : public engine::Component {
 public:
  engine::Ref<engine::Label> Text_Info, Text_Title;
  engine::Ref<engine::TextInput> Input_Value;
  engine::Ref<engine::Button> Btn_Confirm;
  engine::Ref<engine::Label> Text_Confirm;
  engine::Ref<engine::Toggle> Toggle_IsOn;
  engine::Ref<engine::TextInput> Input_Enemyid, Input_Pos_X, Input_Pos_Z, Input_Pos_HP, Input_Pos_ATK;
  engine::Ref<engine::TextInput> Input_ChipStar, Input_ChipQuality;

  void UpdateText(float v);

  DESCRIBED(UIGMBoxUnit)
};

// Builds a page's rows anew, in the order of the calls. An action that throws, as parsing does for a text that is no
// number, is logged and leaves its label as it was. A copy without a UIGMBoxUnit is left bare.
class GMRows {
 public:
  using Template = engine::Ref<engine::SceneObject>;
  using Typed = const std::string&;

  // Destroys the rows that are there.
  GMRows(engine::Ref<engine::SceneObject> root, Template numberBox, Template toggleBox);

  // `confirm` gives the next label.
  engine::Ref<UIGMBoxUnit> Entry(const std::string& label, std::function<std::string(Typed)> confirm);
  // The label is the pattern filled with what `read` gives, now and after each change.
  engine::Ref<UIGMBoxUnit> Number(std::string pattern, std::function<float()> read, std::function<void(Typed)> change);
  void Switch(const std::string& label, bool isOn, std::function<void(bool)> change);
  // A row with inputs and labels of its own.
  engine::Ref<UIGMBoxUnit> Form(Template box, std::function<void(UIGMBoxUnit&)> confirm);

 private:
  engine::Ref<UIGMBoxUnit> Add(Template box);

  engine::Ref<engine::Transform> root_;
  Template numberBox_, toggleBox_;
};
