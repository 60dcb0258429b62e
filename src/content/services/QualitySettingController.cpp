/*
 * Switches the post effects of one Volume on and off by quality level or by a list of names.
 * OnWake finds the volume, and OnStart joins the manager's pool and catches up with the current
 * level; from then on the manager calls in when the level changes. Both ways of choosing effects
 * end in UpdateVolumeSettings, which sets every effect of the volume anew.
 */
#include "content/services/QualitySettingController.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/post/Volume.h"

using namespace engine;

namespace Morrowgate::basic::Quality {

void QualitySettingController::OnWake() {
  volume_ = GetComponent<Volume>();
  if (volume_) return;
  Log::Warning("[QualityController] Warning: No Volume Component Found On " + Owner().Name());
  // This also keeps OnStart from joining the pool.
  IsOn = false;
}

void QualitySettingController::OnStart() {
  if (!IsOn) return;
  PushVolumeDataToMGR();
  // The manager sends a level only when one is applied, so one that was set earlier has to be
  // fetched.
  UpdateVolumeSettingsByPref(QualityManager::Instance()->CurQualityLevel());
}

// High excludes nothing, which turns everything on. For other levels than Low and High the entries
// decide: with no entry for the level the effects stay as they are, and with several the last one
// wins, since each pass sets all effects.
void QualitySettingController::UpdateVolumeSettingsByPref(QualityLevel lv) {
  if (lv == QualityLevel::Low) return TurnOffAllVolumeSettings();
  if (lv == QualityLevel::High) return UpdateVolumeSettings({}, true);
  for (const QualityPPOptionTemp& option : QualityPPSettings) {
    if (option.QualityIndex == lv) UpdateVolumeSettings(option.QualityPPSettings, true);
  }
}

void QualitySettingController::UpdateVolumeSettings(const std::vector<std::string>& pComponentEnabled,
                                                    bool IsExcludeMode) {
  if (!IsOn || !volume_) return;
  for (const Shared<PostEffect>& effect : volume_->Effects) {
    const auto isMeant = [&](const std::string& name) { return Text::Contains(effect->Name(), name); };
    // With {"Bloom"} in exclude mode, Bloom gives true != true and goes off, while Vignette gives
    // false != true and goes on. Names match by part, so "Color" means ColorCurves and ColorLookup
    // alike.
    effect->Active = std::ranges::any_of(pComponentEnabled, isMeant) != IsExcludeMode;
  }
}

void QualitySettingController::PushVolumeDataToMGR() { QualityManager::Instance()->PushToPool(this); }

void QualitySettingController::PopVolumeDataFromMGR() {
  // The manager may already be gone when this object is destroyed.
  if (const Ref<QualityManager> manager = QualityManager::Existing()) manager->PopFromPool(this);
}

DESCRIBE(QualityPPOptionTemp) {
  type.Fields<&QualityPPOptionTemp::QualityIndex, &QualityPPOptionTemp::QualityPPSettings>();
}

DESCRIBE(QualitySettingController) {
  using C = QualitySettingController;
  type.Inherits<Component>()
      .Fields<&C::IsOn, &C::QualityPPSettings>()
      .Methods<&C::UpdateVolumeSettingsByPref, &C::UpdateVolumeSettings, &C::TurnOffAllVolumeSettings,
               &C::PushVolumeDataToMGR, &C::PopVolumeDataFromMGR>();
}

DESCRIBE_NAMESPACE(Morrowgate::basic::Quality::PostProcessOption) {
  namespace O = PostProcessOption;
  type.State<&O::Bloom, &O::ChannelMixer, &O::ChromaticAberration, &O::ColorAdjustments, &O::ColorCurves,
             &O::ColorLookup, &O::DepthOfField, &O::FilmGrain, &O::LensDistortion, &O::LiftGammaGain, &O::MotionBlur,
             &O::PaniniProjection, &O::ShadowsMidtonesHighlights, &O::SplitToning, &O::Tonemapping, &O::Vignette,
             &O::WhiteBalance>();
}

}  // namespace Morrowgate::basic::Quality
