#include "ui/framework/tween/UIDotweenEditor.h"

#include "engine/assets/WrittenAsFirstField.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/framework/tween/UIDotweenEffects.h"

using namespace engine;
using ExtensionMethods::ExitCollectorTag, ExtensionMethods::ExitManagerTag;

namespace {

template <class Player>
void PlayOnInput(Player& player) {
  const Ref<Button> button = player.template GetComponent<Button>();
  const Ref<Toggle> toggle = player.template GetComponent<Toggle>();
  if (button && !toggle) button->OnClick.Add(On<&Player::Play>(&player));
  if (toggle && !button) toggle->OnValueChanged.Add(On<&Player::PlayToggle>(&player));
}

void WarnOfEndlessExit(const Component& editor, std::string_view reason) {
  Log::Warning("\"{0}\" will never close: its exit {1}", editor.Owner().Path(), reason);
}

}  // namespace

void ClosingElement::BeginClosing() { lock_.emplace().Add(Owner()); }

void ClosingElement::Close() {
  const Ref<ClosingElement> self = this;
  const Callback<> handler = ExitHandler;
  lock_.reset();
  Owner().SetActive(false);
  if (self) ExitReset();
  handler();
}

void ClosingElement::OnSetActive() {
  if (lock_) Close();
}

Ref<UIDotweenEditor> UIDotweenEditor::Of(const SceneObject& element, UIDotweenType role) {
  for (const Ref<UIDotweenEditor>& editor : element.GetComponents<UIDotweenEditor>()) {
    if (editor->dotType == role) return editor;
  }
  return nullptr;
}

UIDotweenEditor::List<UIDotweenEffectBase> UIDotweenEditor::Effects() {
  List<UIDotweenEffectBase> all;
  const auto join = [&](const auto&... lists) { (all.insert(all.end(), lists.begin(), lists.end()), ...); };
  join(DotLocalMoveEffect, DotLocalRotateEffect, DotLocalMoveXEffect, DotLocalMoveYEffect, DotLocalMoveZEffect,
       DotFadeEffect, DotScaleEffect, DotLocalMoveFromEffect, DotLocalMoveXFromEffect, DotLocalMoveYFromEffect,
       DotLocalMoveZFromEffect);
  for (const auto& effect : all) {
    if (!effect->mTarget && !effect->mTarget.WasDestroyed()) effect->mTarget = Owner();
  }
  return all;
}

void UIDotweenEditor::OnEnable() {
  if (!Owner().HasTag(ExitCollectorTag)) return;
  EnterPlay();
  OnClick();
}

void UIDotweenEditor::Play() {
  if (!Enabled() || !UIDotweenConfig::AreLoaded()) return;
  for (const auto& effect : Effects()) {
    effect->IsExit = false;
    effect->Play();
  }
}

void UIDotweenEditor::PlayToggle(bool IsOn) {
  if (IsOn) Play();
}

void UIDotweenEditor::EnterPlay() {
  if (dotType == UIDotweenType::Enter) Play();
}

void UIDotweenEditor::Exit(Callback<> pExitCall) {
  if (!Enabled()) return WarnOfEndlessExit(*this, "editor is disabled");
  ExitHandler = std::move(pExitCall);
  CurTweenCount = 0;
  if (Owner().HasTag(ExitCollectorTag)) BeginClosing();
  for (const auto& effect : Effects()) {
    effect->IsExit = true;
    effect->OnExitCallEditor = On<&UIDotweenEditor::OnItemExitCall>(this);
    effect->Play();
    ++CurTweenCount;
    if (!effect->mCurTween) WarnOfEndlessExit(*this, "fade needs either a canvas group or a graphic");
    if (effect->Timing.LoopTimes < 0) WarnOfEndlessExit(*this, "loops without end");
  }
  if (CurTweenCount == 0) WarnOfEndlessExit(*this, "editor is empty");
}

void UIDotweenEditor::OnItemExitCall() {
  if (--CurTweenCount > 0) return;
  const Callback<> tellManager = Action_ManagerExit;
  if (Owner().HasTag(ExitCollectorTag)) Close();
  tellManager();
}

void UIDotweenEditor::ExitReset() {
  ClosingElement::ExitReset();
  for (const auto& effect : Effects()) {
    effect->mCurTween.Kill();
    effect->InitState();
  }
}

void UIDotweenEditor::OnClick() {
  if (dotType == UIDotweenType::Click) PlayOnInput(*this);
}

