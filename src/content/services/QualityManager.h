#pragma once
#include "framework/core/MonoSingleton.h"

namespace Morrowgate::basic::Quality {

class QualitySettingController;

DESCRIBED_ENUM(QualityLevel, Default, Low, Mid, High);
// In frames a second.
DESCRIBED_ENUM(FrameLimitType, NoLimit = -1, Limit30 = 30, Limit60 = 60, Limit120 = 120);

// The device's graphics quality. Before Init its operations do nothing.
class QualityManager : public MonoSingleton<QualityManager> {
 public:
  // Applies the stored level and frame limit. A stored Default reads as High.
  engine::Ref<QualityManager> Init() override;
  bool IsInit() const { return isInit_; }

  // Applies and stores it.
  void UpdateQualitySetting(QualityLevel qualityLevel);
  void UpdateQualitySetting(int qualityLevel) { UpdateQualitySetting(static_cast<QualityLevel>(qualityLevel)); }
  QualityLevel CurQualityLevel() const { return level_; }
  // Only notes it.
  void SetCurQualityLevel(QualityLevel level);

  // For developers: effects by name, which UpdateAllPPQualityCtrl leaves as the only ones that are on.
  const std::vector<std::string>& GetQualityPPSetting() const { return forcedEffects_; }
  void AddPPOption(const std::string& pOptionName);
  void RemovePPOption(const std::string& pOptionName);
  void ResetAllPPOptions();
  void UpdateAllPPQualityCtrl();

  void PushToPool(engine::Ref<QualitySettingController> controller);
  void PopFromPool(engine::Ref<QualitySettingController> controller);

 private:
  bool isInit_ = false;
  QualityLevel level_ = QualityLevel::Default;
  std::vector<std::string> forcedEffects_;
  std::vector<engine::Ref<QualitySettingController>> controllers_;

  DESCRIBED(QualityManager)
};

class FrameLimitController : public Singleton<FrameLimitController> {
 public:
  Quality::FrameLimitType FrameLimitType = Quality::FrameLimitType::Limit60;

  // Applies the stored limit.
  void Init();
  // Applies and stores it.
  void SetFrameLimitType(Quality::FrameLimitType pTargetType);

  DESCRIBED(FrameLimitController)
};

}  // namespace Morrowgate::basic::Quality
