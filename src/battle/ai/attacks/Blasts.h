#pragma once
// Attacks on an area. Each succeeds at once; what it has begun goes on by itself.
#include "battle/ai/movement/NavTasks.h"

class BulletHit;

// Lays a bullet on the floor, with its trap until it explodes.
class CreatBulletWithPos : public MonsterTask {
 public:
  engine::SharedObject bulletPrefab;
  engine::SharedVector3 targetPos;
  engine::SharedFloat targetHeight = 0.2f;
  engine::SharedFloat damageFactor = 0.8f;  // of the monster's attack
  engine::SharedFloat damageRange = 2;      // also the bullet's scale
  engine::SharedFloat slowDown = 50;        // percent

 protected:
  void Begin() override;

 private:
  void LayTrap(BulletHit& hit) const;

  DESCRIBED(CreatBulletWithPos)
};

// Shows the monster, and hurts the player and what can be broken around it.
class RangeAttack : public MonsterTask {
 public:
  engine::SharedFloat DamageRange = 3;
  engine::SharedObject RangePref;
  bool isActivePref = false;  // that effect is an object of the scene, not a template

 protected:
  void Begin() override;

 private:
  void ShowBlast() const;

  DESCRIBED(RangeAttack)
};

// Cloaks the monster, marks a place, and puts it there after `TransfTime` seconds. RangeAttack shows it again.
class TransferAttack : public MonsterTask {
 public:
  engine::SharedObject WarningtEffect;
  engine::SharedFloat TransfTime = 2;
  engine::SharedFloat DamageRange = 1;  // the mark's scale
  NavSeek::PointType Target = NavSeek::PointType::玩家位置;
  engine::SharedFloat RandomRange = 0;

 protected:
  void Begin() override;

 private:
  engine::Vector3 Aim() const;
  engine::Vector3 Scatter(engine::Vector3 aim);
  engine::Vector3 ClearOfWalls(engine::Vector3 landing) const;

  DESCRIBED(TransferAttack)
};
