#include "ui/screens/hub/UIRenameWindowView.h"

#include "data/helpers/RandomNames.h"
#include "engine/base/system/Random.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/ScreenEvents.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;
namespace {

constexpr int RenamedPoint = 201;

std::string Proposal() {
  const std::vector<std::string>&prefixes = GameHelper::Array_preName, &suffixes = GameHelper::Array_afterName;
  if (!prefixes.empty() && !suffixes.empty()) return GameHelper::GetRandomName();
  const std::vector<std::string>& parts = prefixes.empty() ? suffixes : prefixes;
  return parts.empty() ? "" : parts[Random::Range(0, static_cast<int>(parts.size()))];
}

}  // namespace

void UIRenameWindowView::Show(bool isGuideMode) {
  IsGuideMode = isGuideMode;
  Owner().SetActive(true);
  wired_.OnEvent(Input_NamaField, &TextInput::OnValueChanged, On<&UIRenameWindowView::OnInputNameChange>(this));
  wired_.OnClick(Btn_RandomName, On<&UIRenameWindowView::GetRandomName>(this));
  wired_.OnClick(Btn_Confirm, On<&UIRenameWindowView::OnConfirmName>(this));
  wired_.OnEvent(Input_NamaField, &TextInput::OnSubmit, On<&UIRenameWindowView::PressConfirm>(this));
  wired_.OnClick(btnClose, On<&UIRenameWindowView::Close>(this));
  Widgets::SetActive(btnClose, !isGuideMode);
  ShowWarnTips("");
  GameHelper::InitRandNameList();
  GetRandomName();
}

void UIRenameWindowView::GetRandomName() {
  Input_NamaField->SetText(Proposal());
  proposal_ = Input_NamaField->GetText();
  EditName();
}

void UIRenameWindowView::EditName() {
  Input_NamaField->SetFocused(true);
  if (Input_NamaField->GetText() == proposal_) Input_NamaField->Select(0, LongestName);
}

// Escape or a click would take the keys from the field, or put the caret into the proposal.
void UIRenameWindowView::OnLateFrame() {
  const bool isPressed =
      std::ranges::any_of(Input::Pointers(), [](const Pointer& pointer) { return pointer.IsDown || pointer.WentUp; });
  const Ref<SceneObject> focused = Focus::Current();
  const bool isElsewhere = focused && !focused->GetTransform().IsChildOf(GetTransform());
  if (Input_NamaField->IsUsable() && !isElsewhere && (isPressed || !Input_NamaField->IsFocused())) EditName();
}

void UIRenameWindowView::Close() { ExtensionMethods::ExitObj(Owner()); }

// By whole characters: some take two units.
void UIRenameWindowView::OnInputNameChange(std::string name) {
  name = Text::Substring(name, 0, LongestName);
  while (Text::Utf16Length(name) > LongestName) name = Text::Substring(name, 0, Text::Length(name) - 1);
  Input_NamaField->SetText(std::move(name));
  AllowInput();
}

void UIRenameWindowView::AllowInput() {
  for (const auto& control : std::array<Ref<Selectable>, 3>{Input_NamaField, Btn_RandomName, btnClose}) {
    if (control) control->SetInteractable(isJudged_);
  }
  Btn_Confirm->SetInteractable(isJudged_ && !Text::IsBlank(Input_NamaField->GetText()));
}

void UIRenameWindowView::PressConfirm(const std::string&) {
  if (Btn_Confirm->IsUsable()) Btn_Confirm->OnClick();
}

void UIRenameWindowView::OnConfirmName() {
  isJudged_ = false;
  AllowInput();
  EventManager::QueueEvent(NetworkEvent::ChangeNickName(Input_NamaField->GetText(),
                                                        On<&UIRenameWindowView::OnRenamed>(this),
                                                        On<&UIRenameWindowView::ShowWarnTips>(this)));
}

void UIRenameWindowView::OnRenamed() const {
  EventManager::QueueEvent(BehaviorPointEvent(RenamedPoint));
  EventManager::QueueEvent(RenameOverEvent(IsGuideMode));
}

void UIRenameWindowView::ShowWarnTips(const std::string& text) {
  Widgets::SetText(Text_Tip, text);
  isJudged_ = true;
  AllowInput();
}

DESCRIBE(UIRenameWindowView) {
  using V = UIRenameWindowView;
  type.Inherits<HudView>()
      .Fields<&V::Input_NamaField, &V::Text_Tip, &V::Btn_RandomName, &V::Btn_Confirm, &V::btnClose>()
      .State<&V::IsGuideMode>()
      .Methods<&V::GetRandomName, &V::OnInputNameChange, &V::OnConfirmName, &V::ShowWarnTips>();
}
