#pragma once
// One emission of a drop, by the way that it is shown.
#include "battle/flow/drops/ItemObject.h"
#include "battle/flow/drops/ItemObjectEmitter.h"
#include "net/game/messages/Enumerations.h"

namespace engine {
class Sprite;
}

namespace Internet::Data {
struct Armor;
}

// Splits an amount into pieces, and lets each fall to the floor on a carrier of its own. They land on one point, and
// are seen in a ring around it.
class EmitterSystem {
 public:
  virtual ~EmitterSystem() = default;

  // Gives the pieces.
  std::vector<engine::Ref<engine::SceneObject>> Emitter(const ItemObjectEmitter& emitter, engine::Vector3 pos,
                                                        int count) const;
  // The pieces' values: each at least 1, and `count` in all.
  static std::vector<int> GetRandValue(int count, EmitterRandConfig config);
  // The nearest walkable place within reach, or else the place itself.
  static engine::Vector2 FixTargetDropPos(engine::Vector3 pos);

 protected:
  // `name` is for the carriers. Throws when there is no such template.
  EmitterSystem(std::string name, const std::string& templateName, DropItemType type);

  virtual void Prepare(ItemObject& piece) const = 0;
  // What happens when the piece has landed.
  virtual engine::Callback<> Landing(ItemObject& piece) const = 0;

 private:
  ItemObject& InstantiateTarget(int value) const;
  void DoAnimation(ItemObject& piece, const ItemObjectEmitter& emitter, engine::Vector3 pos) const;

  std::string name_;
  engine::Ref<engine::SceneObject> template_;
  DropItemType type_;
};

// An icon above the glow of its quality. It can be taken once it has landed.
class EmitterSystem2D : public EmitterSystem {
 protected:
  EmitterSystem2D(const std::string& icon, Internet::Data::QUALITY quality, DropItemType type);

  void Prepare(ItemObject& piece) const override;
  engine::Callback<> Landing(ItemObject& piece) const override;

 private:
  engine::Ref<engine::Sprite> icon_;
  Internet::Data::QUALITY quality_;
};

class Item2DEmitterSystem : public EmitterSystem2D {
 public:
  explicit Item2DEmitterSystem(const Vantrel::Data::Model::ItemData& item);
};

// For all four slots. Throws for an armor that the resource table lacks.
class ArmorEmitterSystem : public EmitterSystem2D {
 public:
  explicit ArmorEmitterSystem(const Internet::Data::Armor& armor);
};

// A turning model, which can be taken at once, and plays its clip when it has landed.
class Item3DEmitterSystem : public EmitterSystem {
 public:
  explicit Item3DEmitterSystem(const Vantrel::Data::Model::ItemData& item);

 protected:
  void Prepare(ItemObject& piece) const override;
  engine::Callback<> Landing(ItemObject& piece) const override;
};
