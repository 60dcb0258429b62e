#include "ui/framework/overlay/SceneLoader.h"

#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/render/textures/Texture.h"
#include "engine/scene/Application.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphics/RawImage.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/state/GameState.h"
#include "framework/game/time/GameSpeed.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;

namespace SceneLoader {
namespace {

constexpr float DefaultFadeTime = 1;

std::string NextSceneName;  // the scripts'

// Fades may overlap, and the scene may change under them.
int fadesOut = 0;
std::vector<Ref<SceneObject>> suspendedInputs;

void SuspendInput() {
  ++fadesOut;
  const Ref<PointerDispatcher> input = PointerDispatcher::Current();
  if (!input) return;
  suspendedInputs.emplace_back(input->Owner());
  input->Owner().SetActive(false);
}

void ResumeInput() {
  if (--fadesOut > 0) return;
  for (const Ref<SceneObject>& input : std::exchange(suspendedInputs, {})) {
    if (input) input->SetActive(true);
  }
}

void CoverScreen(RectTransform& rect) {
  const ApplicationSettings& screen = Application::Settings();
  const Vector2 reference{GameHelper::StanderScreenWidth, GameHelper::StanderScreenHeight};
  const Vector2 size = reference * std::max(screen.ScreenWidth / reference.x, 1.0f);
  rect.SetSizeDelta(size);
  rect.SetAnchoredPosition({0.5f, 0.5f});
  rect.GetTransform().SetLocalScale(Vector3::One * std::max(screen.ScreenHeight / size.y, 1.0f));
}

Tween FadeTo(float alpha) { return Tweens::Fade(Ref<Graphic>(FadeImage), alpha, FadeTime).SetUnscaled(); }

}  // namespace

constinit Ref<SceneObject> FadeObj;
constinit Ref<Canvas> FadeCanvas;
constinit Ref<RawImage> FadeImage;
float FadeTime = DefaultFadeTime;
constinit Ref<Texture> tex1, tex2;

AT_STAGE(ForgetFades, Stage::EngineShutdown) {
  FadeTime = DefaultFadeTime;
  NextSceneName.clear();
  fadesOut = 0;
  suspendedInputs.clear();
}

void Init() {
  if (FadeImage) Tweens::Kill(FadeImage);  // a fade that lost its picture would never give the input back
  if (FadeObj) FadeObj->Destroy();
  FadeObj = SceneObject::Create("FadeObject");
  FadeObj->KeepAcrossScenes();
  FadeCanvas = FadeObj->AddComponent<Canvas>([](Canvas& canvas) { canvas.SortingOrder = 999; });
  FadeImage = SceneObject::Create("FadeImage", FadeObj->GetTransform())->AddComponent<RawImage>();
  CoverScreen(FadeImage->GetRectTransform());

  tex1 = GameHelper::LoadResource<Texture>(ResourceType::LoadingTexture, "loading");
  tex2 = GameHelper::LoadResource<Texture>(ResourceType::LoadingTexture, "loading_01");
  FadeImage->SetTexture(tex1);
  Scenes::Loaded().Add(&SceneLoadedCallBack);
}

Tween FadeIn() {
  FadeObj ? FadeImage->SetTexture(tex2) : Init();
  FadeImage->SetColor(Color::White.WithAlpha(0));
  return FadeTo(1);
}

Tween FadeOut() {
  if (!FadeObj) Init();
  const Tween fade = FadeTo(0).OnKill(&ResumeInput);
  if (fade) SuspendInput();
  return fade;
}

void Load(const std::string& name) {
  Scenes::Load(name);
  GameHelper::GameResume();
}

void SceneLoadedCallBack(Ref<Scene>, LoadMode) {
  Lua::Collect(true);
  if (GameHelper::m_UISystem) GameHelper::m_UISystem->RefreshUICam();
}

DESCRIBE_NAMESPACE(SceneLoader) {
  type.State<&FadeObj, &FadeCanvas, &FadeImage, &FadeTime, &NextSceneName, &tex1, &tex2>()
      .Methods<&Init, &FadeIn, &FadeOut, &Load, &SceneLoadedCallBack>();
}

}  // namespace SceneLoader
