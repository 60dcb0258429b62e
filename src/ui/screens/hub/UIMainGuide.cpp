#include "ui/screens/hub/UIMainGuide.h"

#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/account/SaveFlags.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;
using enum GuideViewType;
using Widgets::SetActive;

namespace {

constexpr int ArmorChangedStep = 4, ArmorChangedPoint = 1004;
constexpr int WeaponUpgradedStep = 9, WeaponUpgradedPoint = 1105;

bool IsPointedAt(const Ref<Image>& target) {
  return target && ScreenPoints::IsInside(target->GetRectTransform(), Input::PointerPosition(),
                                          Canvas::Of(*target)->EventCamera());
}

}  // namespace

void UIMainGuideView::ShowText(bool show, const std::string& text) {
  SetActive(guideIcon, show);
  guideText->GetTransform().Parent()->Owner().SetActive(show);
  guideText->SetText(text);
}

void UIMainGuideView::ShowGuideWithTextOnly(const std::string& text, Callback<> action) {
  SetActive(guideFinger, false);
  SetActive(guideMask, false);
  SetActive(guideBlank, true);
  ShowText(true, text);
  ExtensionMethods::PanelButton(guideBlank->Owner());
  ClickAction(guideBlank, std::move(action));
}

void UIMainGuideView::ShowGuideWithFingerOnly(Ref<Image> target, Callback<> action) {
  SetActive(guideFinger, true);
  SetActive(guideBlank, false);
  ShowText(false);
  Layout::RebuildMarked();
  // The mask leaves the player no way to scroll.
  if (const Ref<ScrollView> list = target->GetComponentInParent<ScrollView>())
    list->ScrollToPart(target->GetRectTransform());
  HudHelper::ShowGuideMask(guideMask, target);
  Transform& finger = guideFinger->GetTransform();
  finger.SetPosition(target->GetTransform().Position());
  finger.SetLocalPosition(finger.LocalPosition() + fingerOffse);
  ClickAction(target, std::move(action));
}

void UIMainGuideView::ShowGuideWithFingerText(Ref<Image> target, const std::string& text, Callback<> action) {
  ShowGuideWithFingerOnly(target, std::move(action));
  ShowText(true, text);
}

void UIMainGuideView::ClickAction(Ref<Image> target, Callback<> action) {
  const Ref<Button> button = target->Owner().GetOrAddComponent<Button>();
  button->SetInteractable(true);
  isClicked = false;
  wired_.Release();
  wired_.OnClick(button, [this, action] {
    isClicked = true;
    Owner().SetActive(false);
    wired_.Release();
    action();
  });
}

UIMainGuideCtrl::UIMainGuideCtrl() {
  const GuideNodeData steps[] = {{1, FingerText, "点击【角色】前往更换获得的防具吧！", GameHelper::Main_01},
                                 {2, FingerOnly},
                                 {3, FingerOnly},
                                 {4, FingerOnly},
                                 {5, TextOnly, "点击【武器图标】前往升级武器等级吧！", GameHelper::Main_05},
                                 {6, FingerOnly},
                                 {7, FingerOnly},
                                 {8, TextOnly, "点击【升级】提升武器槽位等级，更换武器将继承武器槽位等级"},
                                 {9, FingerOnly},
                                 {10, TextOnly, "接下来去关卡中试试效果吧！", GameHelper::Main_10}};
  for (const GuideNodeData& step : steps) MapGuideIdxToData.Add(step.idx, step);
}

int UIMainGuideCtrl::CurrentIdx() { return currentIdx_ != 0 ? currentIdx_ : currentIdx_ = GetNetSave(); }

void UIMainGuideCtrl::AddNodeTarget(int idx, Ref<Image> target) {
  if (GuideNodeData* step = MapGuideIdxToData.Find(idx)) step->target = target;
}

void UIMainGuideCtrl::ShowGuideByIdx(int idx, bool autoNext) {
  if (!PlayerModel::IsNet()) return;
  GuideNodeData* step = MapGuideIdxToData.Find(idx);
  if (!step) {
    pointingStep_ = 0;
    if (view) HudHelper::Hide(view->Owner());
    return NetSave(idx);
  }
  if (idx != CurrentIdx()) return;
  Log::Info("新手引导局外-idx {0} type {1}", idx, step->type);
  autoNext_ = autoNext;
  if (step->type == TextOnly) {
    ShowGuideByType(TextOnly, nullptr, *step->text);
  } else if (const Ref<Image> target = GetNodeTarget(idx)) {
    pointingStep_ = idx;
    ShowGuideByType(step->type, step->target = target, step->text.value_or(""));
  }
  NetSave(idx);
}

