/*
 * Declares the console's controller, the view it drives and the panels below that view; the icon
 * panel is tied to neither and takes its content from the battle. The buff panel clears itself
 * when it starts, while the buff list resets its count and the icon panel rebuilds its icons each
 * time they are enabled.
 */
#pragma once
// The console in the battle, and its small views, which nothing fills.
#include "battle/core/EquipEnums.h"
#include "tools/prototypes/SharedViews.h"
#include "ui/framework/screen/HudUnit.h"

// Declared outside the namespace, since ConsoleCanvasView has a member of this name and refers to
// the type as ::WindowView.
class WindowView;

namespace Prototype {

class PlayerPropBoxView : public HudView {
 public:
  // The member hides the class of the same name, hence the namespace in front of the type.
  engine::Ref<Prototype::PropLineView> PropLineView;

  void Clear() { DestroyCopies<Prototype::PropLineView>(*this, engine::Inactive::Include); }

 protected:
  void OnEnable() override { Refresh({}); }

  DESCRIBED(PlayerPropBoxView)
};

class BuffLable : public engine::Component {
 public:
  LabelRef Text;

  void SetText(const std::string& name, int lv) { Widgets::SetText(Text, engine::Format("{0} LV{1}", name, lv)); }

  DESCRIBED(BuffLable)
};

class BuffPanel : public engine::Component {
 public:
  engine::Ref<BuffLable> BuffLabelPrefab;
  engine::Ref<engine::Transform> ContantTransfrom;
  std::vector<engine::Ref<BuffLable>> Lables;

  // Puts no new labels in; it leaves the panel empty.
  void Refresh() { ClearLables(); }
  void ClearLables();

 protected:
  void OnStart() override { ClearLables(); }

  DESCRIBED(BuffPanel)
};

class BuffUnitView : public HudUnit {
 public:
  LabelRef Lable, Vaule, ResText;
  ButtonRef Button;

  void SetContent(const std::string& lable, int lv, int res);

  DESCRIBED(BuffUnitView)
};

class BuffListView : public HudView {
 public:
  static constexpr int MaxUpCount = 5;

  engine::Ref<Prototype::BuffUnitView> BuffUnitView;
  LabelRef CountText;
  // Starts full and is filled again whenever the list is enabled; the text then reads 5/5.
  int SurplusUpCount = MaxUpCount;

  void ResetSurplusUpCount();
  // Must follow a change of the count, which does not update the text by itself.
  void SetCountText() { Widgets::SetText(CountText, engine::Format("{0}/{1}", SurplusUpCount, MaxUpCount)); }
  void Clear();

 protected:
  void OnEnable() override { ResetSurplusUpCount(); }

  DESCRIBED(BuffListView)
};

// An icon for each part and chip that was picked up in this battle.
class BattleItemPanel : public engine::Component {
 public:
  // Patterns that AddIcon copies, one for the parts and one for the chips.
  ImageRef DefaultIcon, DefaultChipIcon;
  engine::Ref<engine::Transform> ContantTransform;
  // The copies made by AddIcon, which the panel owns and destroys on the next Refresh.
  std::vector<ObjectRef> Icons;

  void Refresh();
  void Clear() { DestroyAll(Icons); }
  void CreateIcons();

 protected:
  void OnEnable() override { Refresh(); }

 private:
  void AddIcon(const ImageRef& pattern, engine::Ref<engine::Sprite> picture);

  DESCRIBED(BattleItemPanel)
};

class ConsoleCanvasView : public HudView {
 public:
  engine::Ref<Prototype::PlayerPropBoxView> PlayerPropBoxView;
  engine::Ref<BuffPanel> BuffPanelView;
  engine::Ref<Prototype::BuffListView> BuffListView;
  engine::Ref<::WindowView> WindowView;
  ButtonRef Back;

  void Refresh(const engine::Args& args) override;

  DESCRIBED(ConsoleCanvasView)
};

// Hidden until a ShowConsoleUIEvent.
class ConsoleCanvasCtrl : public CtrlOf<ConsoleCanvasView> {
 public:
  ChipPosType CurrentType{};  // of the chip that was clicked last

  void InitState() override;
  void AddListeners() override;

  DESCRIBED(ConsoleCanvasCtrl)
};

}  // namespace Prototype
