#pragma once
// The tutorial of the home scene: ten steps from changing an armor over upgrading the weapon to the first level.
#include "engine/base/Dictionary.h"
#include "ui/framework/overlay/Guide.h"
#include "ui/framework/screen/HudView.h"

// Draws one step. Its action runs once, when the player has done what the step asks.
class UIMainGuideView : public HudView {
 public:
  engine::Ref<Guide> guideMask;
  engine::Ref<engine::SceneObject> guideFinger;
  engine::Ref<engine::Image> guideIcon;
  engine::Ref<engine::Image> guideBlank;  // takes the click on a text
  engine::Ref<engine::Label> guideText;   // its parent is the box
  engine::Vector3 fingerOffse{100, -20, 0};
  bool isClicked = false;

  void ShowGuideWithTextOnly(const std::string& text, engine::Callback<> action);
  void ShowGuideWithFingerOnly(engine::Ref<engine::Image> target, engine::Callback<> action);
  void ShowGuideWithFingerText(engine::Ref<engine::Image> target, const std::string& text, engine::Callback<> action);
  // The target's own listeners run as usual. It takes the place of the hook before it.
  void ClickAction(engine::Ref<engine::Image> target, engine::Callback<> action);

 private:
  void ShowText(bool show, const std::string& text = {});

  DESCRIBED(UIMainGuideView)
};

// On the hub's object. A step shows when it is asked for while it is the current one. The mask takes all clicks but
// those on the step's target, so the step waits while that cannot be pressed. The server keeps three checkpoints, so
// without a server there is no guide.
class UIMainGuideCtrl : public engine::Component {
 public:
  struct GuideNode {
    int idx = 0;
    engine::Ref<engine::Image> nodeTarget;

    DESCRIBED(GuideNode)
  };

  std::vector<GuideNode> guideTaregts;
  engine::Ref<UIMainGuideView> view;
  engine::Dictionary<int, GuideNodeData> MapGuideIdxToData;
  std::vector<int> AutoNextIdx{10};  // these follow a finger step at once

  UIMainGuideCtrl();

  // At first, where the guide resumes.
  int CurrentIdx();
  void SetCurrentIdx(int idx) { currentIdx_ = idx; }
  // For a step that the scene gives no target.
  void AddNodeTarget(int idx, engine::Ref<engine::Image> target);
  // With `autoNext`, the following step shows as soon as this one has ended.
  void ShowGuideByIdx(int idx, bool autoNext);
  void ShowGuideByType(GuideViewType type, engine::Ref<engine::Image> target, const std::string& text);
  void Next();

  // The last step whose checkpoint is saved, or the first.
  int GetNetSave() const;
  bool CheckNetSave(int idx) const { return GetNetSave() > idx; }
  // Saves the checkpoint of the step before.
  void NetSave(int idx) const;
  engine::Ref<engine::Image> GetNodeTarget(int idx) const;
  // Whether a click on its middle would reach it, were it not for the guide.
  bool IsInReach(engine::Ref<engine::Image> target) const;

 protected:
  void OnLateFrame() override;

 private:
  int currentIdx_ = 0;
  int pointingStep_ = 0;  // while it is the current one, it shows or waits
  bool autoNext_ = false;

  DESCRIBED(UIMainGuideCtrl)
};
