#include "ui/framework/controls/ToggleSelectBt.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/game/time/TimedCallbacks.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/screen/Widgets.h"

using namespace engine;

namespace {

// By then the tabs' entry tweens are over.
constexpr float ScaleResetTime = 0.4f;

// A tab that shows its state in another way has no such picture, and keeps its own.
void ShowPicture(Ref<Toggle> tab, Ref<Sprite> LookSprites::*look) {
  if (tab && tab->Sprites().*look) HudHelper::SetSprite(tab, tab->Sprites().*look);
}

}  // namespace

void ToggleSelectBt::OnWake() {
  for (int i = 0; i < std::ssize(toggleSelects); ++i) {
    if (!Widgets::IsSet(toggleSelects[i].toggle)) continue;
    toggleSelects[i].toggle->OnValueChanged.Add({this, [this, i](bool) { OnToggleValueChanged(toggleSelects.at(i)); }});
  }
}

void ToggleSelectBt::OnEnable() {
  if (toggleSelects.empty()) return;
  if (!Current) MakeCurrent(toggleSelects.front());
  GameHelper::Wait(ScaleResetTime, On<&ToggleSelectBt::ResetScales>(this));
}

void ToggleSelectBt::OnDestroy() {
  for (const ToggleSelect& tab : toggleSelects) {
    if (tab.toggle) tab.toggle->OnValueChanged.Clear();
  }
}

std::vector<Ref<Toggle>> ToggleSelectBt::Other() const {
  std::vector<Ref<Toggle>> others;
  for (const ToggleSelect& tab : toggleSelects) {
    if (tab.toggle != Current) others.push_back(tab.toggle);
  }
  return others;
}

void ToggleSelectBt::Select(int index, bool bForce) {
  const ToggleSelect& tab = toggleSelects.at(index);
  if (bForce || tab.toggle != Current) MakeCurrent(tab);
}

void ToggleSelectBt::OnToggleValueChanged(const ToggleSelect& ts) {
  if (ts.toggle != Current) MakeCurrent(ts);
}

void ToggleSelectBt::MakeCurrent(const ToggleSelect& tab) {
  ShowPicture(Current, &LookSprites::Highlighted);
  Current = tab.toggle;
  ShowPicture(Current, &LookSprites::Selected);
  tab.onToggleSelected();
}

void ToggleSelectBt::ResetScales() {
  for (const ToggleSelect& tab : toggleSelects) {
    if (tab.toggle) tab.toggle->GetTransform().SetLocalScale(Vector3::One);
  }
}

DESCRIBE(ToggleSelect) { type.Fields<&ToggleSelect::toggle, &ToggleSelect::onToggleSelected>(); }

DESCRIBE(ToggleSelectBt) {
  using T = ToggleSelectBt;
  type.Inherits<Component>()
      .Fields<&T::toggleSelects>()
      .State<&T::Current>()
      .Properties<&T::Other>()
      .Methods<&T::Select>()
      .Defaults({false});
}
