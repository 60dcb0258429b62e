#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/math/Color.h"
#include "ui/framework/screen/Wired.h"

// What a visual novel shows: a background, portraits at three positions, the text box and the log.
class VNView : public Wired<> {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  engine::Ref<engine::Image> background;
  Object panelL, panelC, panelR;
  Object textBox, logBox, skipWin, selection, autoMark;
  Object s_itemPrefab;  // a choice's button
  engine::Ref<engine::Label> nameText, dialogText, logText;
  engine::Ref<engine::Button> autoBt, skipBt, logBt;
  bool bDialogAllShow = false;
  bool bAutoDialog = false;

  // The positions by their names in a script, from left to right.
  virtual engine::Dictionary<std::string, Object> Positions() const;

  void SetNullBackground() { SetBackgroundColor(engine::Color::Clear); }
  void SetBlackBackground() { SetBackgroundColor(engine::Color::Black); }
  // Unseen until it is shown.
  void SetBackground(engine::Ref<engine::Sprite> sprite);
  void ChangeToBlackBackground() { FadeBackground(engine::Color::Black); }
  // In place of the position's portrait.
  virtual Object SetPanel(Object position, Object portrait);
  void Show(Object target);
  void Hide(Object target);
  void BeginVN();

  // Shades all portraits but the one at that position; and none.
  void SetPosDialog(Object position);
  void ResetPosDialog() { SetPosDialog(nullptr); }
  void SetNameText(const std::string& name) { Widgets::SetText(nameText, name); }
  void SetDialogText(const std::string& text) { Widgets::SetText(dialogText, text); }
  engine::Routine dialogEachChar(std::string dialog, float interval);
  void AddLogText(const std::string& name, const std::string& text);
  void ScrollLogTextToEnd();

  void SetMark(bool on) { Widgets::SetActive(autoMark, on); }
  void OnClickAutoBt() { SetMark(bAutoDialog = !bAutoDialog); }
  void OnClickSkipBt();
  void OnClickLogBt();

 protected:
  void OnWake() override;

 private:
  void SetBackgroundColor(engine::Color color);
  void FadeBackground(engine::Color color);

  engine::Dictionary<Object, Object> panelToInss;

  DESCRIBED(VNView)
};

// With the centre position alone, where portraits are twice as large.
class VNView_V : public VNView {
 public:
  engine::Dictionary<std::string, Object> Positions() const override { return {{"SpineC", panelC}}; }
  Object SetPanel(Object position, Object portrait) override;

  DESCRIBED(VNView_V)
};
