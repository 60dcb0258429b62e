/*
 * Builds a dressed avatar out of part templates. BuildAvatar creates the skeleton object on first
 * use, puts on each part, gathers the spring bones, places the avatar and then schedules the
 * effects. What is put on goes into AvatarObjects, and waits for effects go into pendingEffects_,
 * so ClearAvatar can strip the avatar and keep its skeleton for the next outfit. An event about a
 * part's show lengthens the effect delay for a short while, so effects appear after the show.
 */
#include "battle/actors/avatar/ActorAvatarBuilder.h"

#include "battle/actors/avatar/ActorAnimation.h"
#include "battle/actors/avatar/BoneBinders.h"
#include "battle/objects/parts/Mark.h"
#include "data/config/StaticDataUtils.h"
#include "data/player/ActorPart.h"
#include "engine/animation/springs/SpringBones.h"
#include "engine/base/types/Describe.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/looks/AvatarUtils.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;
using Model = ActorAvatarBuilder::Model;

void ActorAvatarBuilder::OnStart() { held_.Listen(On<&ActorAvatarBuilder::OnShowPart>(this)); }

Model ActorAvatarBuilder::BuildAvatar(const std::vector<Shared<ActorPart>>& parts, bool isShow) {
  if (!target) {
    target = Instantiate(AvatarObjectPrefab);
    target->SetName("AvatarObject");
    target->SetTag("Player");
    target->AddComponent<Mark>()->type = MarkType::MainScenePlayer;
  }
  std::vector<Model> worn;
  for (const Shared<ActorPart>& part : parts) {
    if (!part || !part->Prefab()) continue;
    PutOn(*part, isShow);
    // Keeps the template, not the instance, because effects are looked up by the template's name.
    // A weapon shown by its menu model thus still gets the effects of its ordinary one.
    worn.push_back(part->Prefab());
  }
  // Needs the parts in place, as it collects the spring bones and colliders that came with them.
  RebuildSpringBone(target);
  PlaceAvatar();
  // By then a show of the new part has said how long its effects must wait.
  const auto addEffects = [this, worn] {
    for (const Model& model : worn) AttachEffectToBone(model);
  };
  // The delay is read when this wait ends, not now. If a show of 3.5 seconds is announced
  // meanwhile, the effects come after about 3.6 seconds; with the usual 0.6 they come after about
  // 0.7.
  pendingEffects_.Keep(GameHelper::Wait(0.1f, {this, addEffects}));
  return target;
}

void ActorAvatarBuilder::PutOn(ActorPart& part, bool isShow) {
  const bool isWeapon = part.PartType == PartType::Weapon;
  // Falls back to the ordinary model when no menu model of that name can be loaded.
  const Model twin = isWeapon && isShow ? GameHelper::LoadPlayerPart(part.Prefab()->Name() + "_Show") : nullptr;
  // Listed before it is attached, so ClearAvatar removes it even if it finds no bone.
  const Model worn = AvatarObjects.emplace_back(Instantiate(twin ? twin : part.Prefab()));
  if (!isWeapon && part.PartType != PartType::Headdress) return BuildBodyAvatar(worn, target);
  Attach2Bone(worn, target, false);
  // The animation hides and shows the weapon during a part's show, so it needs the new instance
  // after each change.
  if (const Ref<ActorAnimation> animation = target->GetComponent<ActorAnimation>(); animation && isWeapon) {
    animation->weapon = worn;
  }
}

void ActorAvatarBuilder::PlaceAvatar() {
  Transform& place = target->GetTransform();
  place.SetParent(GetTransform().Parent(), Keep::LocalPose);
  // With a reference pose, every build also undoes a turn of the avatar. Without one only the
  // position is set and the rotation stays.
  if (AvatarTransform) {
    place.SetLocalPosition(AvatarTransform->Position());
    place.SetLocalRotation(AvatarTransform->Rotation());
  } else {
    // Zeroed first, since doing it last would erase the height.
    place.SetLocalPosition(Vector3::Zero);
    ExtensionMethods::SetPositionY(place, OffseY);
  }
}

void ActorAvatarBuilder::ClearAvatar() {
  // Gives up waiting effects before the parts go, so those of the old outfit do not turn up on the
  // next one.
  pendingEffects_.Release();
  for (const Model& object : std::exchange(AvatarObjects, {})) {
    // An entry can be gone already, for example an effect that hung on a part removed earlier in
    // this loop.
    if (!object) continue;
    // Destroy, unlike DestroyNow, need not act at once, and a new outfit may be built in the same
    // frame; hiding keeps the old one from showing with it.
    object->SetActive(false);
    object->Destroy();
  }
}

Model ActorAvatarBuilder::TestAvatar(const std::vector<Model>& parts, const std::vector<Model>& weapons, Model hair) {
  const Model avatar = Instantiate(AvatarObjectPrefab, GetTransform().Parent());
  for (const Model& part : parts) {
    if (part) BuildBodyAvatar(Instantiate(part), avatar);
  }
  for (const Model& weapon : weapons) Attach2Bone(Instantiate(weapon), avatar, false);
  if (hair) Attach2Bone(Instantiate(hair), avatar, false);
  RebuildSpringBone(avatar);
  return avatar;
}

