#pragma once
#include "framework/core/Holder.h"

class AnimCurveObject;
class PopTextEffectBase;

// How a number comes and goes.
struct PopupConfig {
  engine::Vector3 CenterPos;  // it starts at one of RandomCount places, up to RandomRange from here along x and y
  float RandomRange = 0;
  int RandomCount = 1;
  float StartSize = 1, EndSize = 1, SizeTime = 0;
  engine::Ref<AnimCurveObject> SizeCurve;
  float WaitTime = 0;
  float MoveValue = 0, MoveTime = 0;
  engine::Ref<AnimCurveObject> MoveCurve;

  std::vector<engine::Vector3> RandomV3List;

  DESCRIBED(PopupConfig)
};

// Lets a number pop up for every hit, heal and absorption, until the next room. A pop's template holds a world canvas
// and a row.
class PopupTextSystem : public Holder<> {
 public:
  engine::Ref<engine::SceneObject> Img_NumberPopObject;  // with an image before the row
  engine::Ref<engine::SceneObject> PopupObject;
  engine::Ref<engine::SceneObject> NumberObj;  // one digit; its width is their pitch
  engine::Vector3 Offset;
  engine::Shared<PopupConfig> Config;

  engine::Shared<PopTextEffectBase> _PTE_Alie, _PTE_AlieShield, _PTE_Enemy, _PTE_Crit, _PTE_PlayerCure;

 protected:
  void OnWake() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  void DrawStartOffsets();
  std::vector<engine::Shared<PopTextEffectBase>> Effects() const;

  DESCRIBED(PopupTextSystem)
};

// Rises once.
class PopupText : public engine::Component {
 protected:
  void OnStart() override;

  DESCRIBED(PopupText)
};
