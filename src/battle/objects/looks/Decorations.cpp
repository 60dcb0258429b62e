#include "battle/objects/looks/Decorations.h"

#include "engine/base/types/Describe.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/textures/Texture.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void SpawnDecoration::OnEnable() {
  if (when != 生成时机::每次激活时) return;
  spawned.clear();
  for (const Ref<SceneObject>& original : templates) {
    Transform& decoration = spawned.emplace_back(ObjectPool::Instance().GetObj(original))->GetTransform();
    decoration.SetParent(GetTransform());
    decoration.SetLocalPosition(Vector3::Zero);
  }
}

void SpawnDecoration::OnDisable() {
  if (!destroysWhenDisabled) return;
  for (const Ref<SceneObject>& decoration : spawned) {
    if (decoration) decoration->Destroy();
  }
}

void DecorationFloat::OnStart() {
  if (const Ref<Transform> parent = GetTransform().Parent()) target = parent->Owner();
  GetTransform().SetParent(nullptr);
}

void DecorationFloat::OnFrame() {
  if (!target) return Owner().Destroy();
  Transform &own = GetTransform(), &followed = target->GetTransform();
  if (followsFacing) own.SetRotation(Lerp(own.Rotation(), followed.Rotation(), (100 - turnDrag) / 500));
  const Vector3 way = followed.Position() + offset - own.Position();
  own.Translate(moveDrag == 0 ? way : way / (moveDrag * moveDrag) * 100, Space::World);
}

void EyesFollowHead::OnStart() {
  material = GetTransform().Parent()->Find(eyesNodeName)->GetComponent<MeshRenderer>()->OwnMaterial();
  oldTexture = material->MainTexture();
  material->SetMainTexture(newTexture);
}

void EyesFollowHead::OnDisable() {
  const auto nameOf = [](Ref<Texture> texture) { return texture ? texture->Name : ""; };
  if (!oldTexture) return Log::Warning("EyesFollowHead：还原失败，找不到{0}", nameOf(oldTexture));
  if (material) material->SetMainTexture(oldTexture);
  Log::Info("EyesFollowHead：{0}还原为{1}", nameOf(newTexture), nameOf(oldTexture));
}

DESCRIBE(SpawnDecoration) {
  using T = SpawnDecoration;
  type.Inherits<Component>()
      .Field<&T::when>("在什么时候触发")
      .Field<&T::templates>("需要生成的装饰物集合")
      .Field<&T::destroysWhenDisabled>("挂点不存在时销毁")
      .Field<&T::spawned>("已生成的装饰物集合");
}

DESCRIBE(DecorationFloat) {
  using T = DecorationFloat;
  type.Inherits<Component>()
      .Field<&T::target>("跟随目标")
      .Field<&T::followsFacing>("跟随朝向")
      .Field<&T::turnDrag>("旋转阻力")
      .Field<&T::moveDrag>("位移阻力")
      .Field<&T::offset>("偏移坐标");
}

DESCRIBE(EyesFollowHead) {
  using T = EyesFollowHead;
  type.Inherits<Component>().Fields<&T::newTexture, &T::eyesNodeName>().State<&T::material, &T::oldTexture>();
}
