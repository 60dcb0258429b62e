#pragma once
// Random points that keep their distance from each other.
#include "battle/ai/MonsterTask.h"

// Plays an effect at points all over the room, one after the other; none at all when they do not fit.
class RandomPointByMap : public MonsterTask {
 public:
  engine::SharedObject Effect;
  engine::SharedInt PointCount;
  engine::SharedFloat IntervalRadius;  // between two points, at least
  engine::SharedFloat IntervalMap;     // from the room's edges
  engine::SharedFloat EffectTime, EffectDelay;

 protected:
  void Begin() override;

 private:
  std::optional<engine::Vector2> DrawApartFrom(const std::vector<engine::Vector2>& taken) const;

  DESCRIBED(RandomPointByMap)
};

// Draws a point near the player, if possible apart from those of the list, and adds it to them.
class GetPlayerNearbyPos : public MonsterTask {
 public:
  engine::SharedFloat range = 1;
  engine::SharedVector3 resultPos;
  engine::SharedVector2List pointList;
  float distance = 1;

 protected:
  void Begin() override;

  DESCRIBED(GetPlayerNearbyPos)
};
