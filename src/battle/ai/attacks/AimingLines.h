#pragma once
// Lines and stripes that show where a shot will go.
#include "battle/ai/MonsterTask.h"
#include "battle/core/BattleEnums.h"

namespace engine {
class LineRenderer;
struct Ray;
struct RaycastHit;
}  // namespace engine

// Draws a line from each muzzle for `Time` seconds, or for the monster's AIAttackLineTime.
class AimingTask : public MonsterTask {
 public:
  engine::SharedObject RotationObj;  // follows the player; the tree's object when empty
  bool turns = true;
  float Time = 0.3f;
  bool isShowReflex = false;
  engine::SharedInt ReflexCount = 1;

 protected:
  AimingTask() = default;

  // An `aimingTime` other than 0 goes before all others.
  void ShowLines(const std::vector<engine::Ref<engine::SceneObject>>& muzzles, float aimingTime);
  engine::TaskStatus Step() override;
  void End() override { lines_.clear(); }
  virtual std::optional<engine::RaycastHit> Cast(const engine::Ray& ray) const = 0;

 private:
  struct Line {
    engine::Ref<engine::SceneObject> Muzzle;
    engine::Ref<engine::LineRenderer> Renderer;
  };

  void Draw(const Line& line) const;

  std::vector<Line> lines_;

  DESCRIBED(AimingTask)
};

class AIAttackLine : public AimingTask {
 public:
  engine::SharedObject FirePos;
  engine::SharedFloat aimingTime = 0;
  std::vector<ObjectType> blockers{ObjectType::Collider, ObjectType::GroundBox};

 protected:
  void Begin() override { ShowLines({FillWithOwner(FirePos)}, *aimingTime); }
  std::optional<engine::RaycastHit> Cast(const engine::Ray& ray) const override;

  DESCRIBED(AIAttackLine)
};

// The player stops its lines too.
class AIAttackLineList : public AimingTask {
 public:
  engine::SharedObjectList FirePos;
  engine::SharedObject effect;  // of the scene

 protected:
  void Begin() override;
  std::optional<engine::RaycastHit> Cast(const engine::Ray& ray) const override;

  DESCRIBED(AIAttackLineList)
};

// Stretches a pooled stripe between two points, and parks it at its full length. The template is one unit long.
class AISetAttackLine : public MonsterTask {
 public:
  engine::SharedVector3 StartPos, EndPos;
  engine::SharedFloat Width;
  engine::SharedObject Prefab;
  float Time = 1;

 protected:
  void Begin() override;

  DESCRIBED(AISetAttackLine)
};

// Works out where a straight attack ends: at its target, at its reach, or with `IsPierce` at what it cannot pass.
class AIGetAttackLine : public MonsterTask {
 public:
  engine::SharedVector3 StartPos, TargetPos;
  engine::SharedFloat Distance;
  engine::SharedVector3 Direction, EndPos;
  float Length = 0, Width = 0;
  std::vector<ObjectType> IgnoreTypes;
  bool IsPierce = false;

 protected:
  void Begin() override;

 private:
  engine::Vector3 FindEnd() const;

  DESCRIBED(AIGetAttackLine)
};

// A stripe from the muzzle to the first wall. It grows in `Time` and goes after `Delay` seconds.
class AISetAttackSpirit : public MonsterTask {
 public:
  engine::SharedObject FirePos;
  engine::SharedFloat Width;
  engine::SharedObject Prefab;
  float Time = 1, Delay = 1;

 protected:
  void Begin() override;

  DESCRIBED(AISetAttackSpirit)
};
