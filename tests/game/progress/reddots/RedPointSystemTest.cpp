#include "game/progress/reddots/RedPointSystem.h"

#include "data/config/StaticDataUtils.h"
#include "engine/lua/Lua.h"
#include "game/progress/reddots/RedPointConst.h"
#include "game/progress/reddots/StateCodeSystem.h"
#include "support/EngineTest.h"

namespace {

using namespace engine;
using namespace testing;
using Path = RedPointConst;

int CountNodes(const RedPointNode& node) {
  int count = 1;
  for (const auto& [name, child] : node.dicChilds) count += CountNodes(*child);
  return count;
}

class RedDots : public GameTest {
 protected:
  RedDots() {
    StaticDataUtils::Instance()->Init();
    Tree->InitRedPointTreeNode();
    Logged.TakeInfos();
  }

  static void Set(StateCode code, bool on) {
    StateCodeSystem::Instance().UpdateStateByStateCode(code, on);
    Deliver();
  }
  static void Deliver() { EventManager::Instance().Drain(); }
  static RedDotTreeMap& Group(const std::string& name) {
    return StaticDataUtils::Instance()->RedDotTreeMapData->MapTreeNodes.At(name);
  }
  int Total() const { return Tree->mRootNode->pointNum; }

  engine::Ref<RedPointSystem> Tree = RedPointSystem::Instance();
  std::vector<std::string> Heard;
  RedPointSystem::OnPointNumChange Hear = [this](auto node, auto) {
    Heard.push_back(Format("{0} {1}", node->NodeName(), node->pointNum));
  };
};

TEST_F(RedDots, EveryCodeThatTheGameWorksOutLightsTheShippedTree) {
  EXPECT_EQ(CountNodes(*Tree->mRootNode), 29);
  constexpr int NewChallenge = 50;  // which either kind of challenge shows on its own card
  for (const int code :
       {5, NewChallenge, 100, 101, 102, 150, 151, 2000, 2001, 2002, 2003, 2004, 2005, 2006, 2007, 2008}) {
    Set(static_cast<StateCode>(code), true);
    EXPECT_EQ(Total(), code == NewChallenge ? 2 : 1) << code;
    Set(static_cast<StateCode>(code), false);
    EXPECT_EQ(Total(), 0) << code;
  }
}

TEST_F(RedDots, CountsAreSummedAndEverySetIsReported) {
  Tree->SetRedPointNodeCallBack(Path::Main_Task_TaskDay, Hear);
  Tree->SetRedPointNodeCallBack("Anything.Task", Hear);
  Set(StateCode::TaskDay_Available, true);
  Set(StateCode::TaskDay_Available, true);
  Tree->InvokeUpdateNodeState(Path::Main_Task_TaskWeek, 4);
  Tree->RemoveRedPointNodeCallBack(Path::Main_Task, Hear);
  Set(StateCode::TaskDay_Available, false);
  EXPECT_THAT(Heard, ElementsAre("TaskDay 1", "Task 1", "TaskDay 1", "Task 1", "Task 5", "TaskDay 0"));
  EXPECT_EQ(Total(), 4);
}

TEST_F(RedDots, ALeafIsLitWhileACodeOfEitherKindIsOn) {
  const StateCodeLua gift{"Gift", 300};
  Group("Sign") = {"Sign", {StateCode::SystemAccess_Chip}, {gift}};
  Tree->InitRedPointTreeNode();
  const auto setGift = [&](bool on) {
    StateCodeSystem::Instance().UpdateStateByStateCodeLua(gift, on);
    Deliver();
  };
  // A script's notification carries the named code 0, which is not meant.
  Set(StateCode::SystemAccess_Chip, true);
  setGift(false);
  EXPECT_EQ(Total(), 1);
  setGift(true);
  Set(StateCode::SystemAccess_Chip, false);
  EXPECT_EQ(Total(), 1);
  setGift(false);
  EXPECT_EQ(Total(), 0);
}

TEST_F(RedDots, AnObjectReplacesTheCallbacksAndShowsTheCount) {
  const engine::Ref<SceneObject> dot = SceneObject::Create("Dot");
  Tree->SetRedPointNodeCallBack(Path::Main_Sign, Hear);
  Tree->SetRedPointNodeCallBack(Path::Main_Sign, dot);
  Set(StateCode::Sign_Available, false);
  EXPECT_FALSE(dot->ActiveSelf());
  Set(StateCode::Sign_Available, true);
  EXPECT_TRUE(dot->ActiveSelf());
  EXPECT_THAT(Heard, IsEmpty());

  dot->Destroy();
  Step();
  Set(StateCode::Sign_Available, false);
  EXPECT_THAT(Logged.TakeInfos(), Contains("【红点树打印】  Error:  刷新节点Sign的红点实例不存在!"));
}

TEST_F(RedDots, WrongPathsAreLogged) {
  Tree->SetRedPointNodeCallBack("Main", Hear);
  Tree->SetRedPointNodeCallBack("Sign", Hear);
  Tree->RemoveRedPointNodeCallBack("Main.Task.Year");
  Tree->InvokeUpdateNodeState("Main.Mail", 1);
  Tree->InvokeUpdateNodeState(Path::Main_Task, 1);
  EXPECT_EQ(Total(), 0);
  Tree->InitRedPointTreeNodeLua("Main", {"", "Other.Sign", "Main.Mail"});
  EXPECT_THAT(Logged.TakeInfos(),
              ElementsAre(EndsWith("注册节点Sign的根节点不为Main!"), EndsWith("注册节点Year不存在当前Root节点Task中"),
                          EndsWith("更新节点Mail不存在当前Root节点Main中!"), EndsWith("红点树根结点报错Other!")));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(EndsWith("只可以更新叶节点红点状态! NodeName :Task"),
                                               EndsWith("初始化节点Mail不存在该节点的红点树约束组")));

