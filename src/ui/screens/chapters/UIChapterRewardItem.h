#pragma once
#include "engine/base/Nullable.h"
#include "ui/framework/screen/HudView.h"

namespace engine {
class ScrollView;
}
namespace Vantrel::Data::Model {
struct LevelOrderData;
}
class RewardItemInfo;
class UIEventInfiltrate;
class UIRewardView;

// One node of the chapters' reward track: a chapter's start, or a room with a reward.
struct LevelNodeRewardData {
  using Row = engine::Shared<Vantrel::Data::Model::LevelOrderData>;

  Row orderData;
  bool IsFirstNoede = false, IsLastNode = false, IsChapterNode = false;
  bool IsNextTarget = false;
  bool IsDuringProgress = false;  // the player stands between it and the next
  bool IsRecieved = false;
  bool IsAccess = false;   // it is reached
  float progressRate = 0;  // of the way to the next

  // The furthest chapter of the node's difficulty, or 0 while none is open, and the rooms completed there.
  int CurCompleteChapterIndex() const;
  int CurCompleteLevelIndex() const;

  // With its neighbours' rows; none at the track's ends.
  void Init(Row prev, Row next);
  bool IsClaimable() const { return IsAccess && !IsRecieved; }

  DESCRIBED(LevelNodeRewardData)
};

// That node's row. Up to three rewards stand in a plain list, and more in one that scrolls; each list has a mask and a
// button of its own.
class UIChapterRewardItem : public HudView {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  Object Panel_LevelNode_Lock, Panel_LevelNode_UnLock, Panel_ChpaterNode_Lock, Panel_ChpaterNode_UnLock;
  engine::Ref<engine::Label> Text_ChpaterNode_Progress, Text_ChpaterNode_Progress_Lock, Text_NodeProgress,
      Text_ChapterName;
  engine::Ref<engine::Slider> Slider_Progress;
  Object Img_NextTarget;
  // The player's marker, and the places where it may sit.
  Object Obj_Handle;
  engine::Ref<engine::Label> Text_HandleProgress;
  engine::Ref<engine::Transform> Root_SliderHandle, Root_ChapterNodeHandle, Root_LevelNodeHandle;

  engine::Ref<RewardItemInfo> Prefab_RewardItem;
  engine::Ref<engine::Image> Scroll_RewardList, Root_RewardList_Normal;  // the lists' backgrounds
  engine::Ref<engine::Transform> Root_RewardList;                        // the scrolling one's content
  Object Mask_Lock, Mask_Lock_Flexible;
  engine::Ref<engine::Button> Btn_Recieve, Btn_Recieve_Flexible;
  engine::Ref<engine::Sprite> Sprite_Access;
  engine::Ref<UIEventInfiltrate> eventInfiltrate;

  engine::Shared<LevelNodeRewardData> curData;
  // The page gives both.
  engine::Ref<UIRewardView> mRewardView;
  engine::Callback<> Action_CallRefresh;

  // Drags on its list also reach `scroll`, which may be none.
  void Show(engine::Shared<LevelNodeRewardData> node, engine::Ref<engine::ScrollView> scroll);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIChapterRewardItem::Show); }
  void FlushUI();
  void InitRewardList();
  void CreatRewardItem(int itemId, int count, engine::Ref<engine::Transform> list);
  void CreatRewardWeapon(int weaponId, engine::Ref<engine::Transform> list);
  void OnClickRecieveHandle();

 private:
  void ShowNumbers();
  void PlaceMarker();
  // False for an entry that cannot be read.
  bool CreatReward(const std::string& entry, engine::Ref<engine::Transform> list);
  RewardItemInfo& NewCell(engine::Ref<engine::Transform> list) const;
  // Its mask and button, which have the same anchors, take its size.
  void CoverPlainList();

  DESCRIBED(UIChapterRewardItem)
};
