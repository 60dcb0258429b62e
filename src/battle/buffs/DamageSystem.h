#pragma once
#include "battle/core/HitContract.h"
#include "engine/base/Dictionary.h"
#include "framework/core/Singleton.h"

enum class FloatType : int32_t;

// The tags that a hit has by its kind.
DESCRIBED_ENUM(DamageBaseTag, NormalAttack, PowerSkill, ActiveSkill, Crit);

// Their names among the other tags.
namespace DamageTagData {

namespace BaseTag {
inline const std::string NormalAttack = "普攻", PowerSkill = "蓄力", ActiveSkill = "大招", Crit = "暴击";
}

const std::string& Get(DamageBaseTag tag);
// Throws KeyNotFound.
DamageBaseTag Get(const std::string& text);
bool Contains(const std::string& text);

}  // namespace DamageTagData

struct DamageTagUnit {
  std::string tag;
  float value = 0;

  DESCRIBED(DamageTagUnit)
};

namespace Property {

// One set of tags. Factors and values are numbered apart, each with the least id that is free, from 1.
class DamageUnit {
 public:
  using Sums = engine::Dictionary<std::string, float>;

  DamageUnit() = default;
  DamageUnit(int _fromId, const std::vector<DamageTagUnit>& _tags_factor,
             const std::vector<DamageTagUnit>& _tags_value);

  int fromId = 0;

  int AddFactorTag(const DamageTagUnit& unit) { return factors_.Add(unit); }
  int AddValueTag(const DamageTagUnit& unit) { return values_.Add(unit); }
  bool RemoveFactorTag(int id) { return factors_.Remove(id); }
  bool RemoveValueTag(int id) { return values_.Remove(id); }
  void ClearAllTags() { factors_ = values_ = {}; }

  const engine::Dictionary<int, DamageTagUnit>& factorTags() const { return factors_.Units; }
  const engine::Dictionary<int, DamageTagUnit>& valueTags() const { return values_.Units; }
  const Sums& MapNameToFactor() const { return factors_.ByName; }
  const Sums& MapNameToValue() const { return values_.ByName; }

 private:
  // The sums are made when the tags change, not at every hit.
  struct Tags {
    engine::Dictionary<int, DamageTagUnit> Units;
    Sums ByName;

    int Add(const DamageTagUnit& unit);
    bool Remove(int id);
    void Sum();
  };

  Tags factors_, values_;

  DESCRIBED(DamageUnit)
};

}  // namespace Property

// Scales a hit by those of the player's tags that the hit names: factors first, then values. One set of tags is for
// the damage that the player deals, one for what it takes.
class DamageSystem : public Singleton<DamageSystem> {
 public:
  using BaseTags = std::vector<DamageBaseTag>;

  BaseTags PlayerCurrentBaseTags;  // of the hit being computed

  Property::DamageUnit& PlayerDamageUnit();
  Property::DamageUnit& PlayerHitUnit() { return taken_; }

  // Appends the attack type's to `baseTags`, which it gives back.
  BaseTags& GetDamageBaseTagByAttackType(AttackType type, BaseTags& baseTags) const;
  float RequestOneHit(float inputDamage, const BaseTags& baseTags, const DamageTagList& otherTags, int fromId);
  float OneHitFromPlayer(float inputDamage, const DamageTagList& otherTags);
  int OnHitFromEnemy(float inputDamage, const DamageTagList& otherTags);

  // Each gives the id that takes the tag back.
  int AddDamageTagFromPlayer(FloatType type, const DamageTagUnit& tagUnit);
  bool RemoveDamageTagFromPlayer(FloatType type, int id);
  int AddHitTagFromPlayer(FloatType type, const DamageTagUnit& tagUnit);
  bool RemoveHitTagFromPlayer(FloatType type, int id);
  void ClearAllFormPlayer();

 private:
  Property::DamageUnit dealt_, taken_;

  DESCRIBED(DamageSystem)
};
