#pragma once
// The boxes along the bars of the task and sign-in pages.
#include "net/game/messages/Enumerations.h"
#include "ui/framework/screen/Wired.h"

class RewardItemInfo;
struct NetworkEvent;

namespace Vantrel::Data::Model {
struct SignRewardData;
}

namespace RewardParts {

// A copy of the list's first child for each armor and each item of a reward text. Gives the cells.
std::vector<engine::Ref<RewardItemInfo>> FillCells(const engine::Ref<engine::Transform>& list,
                                                   const std::string& reward);
// Without a goal the bar is empty.
void ShowShare(const engine::Ref<engine::Slider>& bar, int reached, int goal);

}  // namespace RewardParts

// Shows what a closed box holds.
class TaskPointDropNotice : public engine::Component {
 public:
  engine::Ref<engine::Transform> list;
  float itemWidth = 0;

  // The first cell stays under the box; the others lie to its right for +1, and to its left for -1.
  void UpdateData(const std::string& strReward, int offsetDirection);

  DESCRIBED(TaskPointDropNotice)
};

class RewardBox : public Wired<> {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  Object boxDisable, boxEnable, boxOpen;  // its looks: closed, ready, taken
  engine::Ref<engine::Button> button;
  Object effectOpen;

  void PlayOpenEffect();

 protected:
  // A click shows the reward in a copy of the notice under `node`, which another click takes away.
  void ShowClosed(Object noticePrefab, Object node, std::string reward, int direction);
  // A click sends the request, in this box's name.
  void ShowReady(NetworkEvent request);
  void ShowTaken() { Wear(boxOpen); }

 private:
  void Wear(const Object& look);

  DESCRIBED(RewardBox)
};

class TaskBoxPoint : public RewardBox {
 public:
  engine::Ref<engine::Label> textPoint;
  Object taskDropNoticePrefab, taskDropNoticeNode;

  void UpdateData(Internet::Data::MISSION_TYPE missionType, int rewardIdx, int point, int curPoint, bool bRewarded);

  DESCRIBED(TaskBoxPoint)
};

class SignRewardBox : public RewardBox {
 public:
  engine::Ref<engine::Label> textBottom;
  Object dropItemNoticePrefab, dropItempNoticeNode;

  void UpdateData(const Vantrel::Data::Model::SignRewardData& rewardData, int rewardIdx);

  DESCRIBED(SignRewardBox)
};
