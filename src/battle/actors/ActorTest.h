#pragma once
// A test scene's mecha and its sparring partner.
#include "battle/actors/ActorStats.h"
#include "engine/scene/Component.h"

namespace engine {
class AnimationClip;
class BehaviorTree;
}  // namespace engine

class AIActor;

// Beside a PlayerActor with bDebug: gives it hand-picked parts, stats and buffs. While it lives, that is the player.
class ActorTest : public engine::Component {
 public:
  static inline engine::Ref<ActorTest> Instance;  // the last one that woke

  std::vector<engine::Ref<engine::SceneObject>> TestParts, WeaponObject;
  engine::Ref<engine::SceneObject> HairObject;
  std::vector<engine::Ref<engine::AnimationClip>> AnimationClips;
  std::vector<int> TestBuffIDs;
  BattleActorProperty Property;
  engine::Ref<engine::SceneObject> obj;  // content may name it; nothing reads it

  engine::Ref<engine::BehaviorTree> BTree;

  // Builds the avatar, starts the tree and has AITest place its monster.
  void Init();

 protected:
  void OnWake() override;

  DESCRIBED(ActorTest)
};

// Places one monster where it stands. P pauses the monster's tree, and C lets it go on.
class AITest : public engine::Component {
 public:
  static inline engine::Ref<AITest> Instance;

  engine::Ref<AIActor> TestAITarget;
  engine::Ref<engine::SceneObject> AIAttackLine, ShootRangePerfab;  // content may name them; nothing reads them

  engine::Ref<engine::BehaviorTree> Tree;

  void Init();

 protected:
  void OnWake() override { Instance = this; }
  void OnFrame() override;

  DESCRIBED(AITest)
};
