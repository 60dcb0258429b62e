#pragma once
// The endless mode's first page, with its leaderboard.
#include "engine/base/Nullable.h"
#include "ui/screens/chapters/ChallengeParts.h"

namespace Internet::Data {
struct RankPage;
struct RankRecord;
}  // namespace Internet::Data
struct UIStaticEndlessData;
struct UIUpdateEvent;

// A row of the board. A record without a name shows dashes.
class EndlessOrderUnit : public HudView {
 public:
  engine::Ref<engine::Image> frame;
  engine::Ref<engine::Label> order, nameText, maxLevel, time;

  void Set(engine::Shared<Internet::Data::RankRecord> data, const UIStaticEndlessData& config);

  DESCRIBED(EndlessOrderUnit)
};

class EndlessOrderItem : public HudView {
 public:
  engine::Ref<EndlessOrderUnit> my;
  engine::Ref<engine::Transform> group;
  engine::Ref<engine::SceneObject> nobody;  // in place of an empty list

  // Asks for the board, which is drawn when it comes.
  void Set();
  void Show(engine::Shared<Internet::Data::RankPage> page);
  void Refresh(const engine::Args& args) override { Unpack(args, &EndlessOrderItem::Show); }

 private:
  void UIUpdateEventHandler(const UIUpdateEvent& event);

  DESCRIBED(EndlessOrderItem)
};

// The base of the two pages that show the dot of a reward to claim.
class EndlessDottedPage : public HudView {
 public:
  void AddRedDotInvokeCall() override;
  void RemoveRedDotInvokeCall() override;
  void StateCodeUpdate() override { Challenges::UpdateStateCodes(); }

 protected:
  void OnEnable() override { StateCodeUpdate(); }
  virtual const std::string& DotPath() const = 0;
  virtual engine::Ref<engine::SceneObject> Dot() const = 0;

  DESCRIBED(EndlessDottedPage)
};

// EndlessView wires its buttons, and the hub the way back.
class EndlessMainPage : public EndlessDottedPage {
 public:
  engine::Ref<EndlessOrderItem> endlessOrder;
  engine::Ref<engine::Label> time;  // until the board's next week
  engine::Ref<engine::Button> back, battle, save, bonus, Btn_help;
  engine::Ref<engine::SceneObject> Img_RedDot_RewardEntrance;

  void Set() { Refresh({}); }
  void Refresh(const engine::Args& args) override;

 private:
  const std::string& DotPath() const override;
  engine::Ref<engine::SceneObject> Dot() const override { return Img_RedDot_RewardEntrance; }

  DESCRIBED(EndlessMainPage)
};
