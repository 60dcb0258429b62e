#pragma once
#include "framework/core/MonoSingleton.h"
#include "game/progress/reddots/RedPointNode.h"

// The tree of red dots, whose nodes are named by paths such as "Main.Task.TaskDay" (see RedPointConst). The scripts
// have it built; until then the operations on paths do nothing. A path that leads nowhere is logged.
//
//   RedPointSystem::Instance()->SetRedPointNodeCallBack(RedPointConst::Main_Sign, signDot);
class RedPointSystem : public MonoSingleton<RedPointSystem> {
 public:
  // The notification is none when the count was set directly.
  using OnPointNumChange = engine::Callback<engine::Shared<RedPointNode>, engine::Shared<IRedDotNotification>>;
  // With the script's own table first.
  using OnPointNumChangeLua =
      engine::Callback<const engine::Value&, engine::Shared<RedPointNode>, engine::Shared<IRedDotNotification>>;

  engine::Shared<RedPointNode> mRootNode;

  static const std::vector<std::string>& RedPointTreeList();

  // A new tree has no counts and no callbacks. The one before it goes on working unless it was disposed.
  void InitRedPointTreeNode();
  void InitRedPointTreeNodeLua(const std::string& rootName, const std::vector<std::string>& paths);
  void DisposeRedPointTreeNode();

  // Adds the callback, unless it is there. The root takes none.
  void SetRedPointNodeCallBack(const std::string& path, OnPointNumChange callback);
  // Replaces the node's callbacks by one that shows the object while the count is above 0.
  void SetRedPointNodeCallBack(const std::string& path, engine::Ref<engine::SceneObject> dot);
  // All of the node's, whoever set them.
  void RemoveRedPointNodeCallBack(const std::string& path);
  void RemoveRedPointNodeCallBack(const std::string& path, const OnPointNumChange& callback);

  // Gives the id to remove it by, from 0.
  int SetRedPointNodeCallBackLua(const std::string& path, OnPointNumChangeLua callback, engine::Value self);
  void RemoveRedPointNodeCallBackLua(const std::string& path, int id);
  void SetRedPointNodeCallBackByObjLua(const std::string& path, engine::Ref<engine::SceneObject> dot);
  void RemoveRedPointNodeCallBackAllLua(const std::string& path) { RemoveRedPointNodeCallBack(path); }

  // Sets a leaf's count directly.
  void InvokeUpdateNodeState(const std::string& path, int count);
  void FlushRedDotByCount(engine::Shared<RedPointNode> node, engine::Ref<engine::SceneObject> dot) const;

 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  // `action` and `ending` word the complaint.
  engine::Shared<RedPointNode> Find(const std::string& path, const char* action, const char* ending) const;

  std::vector<engine::Shared<RedPointNode>> replacedRoots_;
  bool isDisposed_ = false;
  std::vector<OnPointNumChange> luaCallbacks_;  // by id

  DESCRIBED(RedPointSystem)
};

// A callback with its id, for scripts that keep their own.
struct LuaRedPointDel {
  int id = 0;
  RedPointSystem::OnPointNumChange del;

  LuaRedPointDel() = default;
  LuaRedPointDel(int id, const std::string& /*type*/, RedPointSystem::OnPointNumChange del)
      : id(id), del(std::move(del)) {}

  DESCRIBED(LuaRedPointDel)
};

namespace GameHelper {
inline engine::Ref<RedPointSystem> RedPointSystemIns() { return RedPointSystem::Instance(); }
}  // namespace GameHelper
