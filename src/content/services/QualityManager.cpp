/*
 * Holds the device's quality level and frame limit, and passes them on to preferences, graphics,
 * the main camera and the pooled QualitySettingControllers. Init must come first: it reads both
 * stored choices and applies them through the same setters that later changes use, so each is also
 * written back. Controllers add themselves to the pool, and each applied level is sent to them.
 * The list of forced effects is separate from the level and takes effect only through
 * UpdateAllPPQualityCtrl.
 */
#include "content/services/QualityManager.h"

#include "content/services/QualitySettingController.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace Morrowgate::basic::Quality {
namespace {

constexpr std::string_view QualityKey = "QualityLevel", FrameLimitKey = "FrameLimitType";

// Zero stands for no choice, which suits both enums: it is Default among the levels, and no frame
// limit has that value. A stored 30 gives Limit30, and NoLimit, being -1, also comes back as
// stored.
template <class Choice>
Choice StoredOr(std::string_view key, Choice usual) {
  const int stored = Preferences::GetInt(key);
  return stored == 0 ? usual : static_cast<Choice>(stored);
}

// Of the 3D picture's sides; screens stay sharp.
float SceneScaleOf(QualityLevel level) {
  // The factor applies to each side, so Low draws 0.6 * 0.6 = 0.36 of the pixels and Mid 0.64.
  return level == QualityLevel::Low ? 0.6f : level == QualityLevel::Mid ? 0.8f : 1;
}

}  // namespace

Ref<QualityManager> QualityManager::Init() {
  // The flag has to be set before the body runs, because UpdateQualitySetting returns at once
  // while it is false. A repeated call skips the body, and so does not read the preferences again.
  if (!std::exchange(isInit_, true)) {
    UpdateQualitySetting(StoredOr(QualityKey, QualityLevel::High));
    FrameLimitController::Instance().Init();
  }
  return MonoSingleton::Init();
}

void QualityManager::UpdateQualitySetting(QualityLevel qualityLevel) {
  if (!isInit_) return;
  Preferences::SetInt(QualityKey, static_cast<int>(qualityLevel));
  level_ = qualityLevel;
  for (const Ref<QualitySettingController>& controller : controllers_) {
    if (controller) controller->UpdateVolumeSettingsByPref(level_);
  }
  if (const Ref<Camera> camera = Camera::Main()) camera->PostProcessing = level_ != QualityLevel::Low;
  Graphics::SetQualityLevel(static_cast<int>(level_));
  Graphics::SetSceneScale(SceneScaleOf(level_));
}

// Nothing is stored or sent to the pool, but a controller that starts later takes its level from
// here.
void QualityManager::SetCurQualityLevel(QualityLevel level) {
  if (isInit_) level_ = level;
}

void QualityManager::AddPPOption(const std::string& pOptionName) {
  if (isInit_ && std::ranges::count(forcedEffects_, pOptionName) == 0) forcedEffects_.push_back(pOptionName);
}

void QualityManager::RemovePPOption(const std::string& pOptionName) { std::erase(forcedEffects_, pOptionName); }

void QualityManager::ResetAllPPOptions() { forcedEffects_.clear(); }

// The false selects the mode in which listed effects go on and the others off, so an empty list
// turns off every effect of the pooled controllers that are on. The next UpdateQualitySetting
// applies the level's own rules again.
void QualityManager::UpdateAllPPQualityCtrl() {
  for (const Ref<QualitySettingController>& controller : controllers_) {
    if (controller) controller->UpdateVolumeSettings(forcedEffects_, false);
  }
}

void QualityManager::PushToPool(Ref<QualitySettingController> controller) {
  // A controller is held once however often it is pushed, so one removal is enough.
  if (isInit_ && std::ranges::count(controllers_, controller) == 0) controllers_.push_back(controller);
}

void QualityManager::PopFromPool(Ref<QualitySettingController> controller) { std::erase(controllers_, controller); }

void FrameLimitController::Init() { SetFrameLimitType(StoredOr(FrameLimitKey, Quality::FrameLimitType::Limit60)); }

void FrameLimitController::SetFrameLimitType(Quality::FrameLimitType pTargetType) {
  FrameLimitType = pTargetType;
  Application::Settings().TargetFrameRate = static_cast<int>(pTargetType);
  Preferences::SetInt(FrameLimitKey, static_cast<int>(pTargetType));
}

DESCRIBE(QualityManager) {
  using M = QualityManager;
  type.Properties<&M::IsInit>()
      .Property<&M::CurQualityLevel, &M::SetCurQualityLevel>()
      .Method<Overload<void(QualityLevel)>(&M::UpdateQualitySetting)>("UpdateQualitySetting")
      .Method<Overload<void(int)>(&M::UpdateQualitySetting)>("UpdateQualitySetting")
      .Methods<&M::GetQualityPPSetting, &M::AddPPOption, &M::RemovePPOption, &M::ResetAllPPOptions,
               &M::UpdateAllPPQualityCtrl, &M::PushToPool, &M::PopFromPool>();
}

DESCRIBE(FrameLimitController) {
  using C = FrameLimitController;
  type.State<&C::FrameLimitType>().Methods<&C::Init, &C::SetFrameLimitType>();
}

}  // namespace Morrowgate::basic::Quality
