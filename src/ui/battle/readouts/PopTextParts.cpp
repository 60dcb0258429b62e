#include "ui/battle/readouts/PopTextParts.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/helpers/ConfiguredEffects.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/layout/LineLayout.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"
#include "ui/battle/readouts/PopupTextSystem.h"

using namespace engine;

namespace {

constexpr Vector3 DigitTilt{60, 0, 0};
constexpr Vector3 AboveStart{0, 0.5f, 0};
constexpr float EdgePixels = 100, PinnedDepth = 14;
constexpr float CritScale = 1.5f;

SceneObject& RowOf(const Component& pop) {
  return pop.GetComponentInChildren<HorizontalLayout>(Inactive::Include)->Owner();
}

Ref<CanvasGroup> GroupOf(SceneObject& part) { return part.GetOrAddComponent<CanvasGroup>(); }

Ref<AnimCurveObject> SharedCurve(AniCurveType type) {
  return StaticDataUtils::Instance()->GameBaseData->CurveData.MapanimCurves.at(static_cast<size_t>(type)).animCurve;
}

float PinnedPixel(float share, float size) {
  return share < 0 ? EdgePixels : share > 1 ? size - EdgePixels : share * size;
}

}  // namespace

void PopTextFontDefault::Init(NumberFontType font, Ref<SceneObject> numberObj, int number) {
  p_NumberFontType = font;
  p_NumberObj = numberObj;
  p_Num = number;
}

void PopTextFontDefault::DoPopFont() {
  SceneObject& row = RowOf(*this);
  ObjectPool::Instance().RecycleAllChildren(row);
  row.GetTransform().SetLocalScale(Vector3::One * (p_NumberFontType == NumberFontType::Yellow ? CritScale : 1));
  if (p_Num == 0) return;
  std::vector<Ref<Sprite>> pictures = GameHelper::GetNumber(p_NumberFontType, p_Num);
  if (p_NumberFontType == NumberFontType::Green)
    pictures.insert(pictures.begin(), GameHelper::GetNumberFontSign(p_NumberFontType));

  const float pitch = p_NumberObj->GetComponent<RectTransform>()->Size().x;
  const int count = std::ssize(pictures);
  for (int i = 0; i < count; ++i) {
    Transform& digit = ObjectPool::Instance().GetObj(p_NumberObj, row.GetTransform())->GetTransform();
    digit.SetLocalScale(Vector3::One);
    digit.SetEulerAngles(DigitTilt);
    digit.SetLocalPosition({pitch * (1 - count) * 0.5f + pitch * i, 0, 0});
    digit.GetComponent<Image>()->SetSprite(pictures[i]);
  }
}

void PopTextFontDefault::DoPopImageFont(Ref<Sprite> picture) {
  const Ref<Image> image = GetComponentInChildren<Image>(Inactive::Include);
  if (p_Num == 0 || !image) return;
  image->SetSprite(picture);
  for (const Ref<Sprite>& digit : GameHelper::GetNumber(p_NumberFontType, p_Num)) {
    Instantiate(p_NumberObj, RowOf(*this).GetTransform())->GetComponent<Image>()->SetSprite(digit);
  }
}

void PopTextAniFont::Init(Vector3 offset, Vector3 startPos, Shared<PopupConfig> config) {
  p_Offset = offset;
  p_StartPos = startPos;
  Config = std::move(config);
}

Vector3 PopTextAniFont::P_StartPos() {
  if (!Config || Config->RandomV3List.empty()) return OffsetStartPos(p_StartPos);
  const int count = std::ssize(Config->RandomV3List);
  return OffsetStartPos(p_StartPos + Config->RandomV3List[Random::Aside().Range(0, count)]);
}

Vector3 PopTextAniFont::OffsetStartPos(Vector3 position) {
  const Camera& camera = *Camera::Main();
  const Vector3 seen = camera.WorldToViewportPoint(position);
  const bool isBeside = seen.x < 0 || seen.x > 1;
  const bool isAbove = isBeside ? seen.y >= 1 : seen.y > 1, isBelow = isBeside ? seen.y <= 0 : seen.y < 0;
  p_IsOutOfBound = (isBeside || isAbove) && !isBelow;
  isPinned_ = isBeside || isAbove || isBelow;
  if (!isPinned_) return position + AboveStart;

  const Vector2 screen = camera.PixelRect().Size();
  const float y = isBelow ? EdgePixels : isAbove ? screen.y - EdgePixels : seen.y * screen.y;
  return camera.ScreenToWorldPoint({PinnedPixel(seen.x, screen.x), y, PinnedDepth});
}

