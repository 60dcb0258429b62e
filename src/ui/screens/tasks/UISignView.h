#pragma once
#include "data/design/items/LocalDropItemData.h"
#include "ui/framework/screen/Wired.h"
#include "ui/widgets/upgrade/UpgradeParts.h"

namespace engine {
class ScrollView;
}

namespace Internet::Data {
struct ItemAddInfo;
}

namespace Vantrel::Data::Model {
struct SignRewardData;
}

class ItemDetailWindow;
class SignRewardBox;
class UIRewardView;
struct UIUpdateEvent;

// One day of the cycle, with the first of its rewards.
class SignRewardItem : public Wired<> {
 public:
  engine::Ref<RewardItemInfo> itemInfo;
  engine::Ref<engine::Label> textDayNum;
  engine::Ref<engine::SceneObject> imageRewardedMask, imageRewardedMaskNoEffect;  // signed just now, and earlier
  engine::Ref<engine::Button> btnClick;
  engine::Ref<engine::SceneObject> effect;  // on the day that can be signed

  engine::Callback<engine::Ref<SignRewardItem>, LocalDropItemData> clickHandler;  // for days still to come

  // False, and nothing is drawn, while it is hidden and for a day without a reward.
  bool UpdateData(const Vantrel::Data::Model::SignRewardData& data);
  void ShowSignEffect();

  DESCRIBED(SignRewardItem)
};

// The page of the daily sign-in. It ignores answers while it is hidden.
class UISignView : public ErrorBoxView {
 public:
  engine::Ref<engine::Button> btnBack;  // the hub wires it
  engine::Ref<engine::Button> btnSign;
  engine::Ref<engine::Sprite> spBtnSign, spBtnSignDisable;
  engine::Ref<engine::Transform> content;
  engine::Ref<engine::ScrollView> scrollRect;
  std::vector<engine::Ref<SignRewardBox>> rewardBoxes;
  engine::Ref<engine::Slider> progressBar;
  engine::Ref<engine::Image> imageProgressHead;
  engine::Ref<engine::Sprite> spProgressHead, spProgressHeadGray;
  engine::Ref<UIRewardView> dlgReward;
  engine::Ref<ItemDetailWindow> itemDetail;

  void Init() override;
  void RefreshUI(bool bRefreshSignItems);
  void OnClickSign();

 private:
  void ShowDays();
  void ShowSignButton();
  void ShowDetails(engine::Ref<SignRewardItem> day, LocalDropItemData reward);
  void UIUpdateEventHandler(const UIUpdateEvent& e);
  engine::Routine CelebrateDay(engine::Shared<Internet::Data::ItemAddInfo> gains);
  void OnBoxOpened(const UIUpdateEvent& e);

  engine::Ref<SignRewardItem> _currentSignRewardItem;

  DESCRIBED(UISignView)
};
