#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class AnimationClip;
class ClipPlayer;
}  // namespace engine

class FireBase;
struct CreatAILockEvent;
struct StrongestVoiceNoteEvent;

// A pooled turret that a script sets down. It turns its cone of sound to the monster that the player aims at, and
// answers the strongest note with a blast. It goes when its time is up, and with its room.
class Loudspeaker : public Holder<> {
 public:
  engine::Ref<FireBase> Fire;
  engine::Ref<engine::Transform> RotateParent;  // its head
  engine::Ref<engine::ClipPlayer> Anim;

  engine::Ref<engine::SceneObject> Target;
  float AngleSpeed = 0;         // degrees a second
  bool Enable = false;          // it takes targets and answers notes
  engine::Callback<> OnRemove;  // called once

  // Gives Fire, for the script to start.
  engine::Ref<FireBase> Init(float lifeTime, float angleSpeed);
  void AttackStart() { Enable = true; }
  void SetTarget(engine::Ref<engine::SceneObject> target);
  void SetFlameConfig(float range, float angle, float atkSpeed);
  // "start", "atk" or "die". None when it has no such clip.
  engine::Ref<engine::AnimationClip> PlayAnim(const std::string& aniName);

  // Returns to the pool after its "die" clip, or at once. Both do nothing to one that is removed.
  void Remove();
  void RemoveWithClear();

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  engine::Routine Live(float lifeTime);
  engine::Routine Die(float seconds);
  bool IsRemoved() const;
  void ShutDown();
  void OnLock(const CreatAILockEvent& event);
  void OnNote(const StrongestVoiceNoteEvent& event);

  Holdings forThisUse_;
  bool isRemoved_ = false;

  DESCRIBED(Loudspeaker)
};
