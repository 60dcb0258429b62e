#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"

// The battle's damage dealt, damage taken and healing: in all, and by the name of the source. Nothing is computed from
// it. A name may hold several sources, with commas between them; each is credited with the whole amount.
class DamageManager : public engine::Component {
 public:
  struct DamageUnit {
    std::string Name;
    float AllDamage = 0, LastDamage = 0;

    DESCRIBED(DamageUnit)
  };
  struct TakeDamageUnit {
    std::string Name;
    float AllTakeDamage = 0, LastTakeDamage = 0;

    DESCRIBED(TakeDamageUnit)
  };
  struct CureUnit {
    std::string Name;
    float AllCure = 0, LastCure = 0;

    DESCRIBED(CureUnit)
  };

  // Only these two count towards AllTakeDamage, so that a point is not counted again for its source.
  static inline const std::string TakenByHp = "生命值承伤", TakenByShield = "护盾承伤";

  // A list holds the units of its map, in the order they came.
  engine::Dictionary<std::string, engine::Shared<DamageUnit>> MapNameToUnit;
  int64_t AllDamage = 0;
  std::vector<engine::Shared<DamageUnit>> DamageList;
  engine::Dictionary<std::string, engine::Shared<TakeDamageUnit>> MapNameToTakeUnit;
  int64_t AllTakeDamage = 0;
  std::vector<engine::Shared<TakeDamageUnit>> TakeDamageList;
  engine::Dictionary<std::string, engine::Shared<CureUnit>> MapNameToCureUnit;
  int64_t AllCure = 0;
  std::vector<engine::Shared<CureUnit>> CureList;

  void LogDamage(const std::string& name, float damage);
  void LogTakeDamage(const std::string& name, float damage);
  void LogCure(const std::string& name, float cure);

  // For one source, and past the totals.
  void SetDamageUnit(const std::string& name, float damage);
  void SetTakeDamageUnit(const std::string& name, float damage);
  void SetCureUnit(const std::string& name, float cure);

 protected:
  void OnWake() override;

  DESCRIBED(DamageManager)
};
