#include "tools/panels/UIGMBoxUnit.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/text/Label.h"
#include "framework/game/screens/ScreenHelpers.h"

using namespace engine;

void UIGMBoxUnit::UpdateText(float v) { Text_Info->SetText(ToString(v)); }

GMRows::GMRows(Ref<SceneObject> root, Template numberBox, Template toggleBox)
    : root_(root->GetTransform()), numberBox_(numberBox), toggleBox_(toggleBox) {
  GameHelper::ClearParentChilds(root_);
}

Ref<UIGMBoxUnit> GMRows::Add(Template box) { return Instantiate(box, root_)->GetComponent<UIGMBoxUnit>(); }

Ref<UIGMBoxUnit> GMRows::Form(Template box, std::function<void(UIGMBoxUnit&)> confirm) {
  const Ref<UIGMBoxUnit> row = Add(box);
  if (row) row->Btn_Confirm->OnClick.Add([row, confirm] { confirm(*row); });
  return row;
}

Ref<UIGMBoxUnit> GMRows::Entry(const std::string& label, std::function<std::string(Typed)> confirm) {
  const Ref<UIGMBoxUnit> row =
      Form(numberBox_, [confirm](UIGMBoxUnit& box) { box.Text_Info->SetText(confirm(box.Input_Value->GetText())); });
  if (row) row->Text_Info->SetText(label);
  return row;
}

Ref<UIGMBoxUnit> GMRows::Number(std::string pattern, std::function<float()> read, std::function<void(Typed)> change) {
  return Entry(Format(pattern, read()), [=](Typed typed) {
    change(typed);
    return Format(pattern, read());
  });
}

void GMRows::Switch(const std::string& label, bool isOn, std::function<void(bool)> change) {
  const Ref<UIGMBoxUnit> row = Add(toggleBox_);
  if (!row) return;
  row->Text_Info->SetText(label);
  row->Toggle_IsOn->SetIsOn(isOn);
  row->Toggle_IsOn->OnValueChanged.Add(std::move(change));
}

DESCRIBE(UIGMBoxUnit) {
  using T = UIGMBoxUnit;
  type.Inherits<Component>()
      .Fields<&T::Text_Info, &T::Text_Title, &T::Input_Value, &T::Btn_Confirm, &T::Text_Confirm, &T::Toggle_IsOn,
              &T::Input_Enemyid, &T::Input_Pos_X, &T::Input_Pos_Z, &T::Input_Pos_HP, &T::Input_Pos_ATK,
              &T::Input_ChipStar, &T::Input_ChipQuality>()
      .Methods<&T::UpdateText>();
}
