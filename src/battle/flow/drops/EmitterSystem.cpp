/*
 * Turns an amount into dropped pieces that fly to the floor. Emitter splits the amount with
 * GetRandValue, makes each piece on its own carrier, lets the subclass dress it in Prepare, and
 * starts the flight in DoAnimation, which calls the subclass's Landing at the end. The subclasses
 * differ in the template, in Prepare and in Landing. The template is loaded and checked once in
 * the constructor, so one system can emit repeatedly.
 */
#include "battle/flow/drops/EmitterSystem.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/EquipTables.h"
#include "data/design/items/ItemRows.h"
#include "data/helpers/ConfiguredEffects.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/system/Random.h"
#include "engine/navigation/NavMesh.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/tween/TransformTweens.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/values/Cells.h"
#include "net/game/messages/equipment/ArmorMessages.h"

using namespace engine;
using Internet::Data::Armor;
using Vantrel::Data::Model::ItemData;

namespace {

constexpr float LandingReach = 1.5f;
constexpr float GlowScale = 0.75f;
constexpr float RingRadius = 0.85f;

std::string IconOf(const Armor& armor) {
  const std::string name = armor.Name.value_or("");
  const auto row = Vantrel::Data::LocalData().ResourceConfig->GetInfo(name);
  // This runs while the base class's arguments are worked out, so an unknown armor fails before
  // any template or sprite is loaded.
  if (!row) throw std::invalid_argument("the resource table lacks the dropped armor " + name);
  return row->IconName;
}

}  // namespace

EmitterSystem::EmitterSystem(std::string name, const std::string& templateName, DropItemType type)
    : name_(std::move(name)),
      template_(GameHelper::LoadResource<SceneObject>(ResourceType::DropItem, templateName)),
      type_(type) {
  // Checked here because InstantiateTarget uses the ItemObject without asking.
  if (!template_ || !template_->GetComponent<ItemObject>())
    throw std::invalid_argument("there is no drop template with an ItemObject named \"" + templateName + '"');
}

std::vector<Ref<SceneObject>> EmitterSystem::Emitter(const ItemObjectEmitter& emitter, Vector3 pos, int count) const {
  const std::vector<int> values = GetRandValue(count, emitter.RandConfig);
  // The ring's first angle affects only the looks and is drawn aside, while the values in
  // GetRandValue come from the battle's own random numbers. Three pieces then stand 120 degrees
  // apart, and a single one stays in the middle.
  float way = Random::Aside().Range(0.0f, 360.0f);
  std::vector<Ref<SceneObject>> pieces;
  for (const int value : values) {
    ItemObject& piece = InstantiateTarget(value);
    Prepare(piece);
    if (values.size() > 1) piece.ShowAside(Quaternion::Euler(0, way, 0) * Vector3{0, 0, RingRadius}, emitter.time);
    way += 360.0f / static_cast<float>(values.size());
    DoAnimation(piece, emitter, pos);
    pieces.push_back(piece.Owner());
  }
  return pieces;
}

std::vector<int> EmitterSystem::GetRandValue(int count, EmitterRandConfig config) {
  // Min_Value and Max_Value bound the number of pieces, not their values. An amount of 3 with a
  // minimum of 5 gives 1, 1, 1, and zero or less gives no pieces.
  if (count <= config.Min_Value) return std::vector<int>(std::max(count, 0), 1);
  std::vector<int> values;
  int remaining = count;
  for (int toMake = Random::Range(config.Min_Value, std::min(config.Max_Value, count) + 1); toMake > 0; --toMake) {
    int value = remaining;
    if (toMake > 1) {
      const int drawn = Random::Range(1, remaining / 2);
      // Enough must remain for each later piece to get at least 1; a draw that would take too much
      // is replaced by 1. With 10 in 3 pieces, a draw of 4 leaves 6, a draw of 2 leaves 4, and the
      // last piece takes those 4. With 8 pieces a first draw of 4 fails, as 4 + 8 is more than 10.
      value = drawn + toMake <= remaining ? drawn : 1;
    }
    values.push_back(value);
    remaining -= value;
  }
  return values;
}

