#pragma once
#include "battle/core/BattleEnums.h"
#include "engine/scene/Component.h"

class ObjFilterSystem;

// Circles about a target.
class Around : public engine::Component {
 public:
  // SeekMove lags behind its place on the circle.
  DESCRIBED_ENUM(MoveType, DirectMove, SeekMove);

  bool isRunning = true;
  bool autoDetach = false;  // it leaves its parent when it starts
  bool alwaysFaceOutward = false;
  engine::Ref<engine::SceneObject> TargetObj;
  bool AutoTargetObj = false;  // its parent is the target
  MoveType moveType = MoveType::DirectMove;
  float angularSpeed = 360;  // degrees a second
  float radius = 1.5f, height = 1;
  float angled = 0;
  float inerMoveTime = 0.05f;  // the lag in seconds

 protected:
  void OnStart() override;
  void OnFrame() override;

  DESCRIBED(Around)
};

// Beside an Around: sends it darting at what comes near, and brings it back.
class AroundTrace : public engine::Component {
 public:
  std::vector<ObjectType> legalObjectTypes;
  float disctance = 4;
  float moveTime = 0.25f;  // seconds of a dart, and of the rest after it

  engine::Ref<ObjFilterSystem> objFiltrerSystem;
  engine::Ref<Around> surround;
  float oldRadius = 0;
  engine::Ref<engine::SceneObject> oldTarget;
  float SqrDistance = 0;
  float CD = 0;

  // Back to the first circle.
  void ResetValue();

 protected:
  void OnEnable() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  void RequestTags();
  engine::Ref<engine::SceneObject> NearestInReach() const;

  std::vector<std::string> requestedTags_;

  DESCRIBED(AroundTrace)
};