void UIMainGuideCtrl::ShowGuideByType(GuideViewType type, Ref<Image> target, const std::string& text) {
  if (!view) return;
  HudHelper::Show(view->Owner());
  const Callback<> next = On<&UIMainGuideCtrl::Next>(this);
  if (type == TextOnly) return view->ShowGuideWithTextOnly(text, next);
  type == FingerOnly ? view->ShowGuideWithFingerOnly(target, next) : view->ShowGuideWithFingerText(target, text, next);
}

void UIMainGuideCtrl::Next() {
  const int ended = CurrentIdx();
  if (ended == WeaponUpgradedStep) EventManager::QueueEvent(BehaviorPointEvent(WeaponUpgradedPoint));
  if (ended == ArmorChangedStep) EventManager::QueueEvent(BehaviorPointEvent(ArmorChangedPoint));
  const bool wasText = MapGuideIdxToData.At(ended).type == TextOnly;
  ++currentIdx_;
  if (wasText || autoNext_ || std::ranges::count(AutoNextIdx, currentIdx_) > 0) ShowGuideByIdx(currentIdx_, false);
  autoNext_ = false;
  // A text may say what to tap. Who ends it by doing so has done the next step too.
  const GuideNodeData* next = MapGuideIdxToData.Find(currentIdx_);
  if (!wasText || !next || next->type == TextOnly || !IsPointedAt(next->target)) return;
  const Ref<Button> button = next->target->GetComponent<Button>();
  if (button->IsUsable()) button->OnClick();
}

int UIMainGuideCtrl::GetNetSave() const {
  int resumeAt = 1;
  for (const auto& [idx, step] : MapGuideIdxToData) {
    if (step.saveKey && GameHelper::NetSavaPassed(*step.saveKey)) resumeAt = idx;
  }
  return resumeAt;
}

void UIMainGuideCtrl::NetSave(int idx) const {
  const GuideNodeData* before = MapGuideIdxToData.Find(idx - 1);
  if (before && before->saveKey && !GameHelper::NetSavaPassed(*before->saveKey))
    EventManager::QueueEvent(NetworkEvent::SaveData(*before->saveKey, GameHelper::Pass));
}

Ref<Image> UIMainGuideCtrl::GetNodeTarget(int idx) const {
  if (const auto node = std::ranges::find(guideTaregts, idx, &GuideNode::idx); node != guideTaregts.end())
    return node->nodeTarget;
  if (const GuideNodeData* step = MapGuideIdxToData.Find(idx); step && step->target) return step->target;
  Log::Error("局外新手引导不存在对应节点遮罩目标-idx -{0} 请检查 ", idx);
  return nullptr;
}

bool UIMainGuideCtrl::IsInReach(Ref<Image> target) const {
  if (!target) return false;
  const auto corners = target->GetRectTransform().WorldCorners();
  const Vector2 middle = ScreenPoints::FromWorld((corners[0] + corners[2]) / 2, Canvas::Of(*target)->EventCamera());
  const std::vector<PointerHit> hits = PointerRaycaster::HitsAt(middle);
  const auto isOfGuide = [this](const PointerHit& hit) {
    return view && hit.Target->GetTransform().IsChildOf(view->GetTransform());
  };
  const auto beneath = std::find_if(hits.rbegin(), hits.rend(), isOfGuide).base();
  return beneath != hits.end() && beneath->Target->GetTransform().IsChildOf(target->GetTransform());
}

void UIMainGuideCtrl::OnLateFrame() {
  if (!view || pointingStep_ == 0 || pointingStep_ != currentIdx_) return;
  const bool inReach = IsInReach(MapGuideIdxToData.At(pointingStep_).target);
  if (inReach == view->Owner().ActiveSelf()) return;
  inReach ? ShowGuideByIdx(pointingStep_, autoNext_) : view->Owner().SetActive(false);
}

DESCRIBE(UIMainGuideView) {
  using V = UIMainGuideView;
  type.Inherits<HudView>()
      .Fields<&V::guideMask, &V::guideFinger, &V::guideIcon, &V::guideBlank, &V::guideText, &V::fingerOffse>()
      .State<&V::isClicked>()
      .Methods<&V::ShowGuideWithTextOnly, &V::ShowGuideWithFingerOnly, &V::ShowGuideWithFingerText, &V::ClickAction>();
}

DESCRIBE(UIMainGuideCtrl::GuideNode) { type.Fields<&GuideNode::idx, &GuideNode::nodeTarget>(); }

DESCRIBE(UIMainGuideCtrl) {
  using C = UIMainGuideCtrl;
  type.Inherits<Component>()
      .Fields<&C::guideTaregts, &C::view>()
      .State<&C::AutoNextIdx>()
      .Property<&C::CurrentIdx, &C::SetCurrentIdx>()
      .Methods<&C::AddNodeTarget, &C::ShowGuideByIdx, &C::ShowGuideByType, &C::Next, &C::GetNetSave, &C::CheckNetSave,
               &C::NetSave, &C::GetNodeTarget, &C::IsInReach>();
}
