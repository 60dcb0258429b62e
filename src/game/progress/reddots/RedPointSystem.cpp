#include "game/progress/reddots/RedPointSystem.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "game/progress/reddots/RedPointConst.h"

using namespace engine;

namespace {

constexpr const char *Registering = "注册节点", *Updating = "更新节点";

Shared<RedPointNode> NewNode(const std::string& name, const Shared<RedPointNode>& parent) {
  const Shared<RedPointNode> node = std::make_shared<RedPointNode>();
  node->SetNodeName(name);
  node->SetParent(parent);
  return node;
}

void AddPath(Shared<RedPointNode> node, const std::string& path) {
  const std::vector<std::string> names = Text::Split(path, ".");
  if (names[0] != node->NodeName()) return Log::Info("【红点树打印】  Error:  红点树根结点报错{0}!", names[0]);
  for (const std::string& name : std::span(names).subspan(1)) {
    if (!node->dicChilds.Contains(name)) node->dicChilds.Add(name, NewNode(name, node));
    node = node->dicChilds.At(name);
  }
}

}  // namespace

const std::vector<std::string>& RedPointSystem::RedPointTreeList() {
  using C = RedPointConst;
  static const std::vector<std::string> paths = {C::Main,
                                                 C::Main_PlayerBagEntrance,
                                                 C::Main_PlayerBagItem,
                                                 C::Main_ChipEntrance,
                                                 C::Main_OverflowEntrance,
                                                 C::Chip_TerminalEntrance,
                                                 C::Chip_ShapeEntrance,
                                                 C::Chip_UpgradeEntrance,
                                                 C::Chip_FeedBackEntrance,
                                                 C::ChipTerminal_MainSlot_Empty,
                                                 C::ChipTerminal_MainSlot_Install,
                                                 C::ChipTerminal_ChipBag_ChipItem,
                                                 C::ChipTerminal_ChipDetail_ChipItem,
                                                 C::ChipUpgrade_ChipBag_ChipItem,
                                                 C::Main_ChooseChapter,
                                                 C::ChapterRewardEntrance,
                                                 C::Main_ChallengeEntrance,
                                                 C::Main_ChallengeCard,
                                                 C::ChallengeCard_WeaponPuzzle_ChallengeCardDetail,
                                                 C::ChallengeCard_Endless,
                                                 C::ChallengeCard_Endless_Main,
                                                 C::ChallengeCard_Endless_RewardEntrance,
                                                 C::ChallengeCard_Endless_RewardEntrance_Level,
                                                 C::Main_Sign,
                                                 C::Main_Task,
                                                 C::Main_Task_TaskDay,
                                                 C::Main_Task_TaskWeek,
                                                 C::Main_Task_TaskMain};
  return paths;
}

void RedPointSystem::OnWake() {
  MonoSingleton::OnWake();
  Init();
}

void RedPointSystem::OnDestroy() {
  MonoSingleton::OnDestroy();
  DisposeRedPointTreeNode();
}

void RedPointSystem::InitRedPointTreeNode() { InitRedPointTreeNodeLua(RedPointConst::Main, RedPointTreeList()); }

void RedPointSystem::InitRedPointTreeNodeLua(const std::string& rootName, const std::vector<std::string>& paths) {
  if (mRootNode && !isDisposed_) replacedRoots_.push_back(mRootNode);
  isDisposed_ = false;
  mRootNode = NewNode(rootName, nullptr);
  for (const std::string& path : paths) {
    if (!path.empty()) AddPath(mRootNode, path);
  }
}

void RedPointSystem::DisposeRedPointTreeNode() {
  if (mRootNode) mRootNode->Dispose();
  isDisposed_ = true;
}

Shared<RedPointNode> RedPointSystem::Find(const std::string& path, const char* action, const char* ending) const {
  if (!mRootNode) return nullptr;
  const std::vector<std::string> names = Text::Split(path, ".");
  if (names.size() == 1) {
    if (path != RedPointConst::Main) Log::Info("【红点树打印】  Error:  {0}{1}的根节点不为Main!", action, path);
    return nullptr;
  }
  Shared<RedPointNode> node = mRootNode;
  for (const std::string& name : std::span(names).subspan(1)) {
    if (!node->dicChilds.Contains(name)) {
      Log::Info("【红点树打印】  Error:  {0}{1}不存在当前Root节点{2}{3}", action, name, node->NodeName(), ending);
      return nullptr;
    }
    node = node->dicChilds.At(name);
  }
  return node;
}

