#pragma once
#include "engine/base/async/Task.h"
#include "engine/scene/Component.h"

// A room's floor, at height 0: x runs from -roomWidth / 2 to roomWidth / 2, z from 0 to roomLength.
class PTRoomCtrl : public engine::Component {
 public:
  engine::Ref<engine::Transform> SpawnPlayerPoint;
  engine::Vector2 Size;  // in whole units, for the camera's zones
  float roomLength = 22, roomWidth = 11;
  float bottomOffse = 0.5f;  // how far the player may step over the near edge

  float Area() const { return roomLength * roomWidth; }
  engine::Vector3 Center() const { return {0, 0, roomLength / 2}; }
  // The dead zone around the floor, in which an actor still counts as on the map.
  float DetectBoundLength() const;
  float DetectBoundWidth() const;

  // With the dead zone, or with those margins.
  bool CheckIsOnMap(engine::Vector2 point) const;
  bool CheckIsOnMap(float x, float z) const;
  bool CheckIsOnMap(float x, float z, float extraWidth, float extraLength) const;
  // Whether a circle has space there. Only the second minds the near edge.
  bool CheckPointIsOnMap(float x, float z, float circle) const;
  bool CheckIsOverGround(float x, float z, float circle) const;
  bool CheckIsOverMap(float x, float z) const;
  bool CheckIsOverBox(float x, float z, float offset) const;

  // Pulled inside the side walls and the near edge.
  engine::Vector3 GetLegalWithMap(engine::Vector3 position, float margin) const;
  // Where the way leaves the walkable floor, or else its end.
  engine::Vector3 GetPosOnMeshWithRay(engine::Vector3 start, engine::Vector3 end) const;
  // Random points: any, and one that is walkable and free of obstacles. The centre when none is found.
  engine::Vector3 GetPosOnMap(float margin) const;
  engine::Task<engine::Vector3> RandonPosOnMap(float margin);

  DESCRIBED(PTRoomCtrl)
};
