#pragma once
#include "framework/core/MonoSingleton.h"

class BulletHit;

// Gives every live bullet its CheckFixUpdate once a fixed step, while a battle runs. When a check parks its bullet, the
// next one in line waits for the following step.
class BulletHitManager : public MonoSingleton<BulletHitManager> {
 public:
  bool IsRunning = false;

  // Forgets the bullets, and stops.
  engine::Ref<BulletHitManager> Init() override;
  void Run() { IsRunning = true; }
  void Shut() { IsRunning = false; }

  void AddBulletHitToList(engine::Ref<BulletHit> hit);
  void RemoveBulletHitFromList(engine::Ref<BulletHit> hit);
  // In the order of their coming.
  std::vector<engine::Ref<BulletHit>> TargetBulletHits() const;

 protected:
  void OnFixedStep() override;

 private:
  bool Lists(const BulletHit& hit) const;
  void CloseGaps();

  std::vector<engine::Ref<BulletHit>> hits_;  // one that leaves makes a gap
  size_t gaps_ = 0;
  size_t reached_ = 0;  // by the pass under way
  int toSkip_ = 0;

  DESCRIBED(BulletHitManager)
};