void RedPointSystem::SetRedPointNodeCallBack(const std::string& path, OnPointNumChange callback) {
  if (const auto node = Find(path, Registering, "中")) node->numChangeFunc.Add(std::move(callback));
}

void RedPointSystem::SetRedPointNodeCallBack(const std::string& path, Ref<SceneObject> dot) {
  const auto node = Find(path, Registering, "中!");
  if (!node) return;
  node->numChangeFunc.Clear();
  node->numChangeFunc.Add({this, [this, dot](auto changed, auto) { FlushRedDotByCount(changed, dot); }});
}

void RedPointSystem::RemoveRedPointNodeCallBack(const std::string& path) {
  if (const auto node = Find(path, Registering, "中")) node->numChangeFunc.Clear();
}

void RedPointSystem::RemoveRedPointNodeCallBack(const std::string& path, const OnPointNumChange& callback) {
  if (const auto node = Find(path, Registering, "中")) node->numChangeFunc.Remove(callback);
}

int RedPointSystem::SetRedPointNodeCallBackLua(const std::string& path, OnPointNumChangeLua callback, Value self) {
  const int id = static_cast<int>(luaCallbacks_.size());
  luaCallbacks_.push_back([callback, self](auto node, auto notification) { callback(self, node, notification); });
  SetRedPointNodeCallBack(path, luaCallbacks_.back());
  return id;
}

void RedPointSystem::RemoveRedPointNodeCallBackLua(const std::string& path, int id) {
  if (id >= 0 && id < std::ssize(luaCallbacks_)) RemoveRedPointNodeCallBack(path, luaCallbacks_[id]);
}

void RedPointSystem::SetRedPointNodeCallBackByObjLua(const std::string& path, Ref<SceneObject> dot) {
  SetRedPointNodeCallBack(path, dot);
}

void RedPointSystem::InvokeUpdateNodeState(const std::string& path, int count) {
  if (const auto node = Find(path, Updating, "中!")) node->SetRedPointNum(count, nullptr);
}

void RedPointSystem::FlushRedDotByCount(Shared<RedPointNode> node, Ref<SceneObject> dot) const {
  if (!dot) return Log::Info("【红点树打印】  Error:  刷新节点{0}的红点实例不存在!", node->NodeName());
  dot->SetActive(node->pointNum > 0);
}

DESCRIBE(RedPointSystem) {
  using T = RedPointSystem;
  using Path = const std::string&;
  type.State<&T::mRootNode>()
      .Properties<&T::RedPointTreeList>()
      .Methods<&T::InitRedPointTreeNode, &T::InitRedPointTreeNodeLua, &T::DisposeRedPointTreeNode,
               Overload<void(Path, OnPointNumChange)>(&T::SetRedPointNodeCallBack),
               Overload<void(Path, Ref<SceneObject>)>(&T::SetRedPointNodeCallBack),
               Overload<void(Path)>(&T::RemoveRedPointNodeCallBack),
               Overload<void(Path, const OnPointNumChange&)>(&T::RemoveRedPointNodeCallBack),
               &T::SetRedPointNodeCallBackLua, &T::RemoveRedPointNodeCallBackLua, &T::SetRedPointNodeCallBackByObjLua,
               &T::RemoveRedPointNodeCallBackAllLua, &T::InvokeUpdateNodeState, &T::FlushRedDotByCount>();
}

DESCRIBE(LuaRedPointDel) {
  type.State<&LuaRedPointDel::id, &LuaRedPointDel::del>()
      .Constructor<int, std::string, RedPointSystem::OnPointNumChange>();
}

DESCRIBE_NAMESPACE(GameHelper) { type.Properties<&GameHelper::RedPointSystemIns>(); }
