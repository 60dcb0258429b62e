#pragma once
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

class FloatCalculator;

// The cooldown of the active skill.
class CdCtrl : public engine::Component {
 public:
  bool NotCD = false;  // every cooldown is over with the next frame
  float timer = 0;     // seconds of the cooldown that have passed

  // Each is absent until it is first needed.
  engine::Shared<FloatCalculator> CdCalculator, CdSpeedCalculator;

  // The skill is ready with the next frame. Once BaseCd has been read, another `cd` does not change it.
  void Init(float cd);
  void ResetCd();
  bool IsComplete();
  // The whole cooldown and what is left of it, in seconds; none before Init.
  engine::Optional<float> BaseCd();
  engine::Optional<float> lastCd();

  // The speed cannot fall below 0, unless it was changed before it was first read.
  float CdSpeed();
  // 0.5 is half as fast again. Gives the id that takes it back.
  int AddCdSpeed(float factor);
  bool RemoveCdSpeed(int id);

 protected:
  void OnFrame() override;

 private:
  FloatCalculator& Speed(float minimumIfNew);

  engine::Optional<float> baseCd_;

  DESCRIBED(CdCtrl)
};
