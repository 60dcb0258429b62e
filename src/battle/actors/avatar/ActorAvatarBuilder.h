#pragma once
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

struct ActorPart;
struct PlayerShowPartEvent;

// Assembles the mecha on one skeleton, beside itself: armor shares the bones, a weapon or a headdress hangs on one.
class ActorAvatarBuilder : public Holder<> {
 public:
  using Model = engine::Ref<engine::SceneObject>;

  Model AvatarObjectPrefab;                        // the skeleton and what animates it
  engine::Ref<engine::Transform> AvatarTransform;  // its world pose is the avatar's local one
  float OffseY = 0;                                // the avatar's height without that
  float effectShowDelay = 0.6f;                    // seconds until a part's effects come

  Model target;                      // the avatar; made once
  std::vector<Model> AvatarObjects;  // what was put on it

  // Adds the parts to those that it wears. With `isShow` the weapon is the model for the menus.
  Model BuildAvatar(const std::vector<engine::Shared<ActorPart>>& parts, bool isShow);
  // The bare avatar stays.
  void ClearAvatar();
  // Another avatar, from templates.
  Model TestAvatar(const std::vector<Model>& parts, const std::vector<Model>& weapons, Model hair);

  void Attach2Bone(Model obj, Model avatar, bool worldPositionStays);
  void BuildBodyAvatar(Model obj, Model avatar);
  void RemoveBipBone(Model obj);
  void RebuildSpringBone(Model avatar);
  // The effects that are configured for that part's template.
  void AttachEffectToBone(Model m);

 protected:
  void OnStart() override;

 private:
  void PutOn(ActorPart& part, bool isShow);
  void PlaceAvatar();
  void OnShowPart(const PlayerShowPartEvent& event);

  Holdings pendingEffects_;
  engine::RoutineHandle delayRestore_;
  float usualDelay_ = 0;

  DESCRIBED(ActorAvatarBuilder)
};
