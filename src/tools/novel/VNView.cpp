#include "tools/novel/VNView.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr float FadeTime = 0.3f;

// A fade that is under way gives way to the next.
Ref<CanvasGroup> FreeGroupOf(SceneObject& target) {
  const Ref<CanvasGroup> group = target.GetOrAddComponent<CanvasGroup>();
  Tweens::Kill(group);
  return group;
}

}  // namespace

Dictionary<std::string, Ref<SceneObject>> VNView::Positions() const {
  return {{"SpineL", panelL}, {"SpineC", panelC}, {"SpineR", panelR}};
}

void VNView::OnWake() {
  Widgets::SetActive(background, false);
  for (const Object* part : {&textBox, &logBox, &skipWin, &autoMark, &selection}) Widgets::SetActive(*part, false);
  for (const auto& [name, position] : Positions()) position->SetActive(false);
  bDialogAllShow = bAutoDialog = false;
  wired_.OnClick(autoBt, On<&VNView::OnClickAutoBt>(this));
  wired_.OnClick(skipBt, On<&VNView::OnClickSkipBt>(this));
  wired_.OnClick(logBt, On<&VNView::OnClickLogBt>(this));
  AddLogText("", "");
}

void VNView::SetBackgroundColor(Color color) {
  Tweens::Kill(background);
  background->SetColor(color);
}

void VNView::FadeBackground(Color color) {
  Tweens::Kill(background);
  Tweens::Tint(Ref<Graphic>(background), color, FadeTime);
}

void VNView::SetBackground(Ref<Sprite> sprite) {
  background->SetSprite(sprite);
  SetNullBackground();
}

Ref<SceneObject> VNView::SetPanel(Object position, Object portrait) {
  Object& shown = panelToInss[position];
  if (shown) shown->Destroy();
  return shown = Instantiate(portrait, position->GetTransform());
}

void VNView::Show(Object target) {
  target->SetActive(true);
  if (target == Object(background->Owner())) return FadeBackground(Color::White);
  const Ref<CanvasGroup> group = FreeGroupOf(*target);
  group->SetAlpha(0);
  Tweens::Fade(group, 1, FadeTime);
}

void VNView::Hide(Object target) {
  if (target == Object(background->Owner())) return FadeBackground(Color::Clear);
  Tweens::Fade(FreeGroupOf(*target), 0, FadeTime).OnComplete([target] { target->SetActive(false); });
}

void VNView::BeginVN() {
  Widgets::SetActive(background, true);
  Show(textBox);
}

void VNView::SetPosDialog(Object position) {
  for (const auto& [panel, portrait] : panelToInss) {
    portrait->GetTransform().GetChild(0).GetComponent<Image>()->SetEnabled(position && panel != position);
  }
}

Routine VNView::dialogEachChar(std::string dialog, float interval) {
  bDialogAllShow = false;
  std::string typed;
  SetDialogText(typed);
  const std::u32string letters = Text::Decode(dialog);
  for (const char32_t letter : letters) {
    Text::Append(typed, letter);
    SetDialogText(typed);
    co_await Seconds(interval);
  }
  bDialogAllShow = true;
}

void VNView::AddLogText(const std::string& name, const std::string& text) {
  logText->SetText(logText->GetText() + (name.empty() ? "" : name + "：\n") + text + "\n\n\n");
}

void VNView::ScrollLogTextToEnd() {
  const auto scroll = [this] { logBox->GetComponentInChildren<ScrollView>(Inactive::Include)->SetVerticalPosition(0); };
  GameHelper::Wait(0.05f, {this, scroll});
}

void VNView::OnClickSkipBt() {
  Widgets::SetActive(skipWin, true);
  Widgets::SetActive(logBox, false);
}

void VNView::OnClickLogBt() {
  Widgets::SetActive(logBox, true);
  ScrollLogTextToEnd();
}

Ref<SceneObject> VNView_V::SetPanel(Object position, Object portrait) {
  const Object shown = VNView::SetPanel(position, portrait);
  shown->GetTransform().SetLocalScale(shown->GetTransform().LocalScale() * 2);
  return shown;
}

DESCRIBE(VNView) {
  using V = VNView;
  type.Inherits<Component>()
      .Fields<&V::background, &V::panelL, &V::panelC, &V::panelR, &V::textBox, &V::logBox, &V::skipWin, &V::selection,
              &V::autoMark, &V::s_itemPrefab, &V::nameText, &V::dialogText, &V::logText, &V::autoBt, &V::skipBt,
              &V::logBt>();
}

DESCRIBE(VNView_V) { type.Inherits<VNView>(); }
