#pragma once
#include "engine/behavior/BehaviorTree.h"
#include "support/BattleTest.h"

class TaskTest : public BattleTest {
 protected:
  // A monster of 1000 HP that faces the player, and runs that root once. Its clip "Long" lasts 2 seconds.
  void Give(const std::string& root, const std::string& variables = "", engine::Vector3 position = {0, 0, 10}) {
    Sandbox::AddContent({{"Long.anim.asset", "{Class: AnimationClip, Duration: 2}"}});
    Monster = PlaceMonster(position, R"(
Template: Assets/_Assets_HotFix/Prefab/Battle/Monster.prefab
Components:
  - ClipPlayer: {Clips: [Long.anim.asset]}
  - BehaviorTree: {Repeats: false, StartWhenEnabled: false, Variables: {)" +
                                         variables + "}, Root: " + root + "}");
    Monster->Property.MaxHP = Monster->BattleProperty.HP = 1000;
    Tree = Monster->GetComponent<engine::BehaviorTree>();
    Step();
  }
  // From its start to its result.
  engine::TaskStatus Outcome() {
    Tree->Restart();
    const float start = engine::Time::Now();
    Step();
    EXPECT_TRUE(PlayUntil([&] { return Tree->Status() != engine::TaskStatus::Running; }));
    Seconds = engine::Time::Now() - start;
    return Tree->Status();
  }

  engine::Ref<AIActor> Monster;
  engine::Ref<engine::BehaviorTree> Tree;
  float Seconds = 0;
};
