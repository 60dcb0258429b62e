#pragma once
#include "framework/core/Holdings.h"
#include "game/progress/reddots/RedDotNotification.h"

struct UIStateCodeUpdateEvent;

// One place that can show a red dot. A leaf counts 1 while any of its state codes is on; any other node counts the sum
// of its children. It follows the codes from its making until Dispose, and is always held by a Shared.
class RedPointNode : public std::enable_shared_from_this<RedPointNode> {
 public:
  using Notification = engine::Shared<IRedDotNotification>;

  int pointNum = 0;
  // Its codes, with what was last heard of each.
  engine::Dictionary<StateCode, bool> MapStateCode;
  engine::Dictionary<StateCodeLua, bool, StateCodeLua::Hash> MapStateCodeLua;
  // Called whenever the count is set, changed or not. Each callback is a boundary for exceptions.
  engine::Signal<engine::Shared<RedPointNode>, Notification> numChangeFunc;
  engine::Dictionary<std::string, engine::Shared<RedPointNode>> dicChilds;

  RedPointNode();

  // Its own part of the path.
  const std::string& NodeName() const { return nodeName; }
  // Takes the codes that RedDotTreeMapData lists under the name, all off.
  void SetNodeName(std::string name);
  engine::Shared<RedPointNode> parent() const { return parent_.lock(); }
  // Throws for itself and for a node below it.
  void SetParent(engine::Shared<RedPointNode> node);

  // Only of a leaf; the nodes above it follow.
  void SetRedPointNum(int count, Notification notification);
  // It and all below it stop following the codes. Counts and callbacks stay.
  void Dispose();

 private:
  void InitMapStateCode();
  void StateCodeListener(const UIStateCodeUpdateEvent& event);
  void ChangePredPointNum(const Notification& notification);
  void NotifyPointNumChange(const Notification& notification);

  std::string nodeName;
  std::weak_ptr<RedPointNode> parent_;
  Holdings held_;

  DESCRIBED(RedPointNode)
};