// A pinned number lies near the camera. Moved out to its actor's distance, it is as large as the others.
Vector3 PopTextAniFont::NumberStart() {
  const Vector3 start = P_StartPos();
  if (!isPinned_) return start + p_Offset;
  const Camera& camera = *Camera::Main();
  const Vector2 pixel = camera.WorldToScreenPoint(start).XY();
  const float depth = std::max(PinnedDepth, camera.WorldToScreenPoint(p_StartPos).z);
  return camera.ScreenToWorldPoint({pixel.x, pixel.y, depth});
}

void PopTextAniFont::DoPopTextAni() {
  Owner().SetActive(true);
  GetTransform().SetPosition(NumberStart());
  InStage();
}

void PopTextAniFont::InStage() {
  isStage_ = true;
  GroupOf(RowOf(*this))->SetAlpha(1);
  GetTransform().SetLocalScale(Vector3::One * Config->StartSize);
  growth_ = Eased(Tweens::Scale(GetTransform(), Config->EndSize, Config->SizeTime), Config->SizeCurve);
  growth_.OnComplete({this, [this] {
                        hold_ = StartRoutine(GameHelper::IEWait(Config->WaitTime, On<&PopTextAniFont::OutStage>(this)));
                      }});
}

void PopTextAniFont::EndStage() {
  isStage_ = false;
  growth_.Kill();
  hold_.Stop();
}

void PopTextAniFont::OutStage() {
  EndStage();
  GetTransform().SetLocalScale(Vector3::One * Config->EndSize);
  Eased(Tweens::Fade(GroupOf(RowOf(*this)), 0, Config->MoveTime), Config->MoveCurve);
  Eased(Tweens::MoveBy(GetTransform(), {0, Config->MoveValue, Config->MoveValue}, Config->MoveTime), Config->MoveCurve)
      .OnComplete({this, [this] { ObjectPool::Instance().RecycleObj(Owner()); }});
}

void PopTextAniFont::OnDisable() {
  EndStage();
  std::exchange(OnGone, nullptr)();
}

void PopTextAniFont::DoPopImageTextAni() {
  Owner().SetActive(true);
  GetTransform().SetPosition(P_StartPos());
  const Ref<Image> picture = GetComponentInChildren<Image>();
  if (!picture) return;
  const auto parts = {GroupOf(RowOf(*this)), GroupOf(picture->Owner())};
  (p_IsOutOfBound ? Jump(parts) : Sink(parts)).OnComplete({this, [this] { Owner().Destroy(); }});
}

Tween PopTextAniFont::Sink(std::initializer_list<Ref<CanvasGroup>> parts) {
  constexpr float Duration = 1.5f;
  Transform& place = GetTransform();
  place.SetPosition(place.Position() + p_Offset);
  for (const Ref<CanvasGroup>& part : parts)
    Eased(Tweens::Fade(part, 0, Duration), SharedCurve(AniCurveType::Cv_PopTextFade));
  Eased(Tweens::Scale(place, 0.0f, Duration), SharedCurve(AniCurveType::Cv_PopTextScale));
  return Eased(Tweens::MoveBy(place, {0, -0.5f, -0.5f}, Duration), SharedCurve(AniCurveType::Cv_PopTextMove));
}

// Towards the camera.
Tween PopTextAniFont::Jump(std::initializer_list<Ref<CanvasGroup>> parts) {
  Transform& place = GetTransform();
  place.SetLocalScale(Vector3::One * 0.75f);
  Tweens::PunchScale(place, Vector3::One, 0.2f);
  for (const Ref<CanvasGroup>& part : parts) Tweens::Fade(part, 0, 0.2f).SetDelay(0.3f);
  Tweens::Scale(place, 0.0f, 0.15f).SetDelay(0.3f);
  const Vector3 way = (Camera::Main()->GetTransform().Position() - place.Position()).Normalized();
  return Tweens::MoveBy(place, way, 0.2f).SetDelay(0.2f);
}

DESCRIBE(PopTextFontDefault) {
  using T = PopTextFontDefault;
  type.Inherits<Component>()
      .State<&T::p_NumberFontType, &T::p_NumberObj, &T::p_Num>()
      .Methods<&T::Init, &T::DoPopFont, &T::DoPopImageFont>();
}

DESCRIBE(PopTextAniFont) {
  using T = PopTextAniFont;
  type.Inherits<Component>()
      .State<&T::p_Offset, &T::p_StartPos, &T::Config, &T::p_IsOutOfBound>()
      .Properties<&T::P_StartPos, &T::IsStage>()
      .Methods<&T::Init, &T::OffsetStartPos, &T::DoPopTextAni, &T::OutStage, &T::DoPopImageTextAni>();
}
