#pragma once
#include "data/config/StaticDataRefConfig.h"
#include "data/player/Item.h"
#include "framework/core/MonoSingleton.h"

struct ActorPart;

namespace engine {
class AnimationClip;
}

namespace Internet::Data {
struct ItemAddInfo;
struct ItemRemoveInfo;
struct PlayerInfo;
}  // namespace Internet::Data

// The way to the configuration assets and to the catalogue of parts. Its fields are empty until Init.
//
//   StaticDataUtils::Instance()->GameBaseData->BattleConfig.bulletProtect
class StaticDataUtils : public MonoSingleton<StaticDataUtils>, public StaticDataRefs {
 public:
  engine::Ref<StaticDataRefConfig> refConfig;

  // Takes over the references of the asset "StaticDataRefConfig". Without that asset it logs an error and gives none.
  engine::Ref<StaticDataUtils> Init() override;
  // Builds the catalogue anew, once the design tables are read. Always true.
  bool Check();

  // Random, maybe negative; never that of an empty slot, nor one that the catalogue or the player's bag uses.
  static int GetNewItemID();
  // Copies of the catalogue's parts, or none. The first keeps the item id, the others get a new one. Neither level nor
  // probability has an effect.
  engine::Shared<ActorPart> NewActorPart(int64_t id) const;
  engine::Shared<ActorPart> NewActorPartByIdx(int idx) const;
  engine::Shared<ActorPart> NewRandActorPart(EnumItemLv lv) const;
  engine::Shared<ActorPart> RandActorPart(int prob = 0) const;

  // The catalogue follows the server's bag.
  void UpdateNetInfo(const Internet::Data::PlayerInfo& info);
  void AddNetInfo(const Internet::Data::ItemAddInfo& info);
  void RemoveNetInfo(const Internet::Data::ItemRemoveInfo& info);

  // See ActorAnimationData.
  const std::vector<engine::Ref<engine::AnimationClip>>& GetActorAnimations(const std::string& name) const;
  const std::vector<engine::Ref<engine::AnimationClip>>& GetSkillAnimations() const;

  DESCRIBED(StaticDataUtils)
};
