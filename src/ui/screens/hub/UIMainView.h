#pragma once
#include "engine/base/Nullable.h"
#include "ui/framework/screen/HudView.h"

namespace Internet::Data {
struct ItemAddInfo;
}
class ChipCanvasView;
class UIArmorLevelupView;
class UIChallengeView;
class UIChapterRewardPageView;
class UIChapterView;
class UIEquipView;
class UIItemWindow;
class UIOverflowView;
class UIPlayerInfoView;
class UIPopWarnView;
class UIRenameWindowView;
class UIRewardView;
class UISignView;
class UISupplyView;
class UITaskView;
class UIWeaponLevelupView;
class UpBoxView;

// No way leads to Mastery: the chips have a canvas of their own.
DESCRIBED_ENUM(MainUIPage, Main, Equip, Mastery, Chapter, Challenge, WeaponLevelup, ArmorLevelup, Supply, Task, Sign);

// The systems that the hub's entries wait for.
namespace HubSystem {
inline constexpr int Tasks = 9, Supply = 10, Chips = 11, Challenges = 12;
}

// The main page and the two bars, with the locks and red dots of their entries.
class UIMainView : public HudView {
 public:
  using Button = engine::Ref<engine::Button>;

  engine::Ref<UIPopWarnView> warnView;
  engine::Ref<UpBoxView> upView;
  engine::Ref<UIPlayerInfoView> playerView;
  engine::Ref<UIRenameWindowView> renameWindowView;
  engine::Ref<UIRewardView> uiRewardView;

  engine::Ref<UIEquipView> equipView;
  engine::Ref<UIWeaponLevelupView> weaponLevelupView;
  engine::Ref<UIArmorLevelupView> armorLevelupView;
  engine::Ref<UIItemWindow> itemView;
  engine::Ref<ChipCanvasView> chipView;
  engine::Ref<UITaskView> taskView;
  engine::Ref<UISignView> signView;
  engine::Ref<UIOverflowView> overflowView;
  engine::Ref<UIChapterView> chapterView;
  engine::Ref<UIChapterRewardPageView> uIChapterRewardPage;
  engine::Ref<UIChallengeView> chalengeView;
  engine::Ref<UISupplyView> supplyView;

  Button battle, character, main, mastery, challenge, btnDownSupply;
  Button Btn_Overflow, Btn_ChapterReward, Btn_ShowLua, chapterShift, playerBag, btnOpenTask, btnOpenSign;
  Button btnOpenWeaponLevelUp, btnOpenArmorLevelUp;
  Button btnBacktoLogin, btnBacktoLogin2, btnReconnect;
  // Covers, which take an entry's clicks while it is locked.
  Button character_lock, mastery_lock, challenge_lock, btnDownSupply_lock, overflow_lock, reward_lock, chapter_lock,
      bag_lock, task_lock, sign_lock;
  engine::Ref<engine::SceneObject> firstBattleMarker, hardChapterMark;

  engine::Ref<engine::SceneObject> RedDot_ChapterChoose, RedDot_ChpaterRewardEntrance, RedDot_OverflowEntrance,
      RedDot_PlayerBagEntrance, RedDot_CharacterEntrance, RedDot_ChallengeEntrance, RedDot_BioChipEntrance,
      RedDot_SupplyEntrance, RedDot_Sign, RedDot_Task;
  // What holds an entry's red dot.
  engine::Ref<engine::Transform> Root_CharacterEntrance, Root_ChallengeEntrance, Root_BioChipEntrance,
      Root_SupplyEntrance, Root_Overflow, Root_ChapterReward, Root_Chapter, Root_Bag, Root_Task, Root_Sign;

  engine::Ref<engine::Label> chapterTitle, chapterNo, chapterCount, chapterCurrent, chapterIdx, staminaCost,
      Text_PlayerName;
  // For the child "Icon" of the page buttons.
  engine::Ref<engine::Sprite> mainPageOn, equipOn, masteryPageOn, challengeOn, supplyOn, supplyOff;
  engine::Ref<engine::Sprite> mainPageOff, equipPageOff, masteryPageOff, challengeOff;

  // Takes what four of the page buttons show as their off icons, so none of them may be lit.
  void Refresh(const engine::Args& args) override;
  // The current main one.
  void ShowChapter();
  void RefreshPlayerName();
  void RefreshUpView();
  void ShowUpView(bool show);
  void RefreshPlayerView();
  void RefreshRenameWindowView();
  void RefreshRewardItems(engine::Shared<Internet::Data::ItemAddInfo> gain);
  // The task entry, and the two dots that the tree does not keep.
  void RefreshEntries();
  // The entry of the idle yield shows once the server has answered that there is one.
  void AskForYield();
  void ResetMainButtonIcon(MainUIPage page);

  void InitButtonLockState();
  void CheckButton(engine::Ref<engine::Transform> holder, Button cover, int systemId);

  void StateCodeUpdate() override;
  void AddRedDotInvokeCall() override;
  void RemoveRedDotInvokeCall() override;

 private:
  // Without a reason, the entry is open.
  void Lock(const engine::Ref<engine::Transform>& holder, const Button& cover, std::optional<std::string> reason);

  DESCRIBED(UIMainView)
};
