#include "battle/actors/ActorTest.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/avatar/ActorAvatarBuilder.h"
#include "data/config/PlayerAnimationData.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/input/Input.h"
#include "engine/scene/Instantiate.h"

using namespace engine;

void ActorTest::OnWake() {
  Instance = this;
  BTree = GetComponent<BehaviorTree>();
  if (BTree) BTree->SetEnabled(false);
}

void ActorTest::Init() {
  const Ref<SceneObject> avatar =
      GetComponentInChildren<ActorAvatarBuilder>()->TestAvatar(TestParts, WeaponObject, HairObject);
  if (const Ref<PlayerAnimationData> clips = avatar->GetComponent<PlayerAnimationData>()) {
    clips->SetAnimationGroup(AnimationClips);
    if (BTree) {
      BTree->SetVariable("AnimationTar", avatar);
      BTree->Play();
    }
  }
  if (AITest::Instance) AITest::Instance->Init();
}

void AITest::Init() {
  const Ref<AIActor> monster =
      Instantiate(TestAITarget, GetTransform().Position(), TestAITarget->GetTransform().Rotation());
  monster->bDebug = true;
  Tree = monster->GetComponent<BehaviorTree>();
}

void AITest::OnFrame() {
  if (!Tree) return;
  if (Input::KeyWentDown(KeyCode::P)) Tree->Pause();
  if (Input::KeyWentDown(KeyCode::C)) Tree->Play();
}

DESCRIBE(ActorTest) {
  using T = ActorTest;
  type.Inherits<Component>()
      .Fields<&T::TestParts, &T::WeaponObject, &T::HairObject, &T::AnimationClips, &T::TestBuffIDs, &T::Property,
              &T::obj>()
      .State<&T::BTree, &T::Instance>()
      .Methods<&T::Init>();
}

DESCRIBE(AITest) {
  using T = AITest;
  type.Inherits<Component>()
      .Fields<&T::TestAITarget, &T::AIAttackLine, &T::ShootRangePerfab>()
      .State<&T::Tree, &T::Instance>()
      .Methods<&T::Init>();
}