  Tree->mRootNode = nullptr;
  Tree->SetRedPointNodeCallBack(Path::Main_Sign, Hear);
  Tree->InvokeUpdateNodeState(Path::Main_Sign, 1);
  Tree->DisposeRedPointTreeNode();
  EXPECT_THAT(Heard, IsEmpty());
}

TEST_F(RedDots, ACallbackMayThrowOrReplaceTheTree) {
  Tree->SetRedPointNodeCallBack(Path::Main_Sign, [](auto, auto) { throw std::runtime_error("broken view"); });
  Set(StateCode::Sign_Available, true);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("broken view")));
  EXPECT_EQ(Total(), 1);

  Tree->SetRedPointNodeCallBack(Path::Main_Task_TaskDay, [&](auto, auto) {
    Tree->DisposeRedPointTreeNode();
    Tree->InitRedPointTreeNode();
  });
  Set(StateCode::TaskDay_Available, true);
  Set(StateCode::Sign_Available, true);
  EXPECT_EQ(Total(), 1);
}

TEST_F(RedDots, TheStoreGrowsAndKeepsItsFormerState) {
  StateCodeSystem& codes = StateCodeSystem::Instance();
  codes.UpdateStateByIndex(3, true);
  codes.UpdateStateByStateCode(StateCode::SystemAvailable_OverflowReward, true);
  EXPECT_THAT(codes.StateCodeArray(), SizeIs(2010));
  EXPECT_TRUE(codes.BitArray()[3] && codes.BitArray()[2008]);
  codes.SetStateCode(0x105);
  EXPECT_THAT(codes.BitArray(), ElementsAre(1, 0, 1, 0, 0, 0, 0, 0));
  EXPECT_THAT(codes.BufferBitArray(), SizeIs(32));
  EXPECT_THROW(codes.UpdateStateByIndex(-1, true), std::out_of_range);
}

TEST_F(RedDots, ScriptsListenAndSetCodes) {
  Lua::Run(R"(
    tree, view = Types.GameHelper.RedPointSystemIns, {calls = 0}
    path = Types.RedPointConst.ChipTerminal_MainSlot_Empty
    local function hear(self, node, news)
      self.calls, self.above, self.news = self.calls + 1, node.parent.NodeName, news
    end
    assert(tree:SetRedPointNodeCallBackLua(path, hear, view) == 0)
    assert(tree:SetRedPointNodeCallBackLua(path, hear, view) == 1)
    assert(Types.RedDotNotification(Types.StateCodeLua("Gift", 300)).Body == nil))",
           "test");
  StateCodeSystem::Instance().UpdateStateByList(StateCode::SystemAvailable_Chip_Terminal_Slot_Installable,
                                                std::vector{1, 3});
  Deliver();
  Lua::Run(R"(
    assert(view.calls == 2 and view.above == "TerminalEntrance" and view.news.IsOn and view.news.Body[1][2] == 3)
    tree:RemoveRedPointNodeCallBackLua(path, 0)
    tree:RemoveRedPointNodeCallBackLua(path, 0)
    Types.StateCodeSystem.Instance:UpdateStateByIndex(150, true, {"why"})
    Types.StateCodeSystem.Instance:UpdateStateByStateCode(view.news.StateCode, false))",
           "test");
  Deliver();
  Lua::Run("assert(view.calls == 4 and #view.news.Body == 0 and tree.mRootNode.pointNum == 0)", "test");
}

TEST_F(RedDots, ANodeThatAScriptPutsBelowItselfEndsNothing) {
  Lua::Run(R"(
    local root = Types.RedPointSystem.Instance.mRootNode
    local child
    for _, each in pairs(root.dicChilds) do child = each end
    child.dicChilds.again = root
    assert(not pcall(function() root.parent = child end))
    Types.RedPointSystem.Instance:DisposeRedPointTreeNode())",
           "test");
  Tree->mRootNode->dicChilds.Clear();
}

}  // namespace
