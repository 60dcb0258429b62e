#pragma once
// Lists of buffs, chips and talents from before the design tables. The monsters' is EnemyStaticData.
#include <vector>

#include "battle/core/EquipEnums.h"
#include "engine/assets/Asset.h"
#include "engine/base/Nullable.h"

namespace engine {
class Sprite;
}

struct Chip;

struct BuffData {
  int ID = 0;
  engine::Ref<engine::Sprite> Icon;
  int Value = 0;
  std::string Name, Des;
  int Cost = 1000;

  DESCRIBED(BuffData)
};

class BuffStaticData : public engine::Asset {
 public:
  std::vector<engine::Shared<BuffData>> StaticBuffDatas;

  // The first with that id, or none.
  engine::Shared<BuffData> GetBuffData(int id) const;

  DESCRIBED(BuffStaticData)
};

class ChipStaticData : public engine::Asset {
 public:
  std::vector<engine::Shared<Chip>> Chips;

  // The first of that shape, or none.
  engine::Shared<Chip> GetFrag(ChipPosType type) const;

  DESCRIBED(ChipStaticData)
};

struct TalentDes {
  engine::Ref<engine::Sprite> Icon;
  std::string Name, Des;
  float Factor = 0, Value = 0;
  int Cost = 0;

  DESCRIBED(TalentDes)
};

class TalentDesStaticData : public engine::Asset {
 public:
  std::vector<engine::Shared<TalentDes>> TalentDesDatas;

  // None and 0 past the end. A negative position throws.
  engine::Shared<TalentDes> GetData(int idx) const;
  float GetValue(int idx) const;

  DESCRIBED(TalentDesStaticData)
};