void UIDotweenEditor::SetTargetObj() {
  for (const auto& effect : Effects()) effect->mTarget = Owner();
}

void UIDotweenEditor::ExitPreview() { ExtensionMethods::ExitObj(Owner()); }

Ref<UIDotweenEditor> UIDotweenGroup::Editor(UIDotweenType role) const {
  return mTargetObj ? UIDotweenEditor::Of(*mTargetObj, role) : nullptr;
}

void UIDotweenManager::OnEnable() {
  const std::string_view tag = IsCollector ? ExitCollectorTag : ExitManagerTag;
  for (const UIDotweenGroup& group : DotGroupList) {
    Owner().SetTag(tag);
    if (group.mTargetObj) group.mTargetObj->SetTag(tag);
    if (const Ref<UIDotweenEditor> editor = group.mDotEffect(); editor && !IsCollector) editor->Play();
  }
  if (!IsCollector) OnClick();
}

void UIDotweenManager::Play() {
  for (const UIDotweenGroup& group : DotGroupList) {
    if (const Ref<UIDotweenEditor> editor = group.mDotEffectClick()) editor->Play();
  }
}

void UIDotweenManager::PlayToggle(bool IsOn) {
  if (IsOn) Play();
}

void UIDotweenManager::Exit(Callback<> pExitCall) {
  ExitHandler = pExitCall;
  CurTweenCount = 0;
  BeginClosing();
  for (const UIDotweenGroup& group : DotGroupList) {
    const Ref<UIDotweenEditor> editor = group.mDotEffectExit();
    if (!editor) continue;
    ++CurTweenCount;
    editor->Action_ManagerExit = On<&UIDotweenManager::OnExitItem>(this);
    editor->Exit(pExitCall);
  }
  if (CurTweenCount == 0) Close();
}

void UIDotweenManager::OnExitItem() {
  if (--CurTweenCount <= 0) Close();
}

void UIDotweenManager::ExitReset() {
  ClosingElement::ExitReset();
  for (const UIDotweenGroup& group : DotGroupList) {
    if (const Ref<UIDotweenEditor> editor = group.mDotEffectExit()) editor->ExitReset();
  }
}

void UIDotweenManager::OnClick() { PlayOnInput(*this); }

void UIDotweenManager::ExitPreview() { ExtensionMethods::ExitObj(Owner()); }

DESCRIBE(ClosingElement) {
  type.Inherits<Component>().State<&ClosingElement::ExitHandler>().Methods<&ClosingElement::ExitReset>();
}

DESCRIBE(UIDotweenEditor) {
  using E = UIDotweenEditor;
  type.Inherits<ClosingElement>()
      .Fields<&E::EditorName, &E::dotType, &E::DotLocalMoveEffect, &E::DotLocalRotateEffect, &E::DotLocalMoveXEffect,
              &E::DotLocalMoveYEffect, &E::DotLocalMoveZEffect, &E::DotFadeEffect, &E::DotScaleEffect,
              &E::DotLocalMoveXFromEffect, &E::DotLocalMoveYFromEffect, &E::DotLocalMoveZFromEffect,
              &E::DotLocalMoveFromEffect>()
      .State<&E::CurTweenCount, &E::Action_ManagerExit>()
      .Methods<&E::Play, &E::PlayToggle, &E::EnterPlay, &E::OnItemExitCall, &E::OnClick,
               &E::SetTargetObj, &E::ExitPreview, &E::Exit>()
      .Defaults({nullptr});
}

DESCRIBE(UIDotweenGroup) {
  using G = UIDotweenGroup;
  type.Attribute(WrittenAsFirstField{})
      .Fields<&G::mTargetObj>()
      .Properties<&G::listeditor, &G::mDotEffect, &G::mDotEffectExit, &G::mDotEffectClick>();
}

DESCRIBE(UIDotweenManager) {
  using M = UIDotweenManager;
  // Before the editors, which go by the tags that it sets.
  type.Inherits<ClosingElement>()
      .ExecutionOrder(-1)
      .Fields<&M::ManagerName, &M::DotGroupList, &M::IsCollector>()
      .State<&M::CurTweenCount>()
      .Methods<&M::Play, &M::PlayToggle, &M::OnExitItem, &M::OnClick, &M::ExitPreview, &M::Exit>()
      .Defaults({nullptr});
}
