#include "framework/game/pool/ObjectPool.h"

#include "engine/scene/Scenes.h"
#include "framework/game/effects/Product.h"
#include "support/EngineTest.h"

using namespace engine;

class ObjectPoolTest : public GameTest {
 protected:
  Ref<SceneObject> Parked() {
    const Ref<SceneObject> object = SceneObject::Create("Shot");
    Pool.RecycleObj(object);
    return object;
  }

  ObjectPool& Pool = ObjectPool::Instance();
  Ref<SceneObject> Shot = SceneObject::CreateTemplate("Shot");
};

TEST_F(ObjectPoolTest, TheFirstParkedIsTakenFirstAndAFullListDestroys) {
  const Ref<SceneObject> first = Parked();
  EXPECT_EQ(first->Path(), "_objectPool_/Shot");
  EXPECT_FALSE(first->ActiveSelf());
  for (int i = 2; i < ObjectPool::maxCount; ++i) Parked();
  const Ref<SceneObject> parent = SceneObject::Create("Parent");
  std::vector<Ref<SceneObject>> children;
  for (int i = 0; i < 3; ++i) children.push_back(SceneObject::Create("Shot", parent->GetTransform()));
  Pool.RecycleAllChildren(parent);
  EXPECT_EQ(parent->GetTransform().ChildCount(), 0);
  Step();
  EXPECT_TRUE(children[0] && !children[1] && !children[2]);

  EXPECT_EQ(Pool.GetObj(Shot, parent->GetTransform()), first);
  EXPECT_TRUE(first->ActiveInHierarchy());
  EXPECT_EQ(first->Path(), "Parent/Shot");
}

TEST_F(ObjectPoolTest, AnObjectParkedTwiceIsHandedOutOnce) {
  const Ref<SceneObject> object = Parked();
  Pool.RecycleObj(object);
  EXPECT_EQ(Pool.GetObj("Shot"), object);
  EXPECT_NE(Pool.GetObj("Shot"), object);
}

TEST_F(ObjectPoolTest, DeadAndDoomedEntriesDoNotBlockTheirName) {
  Parked();
  Scenes::Find("_objectPool_")->DestroyNow();
  Parked()->Destroy();
  const Ref<SceneObject> living = Parked();
  EXPECT_EQ(Pool.GetObj(Shot), living);
}

TEST_F(ObjectPoolTest, AReactivatedOrForgottenObjectIsNotHandedOut) {
  const Ref<SceneObject> object = Parked();
  object->SetActive(true);
  EXPECT_NE(Pool.GetObj(Shot), object);
  object->SetActive(false);
  Pool.Clear();
  Step();
  EXPECT_TRUE(object);
  EXPECT_NE(Pool.GetObj(Shot), object);
}

TEST_F(ObjectPoolTest, ARemovedProductGoesBackToThePool) {
  const Ref<SceneObject> object = Pool.GetObj(Shot);
  object->AddComponent<Product>()->OnRemove();
  EXPECT_EQ(Pool.GetObj(Shot), object);
}
