#pragma once
#include "content/services/QualityManager.h"

namespace engine {
class Volume;
}

namespace Morrowgate::basic::Quality {

// The names of post effects.
namespace PostProcessOption {
inline const std::string Bloom = "Bloom", ChannelMixer = "ChannelMixer", ChromaticAberration = "ChromaticAberration",
                         ColorAdjustments = "ColorAdjustments", ColorCurves = "ColorCurves",
                         ColorLookup = "ColorLookup", DepthOfField = "DepthOfField", FilmGrain = "FilmGrain",
                         LensDistortion = "LensDistortion", LiftGammaGain = "LiftGammaGain", MotionBlur = "MotionBlur",
                         PaniniProjection = "PaniniProjection", ShadowsMidtonesHighlights = "ShadowsMidtonesHighlights",
                         SplitToning = "SplitToning", Tonemapping = "Tonemapping", Vignette = "Vignette",
                         WhiteBalance = "WhiteBalance";
}  // namespace PostProcessOption

// The effects that are off at one level.
struct QualityPPOptionTemp {
  QualityLevel QualityIndex = QualityLevel::Default;
  std::vector<std::string> QualityPPSettings;

  DESCRIBED(QualityPPOptionTemp)
};

// Makes the volume of its object follow the quality level: all effects off at Low, all on at High, and otherwise as
// listed.
class QualitySettingController : public engine::Component {
 public:
  bool IsOn = true;
  std::vector<QualityPPOptionTemp> QualityPPSettings;

  void UpdateVolumeSettingsByPref(QualityLevel lv);
  // Effects whose names contain one of these go on and the rest off; in exclude mode, the other way round.
  void UpdateVolumeSettings(const std::vector<std::string>& pComponentEnabled, bool IsExcludeMode);
  void TurnOffAllVolumeSettings() { UpdateVolumeSettings({}, false); }
  void PushVolumeDataToMGR();
  void PopVolumeDataFromMGR();

 protected:
  void OnWake() override;
  void OnStart() override;
  void OnDestroy() override { PopVolumeDataFromMGR(); }

 private:
  engine::Ref<engine::Volume> volume_;

  DESCRIBED(QualitySettingController)
};

}  // namespace Morrowgate::basic::Quality
