#pragma once
// The pieces that a level is put together from. A template's origin is where it is entered, and it extends along z.
#include "engine/scene/Component.h"

namespace engine {
class Collider;
}

namespace Morrowgate::LevelGen {

class LevelGenerator;

using TagList = std::vector<std::string>;

// Each of its descendants is a spot where the level may go on, and faces that way.
class Exits : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> ExitSpots() const;

  DESCRIBED(Exits)
};

// A spot that has tags of its own for what comes next.
class AdvancedExit : public engine::Component {
 public:
  TagList CreatesTags;

  DESCRIBED(AdvancedExit)
};

// The room that a piece claims: the colliders on and below this object, with a margin of 1 all round that is taken off
// their scales once the level stands.
class Bounds : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Collider>> Colliders() const;

  DESCRIBED(Bounds)
};

// Closes an exit.
class DeadEnd : public engine::Component {
 public:
  engine::Ref<LevelGen::Bounds> Bounds;

  DESCRIBED(DeadEnd)
};

class Door : public engine::Component {
 public:
  TagList Tag1s, Tag2s;  // of the sections before and behind it
  engine::Ref<engine::Transform> ExitTransdorm;

  DESCRIBED(Door)
};

DESCRIBED_ENUM(SectionType, Room, Corridor);

class Section : public engine::Component {
 public:
  LevelGen::SectionType SectionType = LevelGen::SectionType::Room;
  TagList Tags;         // the first is the main one
  TagList CreatesTags;  // of what may be attached; without any, its exits stay open
  engine::Ref<LevelGen::Exits> Exits;
  engine::Ref<LevelGen::Bounds> Bounds;
  int DeadEndChance = 0;  // percent, for each exit

  engine::Ref<LevelGen::LevelGenerator> LevelGenerator;
  int order = 0;  // its depth, from 1
  std::vector<engine::Ref<engine::SceneObject>> DeadEnds, Doors;
  std::vector<engine::Ref<engine::Transform>> LastExits;  // what it hangs on
  std::vector<engine::Ref<Section>> LastSections;
  int ExitsCount = 0;  // that were dealt with
  int Idx = -1;        // among the rooms, from 1
  int CreatedIdx = 0;
  std::vector<int> BranchIdx;  // its places in the generator's CreatedIdxs

  DESCRIBED(Section)
};

}  // namespace Morrowgate::LevelGen
