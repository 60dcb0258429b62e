/*
 * Keeps the counts of the red-dot tree up to date. A state code event sets a flag in the nodes
 * that list the code, a leaf turns its flags into 0 or 1, and the nodes above sum their children
 * again up to the root, each calling its callbacks. A node needs its name first, as that fills the
 * maps events are matched against. The links go both ways and are set separately: dicChilds for
 * summing, the parent for climbing.
 */
#include "game/progress/reddots/RedPointNode.h"

#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/ConnectionEvents.h"

using namespace engine;

namespace {

template <class Flags>
bool AnyOn(const Flags& flags) {
  return std::ranges::any_of(flags, [](const auto& entry) { return entry.second; });
}

}  // namespace

RedPointNode::RedPointNode() {
  // A delivery that has begun also reaches removed listeners, and a callback may drop the tree in the middle of one.
  const Shared<bool> isListening = Share(true);
  // The flag is shared by both lambdas and is no member, so it can still be read when the node is
  // gone.
  held_.Listen<UIStateCodeUpdateEvent>([this, isListening](const auto& event) {
    if (*isListening) StateCodeListener(event);
  });
  held_.OnRelease([isListening] { *isListening = false; });
}

void RedPointNode::SetNodeName(std::string name) {
  nodeName = std::move(name);
  InitMapStateCode();
}

// Naming again drops the old codes but leaves pointNum. With an unknown name both maps stay empty,
// so the node ignores events and can only sum its children.
void RedPointNode::InitMapStateCode() {
  MapStateCode.Clear();
  MapStateCodeLua.Clear();
  const Ref<RedDotTreeMapData> groups = StaticDataUtils::Instance()->RedDotTreeMapData;
  const RedDotTreeMap* group = groups ? groups->MapTreeNodes.Find(nodeName) : nullptr;
  if (!group) return Log::Error("【红点树打印】  Error:  初始化节点{0}不存在该节点的红点树约束组", nodeName);
  for (const StateCode code : group->StateCodeList) MapStateCode.Set(code, false);
  for (const StateCodeLua& code : group->StateCodeWrapList) MapStateCodeLua.Set(code, false);
}

void RedPointNode::StateCodeListener(const UIStateCodeUpdateEvent& event) {
  const Notification& news = event.RedDotNotification;
  if (!news) return;
  bool* const flag =
      news->IsScriptCode() ? MapStateCodeLua.Find(news->StateCodeLua()) : MapStateCode.Find(news->StateCode());
  if (!flag) return;
  *flag = news->IsOn();
  // Two lit codes still count 1, and when one goes off the other keeps the dot.
  SetRedPointNum(AnyOn(MapStateCode) || AnyOn(MapStateCodeLua) ? 1 : 0, news);
}

void RedPointNode::SetRedPointNum(int count, Notification notification) {
  // A count set on a node with children would be lost at their next sum.
  if (!dicChilds.empty())
    return Log::Error("【红点树打印】  Error:  只可以更新叶节点红点状态! NodeName :{0}", nodeName);
  const auto self = shared_from_this();  // a callback may replace the tree
  pointNum = count;
  // The nodes above are summed only afterwards, so a callback that reads the parent's count here
  // still sees the old one.
  NotifyPointNumChange(notification);
  if (const Shared<RedPointNode> above = parent()) above->ChangePredPointNum(notification);
}

// Sums afresh instead of applying a difference: children with 1, 0 and 1 give 2. The climb ends at
// the node without a parent.
void RedPointNode::ChangePredPointNum(const Notification& notification) {
  pointNum = 0;
  for (const auto& [name, child] : dicChilds) pointNum += child->pointNum;
  NotifyPointNumChange(notification);
  if (const Shared<RedPointNode> above = parent()) above->ChangePredPointNum(notification);
}

void RedPointNode::NotifyPointNumChange(const Notification& notification) {
  const auto callbacks = numChangeFunc.Snapshot();
  if (!callbacks) return;
  // Guard keeps a throwing callback from stopping the others and the climb.
  for (const auto& callback : *callbacks) Guard([&] { callback(shared_from_this(), notification); });
}

// A loop would make ChangePredPointNum climb forever, so the check comes before the link changes.
// The parent's dicChilds is left to the caller.
void RedPointNode::SetParent(Shared<RedPointNode> node) {
  for (Shared<RedPointNode> above = node; above; above = above->parent()) {
    if (above.get() == this) throw std::invalid_argument("a red dot cannot stand above itself");
  }
  parent_ = node;
}

void RedPointNode::Dispose() {
  // A script may have put a node below itself.
  std::vector<RedPointNode*> nodes{this};
  // Goes by index because push_back may move the elements; the check for known nodes makes the
  // walk end in a loop.
  for (size_t i = 0; i < nodes.size(); ++i) {
    nodes[i]->held_.Release();
    for (const auto& [name, child] : nodes[i]->dicChilds) {
      if (child && std::ranges::count(nodes, child.get()) == 0) nodes.push_back(child.get());
    }
  }
}

DESCRIBE(RedPointNode) {
  using T = RedPointNode;
  type.State<&T::nodeName, &T::pointNum, &T::MapStateCode, &T::MapStateCodeLua, &T::numChangeFunc, &T::dicChilds>()
      .Property<&T::NodeName, &T::SetNodeName>()
      .Property<&T::parent, &T::SetParent>()
      .Methods<&T::SetRedPointNum, &T::Dispose>();
}
