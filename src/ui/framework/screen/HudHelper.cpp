#include "ui/framework/screen/HudHelper.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Application.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/text/Label.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/screen/UISystem.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

namespace HudHelper {
namespace {

constexpr int WarningOrder = 99999;
constexpr float TipHeight = 100, TipRise = 100;

const UIStaticData& Templates() { return StaticDataUtils::Instance()->GameBaseData->UIStaticData; }

Vector2 ScreenSize() {
  const ApplicationSettings& settings = Application::Settings();
  return Vector2(settings.ScreenWidth, settings.ScreenHeight);
}

void LayAcrossParent(RectTransform& band) {
  Transform& place = band.GetTransform();
  place.SetLocalPosition(Vector3::Zero);
  place.SetLocalRotation(Quaternion::Identity);
  place.SetLocalScale(Vector3::One);
  band.SetAnchors({{0, 0.5f}, {1, 0.5f}});
  band.SetAnchoredPosition({0, TipRise});
  band.SetSizeDelta({0, TipHeight});
}

Callback<> Recycler(Ref<SceneObject> object) {
  return {object.Get(), [object] { ObjectPool::Instance().RecycleObj(object); }};
}

}  // namespace

Tween FadeIn(Ref<SceneObject> target, Callback<> action) {
  const Ref<CanvasGroup> group = target->GetOrAddComponent<CanvasGroup>();
  group->SetAlpha(0);
  return Tweens::Fade(group, 1, FadeTime).SetUnscaled().OnComplete(std::move(action));
}

Tween FadeIn(Ref<Canvas>, Ref<SceneObject> target, Callback<> action) { return FadeIn(target, std::move(action)); }

Tween FadeOut(Ref<SceneObject> target, Callback<> action, float time, Ease ease) {
  const Ref<CanvasGroup> group = target->GetOrAddComponent<CanvasGroup>();
  return Tweens::Fade(group, 0, time).SetEase(ease).SetUnscaled().OnComplete(std::move(action));
}

Tween FadeOut(Ref<Canvas>, Ref<SceneObject> target, Callback<> action) { return FadeOut(target, std::move(action)); }

bool PutOnInterfaceCamera(Ref<Canvas> canvas) {
  // A new scene's screens wake before its loader has stacked the camera.
  if (GameHelper::m_UISystem) GameHelper::m_UISystem->RefreshUICam();
  const Ref<Camera> main = Camera::Main();
  if (!main || main->Stack.empty() || !main->Stack.front()) return false;
  canvas->SetCamera(main->Stack.front());
  canvas->SetMode(CanvasMode::Camera);
  return true;
}

void SetTextBaseOverflowMode(Ref<Canvas> canvas) {
  for (const Ref<Label>& label : canvas->GetComponentsInChildren<Label>()) label->SetOverflow(TextOverflow::Truncate);
}

void Show(Ref<SceneObject> obj) { obj->SetActive(true); }

void Hide(Ref<SceneObject> obj) {
  if (obj->ActiveSelf()) ExtensionMethods::ExitObj(obj);
}

void PopWarnWindow(const std::string& content) {
  const Ref<SceneObject> toast = ObjectPool::Instance().GetObj(Templates().uIStaticHudViewData.warnViewPrefab);
  if (const Ref<Canvas> canvas = toast->GetComponent<Canvas>(); PutOnInterfaceCamera(canvas)) {
    canvas->SortingLayer = SortingLayer::Named("Pop");
    canvas->SortingOrder = WarningOrder;
  }
  const Ref<UIPopWarnView> view = toast->GetComponent<UIPopWarnView>();
  view->OnClosed = Recycler(toast);
  view->Show(content);
}

void UIShowTip(const std::string& content, Ref<Transform> parent, float lifeTime) {
  const Ref<SceneObject> tip = ObjectPool::Instance().GetObj(Templates().battleData.normalTextPrefab, parent);
  LayAcrossParent(*tip->GetComponent<RectTransform>());
  tip->GetComponent<UINormalText>()->Set(content);
  const Ref<Canvas> canvas = tip->GetOrAddComponent<Canvas>();
  canvas->SetOverridesSorting(true);
  canvas->SortingLayer = SortingLayer::Named("Pop");
  GameHelper::WaitSingle(lifeTime, Recycler(tip));
}

void SetRtPivotSafe(Ref<RectTransform> rect, Vector2 pivot) { rect->SetPivotInPlace(pivot); }

void SetRtAnchorSafe(Ref<RectTransform> rect, Vector2 anchorMin, Vector2 anchorMax) {
  for (const float share : {anchorMin.x, anchorMin.y, anchorMax.x, anchorMax.y}) {
    if (!(share >= 0 && share <= 1)) return;
  }
  const Vector2 size = rect->Size();
  const Vector3 position = rect->GetTransform().LocalPosition();
  rect->SetAnchors({anchorMin, anchorMax});
  rect->SetSize(size);
  rect->GetTransform().SetLocalPosition(position);
}

Routine UpdateUIRect(Ref<RectTransform> rect) {
  co_await NextFrame();
  if (rect) Layout::RebuildNow(*rect);
}

float GetFixed(float value, Ref<Canvas> canvas) {
  const CanvasScaler& scaler = *canvas->GetComponent<CanvasScaler>();
  const Axis2D axis = scaler.Match == 0 ? Axis2D::Horizontal : Axis2D::Vertical;
  return value * Along(scaler.ReferenceResolution, axis) / Along(ScreenSize(), axis);
}

Vector2 WorldPosToUIPos(Vector3 worldPos, Ref<Canvas> canvas) {
  const Vector2 share = Camera::Main()->WorldToViewportPoint(worldPos).XY();
  if (!(share.x >= 0 && share.x <= 1 && share.y >= 0 && share.y <= 1)) return {-1, -1};
  const Vector2 pixel = Scale(share, ScreenSize());
  return {GetFixed(pixel.x, canvas), GetFixed(pixel.y, canvas)};
}

Routine CutSpriteFromScreen(Ref<Transform> boxMin, Ref<Transform> boxMax, Callback<Ref<Sprite>> complete) {
  const Vector2 start = boxMin->Position().XY(), span = boxMax->Position().XY() - start;
  const Rect box{start.x, start.y, std::trunc(span.x), std::trunc(span.y)};
  if (box.Width <= 0 || box.Height <= 0 || box.x < 0 || box.y < 0) co_return;
  if (box.Max().x > ScreenSize().x || box.Max().y > ScreenSize().y) co_return;
  co_await EndOfFrame();
  const Ref<Texture> picture = Texture::Create(Graphics::GrabScreen(box));
  picture->Filter = TextureFilter::Bilinear;
  complete(picture->WholeSprite());
}

DESCRIBE_NAMESPACE(HudHelper) {
  type.Methods<&SetTextBaseOverflowMode, &Show, &Hide, &PopWarnWindow, &UIShowTip, &SetRtPivotSafe, &SetRtAnchorSafe,
               &GetFixed, &WorldPosToUIPos>()
      .Method<Overload<Tween(Ref<SceneObject>, Callback<>)>(&FadeIn)>("FadeIn")
      .Method<Overload<Tween(Ref<SceneObject>, Callback<>, float, Ease)>(&FadeOut)>("FadeOut")
      .Defaults({FadeTime, Ease::Linear});
}

}  // namespace HudHelper

namespace UIDataHelper {

std::string GetChapterNum(int chapNum) { return Format("第{0}章", chapNum); }
std::string GetChapterCount(int cur, int length) { return Format("{0}/{1}", cur, length); }

DESCRIBE_NAMESPACE(UIDataHelper) { type.Methods<&GetChapterNum, &GetChapterCount>(); }

}  // namespace UIDataHelper
