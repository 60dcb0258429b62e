#pragma once
#include "data/player/ActorPart.h"
#include "engine/base/Dictionary.h"

namespace Internet::Data {
struct ItemAddInfo;
struct ItemRemoveInfo;
struct PlayerInfo;
}  // namespace Internet::Data

// The catalogue of which the bag's parts are copies: at first the tables' armor and weapons, after the login the
// server's. A part that has no row in the resource table has no model; armor for no slot is left out.
class ActorPartStaticData {
 public:
  std::vector<engine::Shared<ActorPart>> StaticActorPartDatas;
  // The tables' starting equipment. It outlasts ReLoad, because it fills the slots that the server leaves empty.
  std::vector<engine::Shared<ActorPart>> InitialStaticActorPartDatas;

  // Appends the tables' armor, then their weapons. Both log an error for each part without a resource row.
  void Load();
  void ReLoad(const Internet::Data::PlayerInfo& info);

  void AddInfo(const Internet::Data::ItemAddInfo& info);
  void RemoveInfo(const Internet::Data::ItemRemoveInfo& info);

  // Both give none when there is no such part. The starting equipment is searched first.
  engine::Shared<ActorPart> GetActor(int64_t id) const;
  engine::Shared<ActorPart> GetActorByIdx(int idx) const;
  // All that GetActor finds, for one who asks for many.
  engine::Dictionary<int64_t, engine::Shared<ActorPart>> ById() const;

  DESCRIBED(ActorPartStaticData)
};
