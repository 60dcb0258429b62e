#pragma once
// The small parts of the chapter screens.
#include "ui/framework/screen/Wired.h"

class ItemDetailWindow;
struct ChapterResData;

// Something that a chapter may drop.
class ChapterDropItem : public Wired<> {
 public:
  engine::Ref<engine::Image> frame, icon;
  engine::Ref<engine::Button> button;
  engine::Ref<engine::SceneObject> firstComplete;
  engine::Callback<engine::Ref<ChapterDropItem>, int> clickHandler;  // gets the item's id

  // Makes the list show a cell for each id of a table's "item|...".
  static void Fill(const engine::Ref<engine::Transform>& list, const std::string& items, engine::Callback<int> clicked,
                   engine::Ref<engine::SceneObject> prefab = nullptr);

  // An id without a row leaves the pictures as they are.
  void UpdateItem(int itemId);
  void ShowFirstComplete() { Widgets::SetActive(firstComplete, true); }

 protected:
  void OnStart() override;

 private:
  int _itemId = 0;

  DESCRIBED(ChapterDropItem)
};

// A chapter's drops. A tap on one opens its details, and a second one closes them.
class ChapterDropPanel : public engine::Component {
 public:
  engine::Ref<engine::Transform> dropItemContent;
  engine::Ref<ItemDetailWindow> detail;
  engine::Ref<engine::Label> textChapterIdx;

  void ShowDropItem(int chapterId);

 private:
  static constexpr int NoItem = -1;

  void ShowDetail(int itemId);

  int _currentClickedItemId = NoItem;

  DESCRIBED(ChapterDropPanel)
};

// The content of the hub's prompt for a chapter that has opened.
class UnlockChapterInfo : public engine::Component {
 public:
  engine::Ref<engine::Label> textChapterIdx, textChapterTitle;
  engine::Ref<engine::SceneObject> hardChapterMark;
  engine::Ref<engine::Image> imageChapterIcon;
  engine::Ref<engine::Transform> dropItemContent;
  engine::Ref<ItemDetailWindow> itemDetail;

  void UpdateData(int chapterId);

  DESCRIBED(UnlockChapterInfo)
};

struct LevelIconData {
  engine::Ref<engine::Label> chapter, completeText;
  engine::Ref<engine::Image> completeFrame, completeMark, icon, selectFrame;
  engine::Ref<engine::Button> button;

  DESCRIBED(LevelIconData)
};

// A chapter in a list: locked, under way or complete.
class LevelIconItem : public engine::Component {
 public:
  LevelIconData data;

  // Throws for an unknown chapter.
  void Set(int chapId);
  void SetLock();
  void SetComplete() { SetOpen(true); }
  void SetOngoing() { SetOpen(false); }
  void SetBaseInfo(const ChapterResData& chapter);

 private:
  void SetOpen(bool complete);
  void ShowParts(bool open);

  DESCRIBED(LevelIconItem)
};

// The way into the boss dungeon. Its layout binds the button.
class NightmareBossView : public engine::Component {
 public:
  engine::Ref<engine::Label> textNext;  // how the next nightmare is reached

  void OnBattleClicked();

 protected:
  void OnEnable() override;

  DESCRIBED(NightmareBossView)
};

// Three lines of tasks, of which only the first is shown.
class TaskPanelView : public engine::Component {
 public:
  engine::Ref<engine::Label> Task1, Task2, Task3;
  engine::Ref<engine::Image> Check1, Check2, Check3;  // left to the layout

 protected:
  void OnEnable() override;

  DESCRIBED(TaskPanelView)
};

// Names a label for a count, which scripts write.
class ResCountView : public engine::Component {
 public:
  engine::Ref<engine::Label> ResText;

  DESCRIBED(ResCountView)
};