void ActorAvatarBuilder::Attach2Bone(Model obj, Model avatar, bool worldPositionStays) {
  const Ref<BoneBinder> binder = obj->GetComponent<BoneBinder>();
  if (!binder) return Log::Error("cannot get bone binder from " + obj->Name());
  binder->Attach(avatar, worldPositionStays);
}

void ActorAvatarBuilder::BuildBodyAvatar(Model obj, Model avatar) {
  // Rigid pieces move to the avatar's bones first, because any that sit below the part's own
  // skeleton would be destroyed with it at the end. They no longer hang below the part afterwards,
  // so they are listed on their own for removal.
  for (const Ref<ActorUnitBoneBinder>& unit : obj->GetComponentsInChildren<ActorUnitBoneBinder>()) {
    unit->AttachToBone(avatar);
    AvatarObjects.push_back(unit->Owner());
  }
  const std::vector<Ref<SkinnedMeshRenderer>> skins = obj->GetComponentsInChildren<SkinnedMeshRenderer>();
  for (const Ref<SkinnedMeshRenderer>& skin : skins) {
    // Skins are bound to the avatar's bones before the part's own are removed. A skin with this
    // tag is left as it is.
    if (!skin->Owner().HasTag("DisableSkinMeshAutoSet")) AvatarUtils::ShareSkeletonInstanceWith(skin, avatar);
  }
  // A part made only of rigid pieces has nothing left to draw from here, so it is not moved below
  // the avatar.
  if (!skins.empty()) {
    obj->GetTransform().SetParent(avatar->GetTransform(), Keep::LocalPose);
    obj->GetTransform().SetLocalPosition(Vector3::Zero);
  }
  RemoveBipBone(obj);
}

void ActorAvatarBuilder::RemoveBipBone(Model obj) {
  // At once, or the next part could find one of these bones in place of the avatar's.
  if (const Ref<Transform> skeleton = obj->GetTransform().Find("Bip001")) skeleton->Owner().DestroyNow();
}

void ActorAvatarBuilder::RebuildSpringBone(Model avatar) {
  const Ref<SpringManager> manager = avatar->GetComponent<SpringManager>();
  const std::vector<Ref<SpringBone>> bones = avatar->GetComponentsInChildren<SpringBone>();
  const std::vector<Ref<SpringCollider>> colliders = avatar->GetComponentsInChildren<SpringCollider>();
  // Without any spring bones the manager keeps its former list.
  if (manager && !bones.empty()) manager->Bones = bones;
  // Each bone gets the colliders of the whole avatar, so cloth of one part can also meet the body
  // of another.
  for (const Ref<SpringBone>& bone : bones) bone->Colliders = colliders;
}

void ActorAvatarBuilder::AttachEffectToBone(Model m) {
  for (const PlayerSuitEffectData& effect :
       StaticDataUtils::Instance()->EffectConfigData->GetPlayerPartEffect(m->Name())) {
    const Ref<Transform> node = AvatarUtils::FindChildRecursion(target->GetTransform(), effect.effectChildPos);
    // A missing node costs only this effect; the others are still added.
    if (!node) {
      Log::Error("特效装载错误！ 未找到指定子节点 " + effect.effectChildPos + " 的对象，请检查！");
      continue;
    }
    const auto add = [this, effect, node] {
      // Checked again after the wait, as the node may belong to a part that was taken off
      // meanwhile.
      if (!node) return;
      const Model shown = AvatarObjects.emplace_back(Instantiate(effect.effectPrefab, node));
      shown->GetTransform().SetLocalEulerAngles(effect.referenceRotation);
    };
    pendingEffects_.Keep(GameHelper::Wait(effectShowDelay, {this, add}));
  }
}

void ActorAvatarBuilder::OnShowPart(const PlayerShowPartEvent& event) {
  Log::Info("展示动画开始，时间：{0}", event.showTime);
  // A second event within the 0.2 seconds finds the long delay in effect. Saving it then would
  // make it permanent, so the usual one is saved only when no restore is pending.
  if (!delayRestore_.IsRunning()) usualDelay_ = effectShowDelay;
  effectShowDelay = event.showTime;
  // Longer than the 0.1 seconds that BuildAvatar waits, so its effects read the long delay before
  // the usual one returns.
  delayRestore_ = GameHelper::Wait(0.2f, {this, [this] { effectShowDelay = usualDelay_; }}, delayRestore_);
}

DESCRIBE(ActorAvatarBuilder) {
  using T = ActorAvatarBuilder;
  type.Inherits<Component>()
      .Fields<&T::AvatarObjectPrefab, &T::AvatarTransform, &T::OffseY, &T::effectShowDelay>()
      .State<&T::target, &T::AvatarObjects>()
      .Methods<&T::BuildAvatar, &T::ClearAvatar, &T::TestAvatar, &T::Attach2Bone, &T::BuildBodyAvatar,
               &T::RemoveBipBone, &T::RebuildSpringBone, &T::AttachEffectToBone>();
}