// Searches from floor level, whatever the height of `pos`. The y of the result is the world's z.
Vector2 EmitterSystem::FixTargetDropPos(Vector3 pos) {
  const Vector3 walkable = NavMesh::SamplePosition(pos.WithY(0), LandingReach);
  return (walkable.IsFinite() ? walkable : pos).XZ();
}

ItemObject& EmitterSystem::InstantiateTarget(int value) const {
  const Ref<SceneObject> carrier = SceneObject::Create("EmitterParent_" + name_);
  ItemObject& piece = *Instantiate(template_, carrier->GetTransform())->GetComponent<ItemObject>();
  piece.Type = type_;
  // The value is kept on the InsideItem; a template without one yields a piece that carries no
  // amount.
  if (const auto usable = piece.GetComponentInChildren<InsideItem>()) {
    usable->HasUsed = false;
    usable->value = value;
  }
  return piece;
}

// Moves the carrier and not the piece, which leaves the piece's local place free for ShowAside. X
// and z share a curve, so the path is straight when seen from above, while y follows its own down
// to 0. The tweens take equally long, so Landing needs to hang on only one of them.
void EmitterSystem::DoAnimation(ItemObject& piece, const ItemObjectEmitter& emitter, Vector3 pos) const {
  const CurveData& curves = StaticDataUtils::Instance()->GameBaseData->CurveData;
  const Ref<Transform> carrier = piece.GetTransform().Parent();
  const Vector2 landing = FixTargetDropPos(pos);
  carrier->SetPosition(pos.WithY(emitter.height));
  Tweens::MoveX(carrier, landing.x, emitter.time).SetEase(curves.ItemEmitterXCurve->animationCurve);
  Tweens::MoveZ(carrier, landing.y, emitter.time).SetEase(curves.ItemEmitterXCurve->animationCurve);
  Tweens::MoveY(carrier, 0, emitter.time).SetEase(curves.ItemEmitterYCurve->animationCurve).OnComplete(Landing(piece));
}

EmitterSystem2D::EmitterSystem2D(const std::string& icon, Internet::Data::QUALITY quality, DropItemType type)
    : EmitterSystem(icon, "P_2DItem", type), icon_(GameHelper::LoadIconSprite(icon)), quality_(quality) {}

// The template must have the children Effect_Parent and IconRenderer, as both are used without a
// check.
void EmitterSystem2D::Prepare(ItemObject& piece) const {
  Transform& root = piece.GetTransform();
  Transform& glow = Instantiate(GameHelper::GetDropItemEffect(quality_), root.Find("Effect_Parent"))->GetTransform();
  glow.SetLocalScale(Vector3::One * GlowScale);
  glow.SetLocalPosition(Vector3::Zero);
  root.Find("IconRenderer")->GetComponent<SpriteRenderer>()->Sprite = icon_;
  piece.IsRotate = false;
}

Callback<> EmitterSystem2D::Landing(ItemObject& piece) const {
  return {&piece, [&piece] { piece.IsDoneAnimation = true; }};
}

Item2DEmitterSystem::Item2DEmitterSystem(const ItemData& item)
    : EmitterSystem2D(item.Icon, GameHelper::GetItemQuality(item.ItemQuality),
                      static_cast<DropItemType>(item.ItemInUse)) {}

ArmorEmitterSystem::ArmorEmitterSystem(const Armor& armor)
    : EmitterSystem2D(IconOf(armor), armor.Quality, DropItemType::Collectable_NoUse) {}

// The model's name serves both for the carriers and as the template to load.
Item3DEmitterSystem::Item3DEmitterSystem(const ItemData& item)
    : EmitterSystem(item.Model, item.Model, static_cast<DropItemType>(item.ItemInUse)) {}

// Set before the flight begins, so Landing has only the clip left to start.
void Item3DEmitterSystem::Prepare(ItemObject& piece) const { piece.IsDoneAnimation = piece.IsRotate = true; }

Callback<> Item3DEmitterSystem::Landing(ItemObject& piece) const {
  const auto playClip = [&piece] {
    // A model without a ClipPlayer simply lands.
    if (const auto clips = piece.GetComponentInChildren<ClipPlayer>()) clips->Play();
  };
  return {&piece, playClip};
}
