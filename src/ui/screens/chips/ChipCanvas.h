#pragma once
#include "ui/framework/screen/HudBase.h"
#include "ui/screens/chips/ChipParts.h"

class ChipBagUIView;
class ChipDetailUIView;
class ChipTerminalUIView;
class ChipUpgradeUIView;
class UIMainCtrl;
struct UIChipDetailClick;
struct UIChipTerminalInstall;
struct UIUpdateEvent;

// Shape and FeedBack have an object and no way to it; UpgradeResult has neither.
DESCRIBED_ENUM(ChipUIPage, Terminal, Shape, Upgrade, FeedBack, UpgradeResult);

// The pages, dialogs and tabs of the chips' screen.
class ChipCanvasView : public HudView {
 public:
  engine::Ref<ChipTerminalUIView> chipTerminalUIView;
  engine::Ref<ChipUpgradeUIView> chipUpgradeUIView;
  engine::Ref<ChipBagUIView> chipBagUIView;
  engine::Ref<ChipDetailUIView> chipDetailUIView;
  engine::Ref<engine::Toggle> Btn_Terminal, Btn_Shape, Btn_Upgrade, Btn_FeedBack;
  ChipParts::Object RedDot_Btn_Terminal, RedDot_Btn_Shape, RedDot_Btn_Upgrade, RedDot_Btn_FeedBack;

  // Begins at the terminal.
  void Refresh(const engine::Args& args) override;
  void StateCodeUpdate() override;
  void AddRedDotInvokeCall() override;
  void RemoveRedDotInvokeCall() override;

  void OnClickOpenChipBag(const UIChipTerminalInstall&);
  void OnClickOpenChipDetail(const UIChipDetailClick& e);
  void UIUpdateEventHandler(const UIUpdateEvent& e);

  DESCRIBED(ChipCanvasView)
};

// The chips' screen, "P_ChipCanvas" in the home scene. Its root takes the place of the hub's.
class ChipCanvasCtrl : public HudBase {
 public:
  std::vector<ChipParts::Object> pageDic;  // by ChipUIPage

  engine::Ref<ChipCanvasView> View;
  engine::Ref<UIMainCtrl> P_MainCanvas;
  ChipUIPage curPage = ChipUIPage::Terminal;  // from the beginning of a switch on

  void InitState() override;
  void AddListeners() override;

  void OnClickBackToMain();
  void OnClickGoTerminal(bool isOn, engine::Callback<> callback = nullptr);
  void OnClickGoStar(bool isOn);
  // The upgrade page, with the chip that was selected last.
  void OnClickGoStarDetail();
  // Asks the server for the selected chip's next step.
  void OnClickGoToUpgrade();

 private:
  void TurnTo(ChipUIPage page, engine::Callback<> complete = nullptr);
  void ShowUpgraded(int64_t id, bool isRankUp, const ChipParts::Chip& before);

  DESCRIBED(ChipCanvasCtrl)
};
