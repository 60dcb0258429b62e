#pragma once
#include "ui/widgets/upgrade/UpgradeParts.h"

namespace engine {
class Dropdown;
}
class ChapterDropPanel;
class ChapterScrollMGR;

// The page over the chapter map: the two difficulties, and what the current chapter drops.
class UIChapterView : public ErrorBoxView {
 public:
  engine::Ref<engine::SceneObject> dropView;       // a list to pick a chapter from, if there is one
  engine::Ref<engine::Button> normal, hard, back;  // the hub wires the last
  engine::Ref<ChapterDropPanel> dropPanel;
  engine::Ref<engine::SceneObject> uiMask;
  engine::Ref<engine::SceneObject> hardLocked;  // says how the hard chapters are opened
  engine::Ref<engine::Button> start;            // of the current chapter
  engine::Ref<engine::Label> staminaCost;       // its price
  engine::Ref<engine::SceneObject> pickNote;    // in its place on an open side without the current chapter
  // For developers: they play the unlocking of any chapter.
  engine::Ref<engine::Dropdown> Dp_GM_ShowLockChapter;
  engine::Ref<engine::Button> Btn_GM_ShowLockChapter;

  engine::Ref<engine::SceneObject> chapterViewObjsNew;  // the map's group
  std::string chapterDifficulty = "normal";

  void Init() override;
  void InitChapterDropDown();
  void Refresh(const engine::Args& args) override;
  // Once the map is active: shows the chapter that has just opened, which becomes the current one, or else that.
  void EnterMap();

  void OnChapterItemClicked(int chapId) { OnClickedSelect(chapId); }
  // Makes it the current chapter, and releases the map.
  void OnClickedSelect(int chapId);
  void OnClickedClose();
  void OnClickedNormal();
  void OnClickedHard();
  void OnClickShowLockChapter();
  // Releases the map too, at once and when its time is over.
  void ShowErrMsgDlg(const std::string& strErrMsg);
  void ShowMask(bool isShow) { Widgets::SetActive(uiMask, isShow); }

 private:
  ChapterScrollMGR& Map() const;
  void HidePickList();
  void ShowDifficulty(int difficulty);
  // What it drops, and its start, or else the note.
  void ShowCurrentChapter();
  void SwitchTo(int difficulty);

  Holdings errorTimer_;

  DESCRIBED(UIChapterView)
};
