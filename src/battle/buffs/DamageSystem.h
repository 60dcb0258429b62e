#pragma once
#include "battle/core/HitContract.h"
#include "framework/core/Singleton.h"

enum class FloatType : int32_t;

// The tags that a hit has by its kind.
DESCRIBED_ENUM(DamageBaseTag, NormalAttack, PowerSkill, ActiveSkill, Crit);

struct DamageTagUnit {
  std::string tag;
  float value = 0;

  DESCRIBED(DamageTagUnit)
};

// Scales a hit by those of the player's tags that the hit names: factors first, then values. One set of tags is for
// the damage that the player deals, one for what it takes.
class DamageSystem : public Singleton<DamageSystem> {
 public:
  using BaseTags = std::vector<DamageBaseTag>;

  BaseTags PlayerCurrentBaseTags;  // of the hit being computed

  // Gives `baseTags` with the attack type's appended.
  BaseTags GetDamageBaseTagByAttackType(AttackType type, BaseTags baseTags = {}) const;
  float RequestOneHit(float inputDamage, const BaseTags& baseTags, const DamageTagList& otherTags, int fromId);
  float OneHitFromPlayer(float inputDamage, const DamageTagList& otherTags);
  int OnHitFromEnemy(float inputDamage, const DamageTagList& otherTags);

  // Each gives the id that takes the tag back.
  int AddDamageTagFromPlayer(FloatType type, const DamageTagUnit& tagUnit);
  bool RemoveDamageTagFromPlayer(FloatType type, int id);
  int AddHitTagFromPlayer(FloatType type, const DamageTagUnit& tagUnit);
  bool RemoveHitTagFromPlayer(FloatType type, int id);
  void ClearAllFormPlayer();

  DESCRIBED(DamageSystem)
};
