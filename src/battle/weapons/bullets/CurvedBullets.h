#pragma once
#include "battle/weapons/bullets/Bullet.h"

// Flies out, and then back to the actor that carries its emitter.
class BoomerangBullet : public Bullet {
 public:
  DESCRIBED_ENUM(MoveType, Forwarding, Backing, Complete);

  float backDelay = 2;  // seconds of the way out
  float backAcceleration = 2;
  float backPalstance = 360;  // degrees a second

  engine::Ref<engine::SceneObject> backTarget;
  MoveType moveType = MoveType::Forwarding;

  using Bullet::Init;
  void Init(float vyo) override;
  // On the floor; where the actor was last, when it is gone.
  engine::Vector3 BackPos() const;

 protected:
  void OnFrame() override;
  void OnFixedStep() override;

 private:
  engine::Routine TurnBackLater();
  void FlyBack();

  engine::Vector3 lastBackPos_;

  DESCRIBED(BoomerangBullet)
};

// Flies an arc in fixed steps. Its BulletHit notices the landing.
class ParabolaBullet : public Bullet {
 public:
  float Gy = 9.8f;

  engine::Vector3 For;       // the direction of the launch
  float Vxo = 0, Vyo = 0;    // its speed along the floor and upwards
  engine::Vector3 Vxt, Vyt;  // the same two now
  float dTime = 0;

  using Bullet::Init;
  void Init(float vyo) override;

 protected:
  void OnFrame() override;
  void OnFixedStep() override;

  DESCRIBED(ParabolaBullet)
};
