#pragma once
// How the rigid pieces of a mecha find their bones.
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "framework/game/values/TRAN_PRS.h"

DESCRIBED_ENUM(ActorUnit, Wing = 1, Tail, Halmet, Temp1, Temp2, Temp3, Temp4);

// On a weapon or a headdress.
class BoneBinder : public engine::Component {
 public:
  std::string DstName;

  // To the bone of that name below `t`.
  void Attach(engine::Ref<engine::SceneObject> t, bool worldPositionStays);

  DESCRIBED(BoneBinder)
};

// On a piece inside a part, which hangs where the configuration says for its kind.
class ActorUnitBoneBinder : public engine::Component {
 public:
  ActorUnit unitType = ActorUnit::Wing;

  void AttachToBone(engine::Ref<engine::SceneObject> target);

  DESCRIBED(ActorUnitBoneBinder)
};

struct ActorUnitData {
  ActorUnit unitType = ActorUnit::Wing;
  std::string boneName;
  TRAN_PRS transform;

  DESCRIBED(ActorUnitData)
};

class ActorUnitBoneConfig : public engine::Asset {
 public:
  std::vector<ActorUnitData> UnitDatas;

  // Without an entry it logs an error, and gives one that hides the piece at the head.
  ActorUnitData GetUnitData(ActorUnit unitType) const;

  DESCRIBED(ActorUnitBoneConfig)
};
