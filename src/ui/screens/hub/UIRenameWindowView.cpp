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
  ShowWarnTips("");
  GameHelper::InitRandNameList();
  GetRandomName();
}

void UIRenameWindowView::GetRandomName() {
  Input_NamaField->SetText(proposal_ = Proposal());
  Input_NamaField->SetFocused(true);
  Input_NamaField->Select(0, LongestName);
}

// A click would put the caret into the proposal, but what is typed shall replace it.
void UIRenameWindowView::OnLateFrame() {
  const bool isPressed =
      std::ranges::any_of(Input::Pointers(), [](const Pointer& pointer) { return pointer.IsDown || pointer.WentUp; });
  if (isPressed && Input_NamaField->IsFocused() && Input_NamaField->GetText() == proposal_)
    Input_NamaField->Select(0, LongestName);
}

// By whole characters: some take two units.
void UIRenameWindowView::OnInputNameChange(std::string name) {
  name = Text::Substring(name, 0, LongestName);
  while (Text::Utf16Length(name) > LongestName) name = Text::Substring(name, 0, Text::Length(name) - 1);
  Input_NamaField->SetText(std::move(name));
  AllowConfirm();
}

void UIRenameWindowView::AllowConfirm() {
  Btn_Confirm->SetInteractable(isJudged_ && !Text::IsBlank(Input_NamaField->GetText()));
}

void UIRenameWindowView::OnConfirmName() {
  isJudged_ = false;
  AllowConfirm();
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
  AllowConfirm();
}

DESCRIBE(UIRenameWindowView) {
  using V = UIRenameWindowView;
  type.Inherits<HudView>()
      .Fields<&V::Input_NamaField, &V::Text_Tip, &V::Btn_RandomName, &V::Btn_Confirm>()
      .State<&V::IsGuideMode>()
      .Methods<&V::GetRandomName, &V::OnInputNameChange, &V::OnConfirmName, &V::ShowWarnTips>();
}
