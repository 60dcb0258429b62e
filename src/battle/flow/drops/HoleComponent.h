#pragma once
// Timed pickups: scripts ask for an item and a cooldown, and hear when the player has picked one up.
#include "battle/flow/drops/ItemObject.h"
#include "engine/base/Nullable.h"
#include "framework/core/Holder.h"

namespace Vantrel::Data::Model {
struct ItemData;
}

// One kind of them. At most one of its pickups lies about.
struct Hole {
  using Row = engine::Shared<Vantrel::Data::Model::ItemData>;
  using UseAction = engine::Callback<const engine::Value&>;

  Row Data;
  UseAction Action;  // is given Self
  engine::Value Self;
  float CD = 0;
  float CDtemp = 0;    // seconds until the next one
  bool bHave = false;  // one is out, or it is stopped

  Hole() = default;
  Hole(Row data, float cd, UseAction action, engine::Value self);

  // The next one comes at once.
  void Reset();
  // None comes.
  void Clear();

  DESCRIBED(Hole)
};

// The pickup itself. It goes when the room is cleared.
class HoleItem : public Holder<>, public InsideItem {
 public:
  engine::Shared<Hole> hole;
  float LifeTime = 0;  // without end unless positive
  float timer = 0;

  void SetLifeTime(float seconds) { LifeTime = seconds; }
  // Goes unused, and lets the cooldown run.
  void OnRemove();

 protected:
  void TakeEffect() override;
  void OnWake() override;
  void OnFrame() override;

 private:
  void Kill(const struct RoomClearEvent&) { OnRemove(); }

  DESCRIBED(HoleItem)
};

// Puts them out, from a room's start until it is cleared.
class HoleComponent : public Holder<> {
 public:
  std::vector<engine::Shared<Hole>> holeList;
  int randomCount = 3;  // places drawn for each pickup
  float offce = 0.5f;   // their margin from the room's edges

  // Its first pickup comes after one cooldown. Like the next, it throws for an unknown item.
  void AddOneHole(int itemId, float cd, Hole::UseAction action, engine::Value self);
  // An entry that is not listed, for UpdateOneHole.
  engine::Shared<Hole> SetOneHole(int itemId, Hole::UseAction action, engine::Value self) const;
  // These three mean the item's first entry, if it has one.
  engine::Shared<Hole> GetOneHole(int itemId) const;
  void RemoveOneHole(int itemId);
  // Writes the table's row itself, so every reader of that row sees it.
  void ChangeHoleQuality(int itemId, const std::string& quality);
  std::vector<engine::Shared<Hole>>& GetAllHole() { return holeList; }
  void ClearAllHole();
  void ResetAllHole();

  // Puts one pickup out now.
  engine::Ref<HoleItem> UpdateOneHole(engine::Shared<Hole> hole);
  // Of `count` random places, the second nearest to the player.
  engine::Vector3 GetHolePos(int count, float margin) const;

 protected:
  void OnWake() override;
  void OnFrame() override;
  void OnDestroy() override;

  DESCRIBED(HoleComponent)
};
