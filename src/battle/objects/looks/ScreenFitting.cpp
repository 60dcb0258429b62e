#include "battle/objects/looks/ScreenFitting.h"

#include "content/services/QualityManager.h"
#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/textures/RenderTexture.h"
#include "engine/scene/Application.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/canvas/CanvasScaler.h"
#include "engine/ui/graphics/RawImage.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;
using namespace Morrowgate::basic::Quality;

namespace {

Vector2 ScreenSize() {
  const ApplicationSettings& settings = Application::Settings();
  return {static_cast<float>(settings.ScreenWidth), static_cast<float>(settings.ScreenHeight)};
}

}  // namespace

void BattleCamToRt::OnWake() {
  instance = this;
  battleCam = GetComponent<Camera>();
  const ApplicationSettings& settings = Application::Settings();
  // With a depth: without effects the camera draws straight into it.
  rt = RenderTexture::Create(settings.ScreenWidth, settings.ScreenHeight);
}

void BattleCamToRt::Init() {
  battleCam->Target = rt;
  rawImage->SetTexture(rt);
  const QualityLevel level = QualityManager::Instance()->CurQualityLevel();
  const float share = level == QualityLevel::Low ? 0.8f : level == QualityLevel::Mid ? 0.9f : 1;
  rawImage->GetComponent<RectTransform>()->SetSizeDelta(ScreenSize() * share);
  GameHelper::GetUISystem()->m_uiCam->Owner().SetTag("MainCamera");
}

void BattleCamToRt::OnDestroy() {
  if (const Ref<RenderTexture> picture = std::exchange(rt, nullptr)) picture->Destroy();
}

void FixCanvasTool::OnWake() {
  const Ref<CanvasScaler> scaler = GetComponent<CanvasScaler>();
  const Vector2 reference = scaler->ReferenceResolution, screen = ScreenSize();
  scaler->Match = reference.x / reference.y < screen.x / screen.y ? 0 : 1;
}

DESCRIBE(BattleCamToRt) {
  using T = BattleCamToRt;
  type.Inherits<Component>().Fields<&T::rawImage>().State<&T::instance, &T::battleCam, &T::rt>().Methods<&T::Init>();
}

DESCRIBE(FixCanvasTool) { type.Inherits<Component>(); }
