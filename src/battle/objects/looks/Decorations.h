#pragma once
// What armor parts bring along. Content and scripts know some of the fields by the Chinese names beside them.
#include "engine/scene/Component.h"

namespace engine {
class Material;
class Texture;
}  // namespace engine

// Hangs a copy of each template on its object whenever that is enabled.
class SpawnDecoration : public engine::Component {
 public:
  DESCRIBED_ENUM(生成时机, 每次激活时);

  生成时机 when = 生成时机::每次激活时;                     // 在什么时候触发
  std::vector<engine::Ref<engine::SceneObject>> templates;  // 需要生成的装饰物集合
  bool destroysWhenDisabled = true;                         // 挂点不存在时销毁
  std::vector<engine::Ref<engine::SceneObject>> spawned;    // 已生成的装饰物集合

 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(SpawnDecoration)
};

// Leaves its parent and floats after it, a share of the way in each frame. It goes when that is gone.
class DecorationFloat : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> target;  // 跟随目标
  bool followsFacing = true;                // 跟随朝向
  float turnDrag = 80;                      // 旋转阻力, below 100
  float moveDrag = 20;                      // 位移阻力, from 10
  engine::Vector3 offset;                   // 偏移坐标

 protected:
  void OnStart() override;
  void OnFrame() override;

  DESCRIBED(DecorationFloat)
};

// On a headdress: gives the eyes beside it another texture until it is taken off.
class EyesFollowHead : public engine::Component {
 public:
  engine::Ref<engine::Texture> newTexture;
  std::string eyesNodeName = "Player_01_Base-Eyes";
  engine::Ref<engine::Material> material;
  engine::Ref<engine::Texture> oldTexture;

 protected:
  void OnStart() override;
  void OnDisable() override;

  DESCRIBED(EyesFollowHead)
};
