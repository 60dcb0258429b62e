#include "battle/weapons/bullets/BulletHitManager.h"

#include "battle/weapons/bullets/BulletHit.h"
#include "engine/base/types/Describe.h"

using namespace engine;

Ref<BulletHitManager> BulletHitManager::Init() {
  hits_.clear();
  gaps_ = 0;
  IsRunning = false;
  return MonoSingleton::Init();
}

bool BulletHitManager::Lists(const BulletHit& hit) const {
  return hit.placeInManager_ < hits_.size() && hits_[hit.placeInManager_] == &hit;
}

void BulletHitManager::AddBulletHitToList(Ref<BulletHit> hit) {
  if (Lists(*hit)) return;
  hit->placeInManager_ = hits_.size();
  hits_.push_back(hit);
}

void BulletHitManager::RemoveBulletHitFromList(Ref<BulletHit> hit) {
  if (!hit || !Lists(*hit)) return;
  hits_[hit->placeInManager_] = nullptr;
  ++gaps_;
  if (hit->placeInManager_ < reached_) ++toSkip_;
}

std::vector<Ref<BulletHit>> BulletHitManager::TargetBulletHits() const {
  std::vector<Ref<BulletHit>> living = hits_;
  std::erase(living, nullptr);
  return living;
}

void BulletHitManager::OnFixedStep() {
  if (gaps_ > hits_.size() / 4) CloseGaps();
  if (!IsRunning) return;
  for (const size_t count = hits_.size(); reached_ < std::min(count, hits_.size());) {
    BulletHit* const hit = hits_[reached_++].Get();
    if (!hit) continue;
    if (toSkip_ > 0) {
      --toSkip_;
    } else {
      Guard([&] { hit->CheckFixUpdate(); });
    }
  }
  reached_ = 0;
  toSkip_ = 0;
}

void BulletHitManager::CloseGaps() {
  std::erase(hits_, nullptr);
  gaps_ = 0;
  for (size_t place = 0; place < hits_.size(); ++place) hits_[place]->placeInManager_ = place;
}

DESCRIBE(BulletHitManager) {
  using T = BulletHitManager;
  type.State<&T::IsRunning>()
      .Properties<&T::TargetBulletHits>()
      .Methods<&T::Run, &T::Shut, &T::AddBulletHitToList, &T::RemoveBulletHitFromList>();
}
