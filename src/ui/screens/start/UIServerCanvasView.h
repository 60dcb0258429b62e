#pragma once
#include "engine/base/async/Task.h"
#include "ui/framework/screen/Wired.h"
#include "ui/screens/start/StartFlow.h"

namespace engine {
class TextInput;
}
class UIABLoadView;

// The first screen. It chooses the server, and its button begins the boot.
class UIServerCanvasView : public Wired<> {
 public:
  // The preference that holds the name for a login without the SDK.
  static constexpr const char* AccountKey = "loginInName";
  // Otherwise the console shows only errors from this screen on.
  static inline bool KeepsLog = false;

  engine::Ref<engine::Dropdown> dropDown;
  engine::Ref<engine::Label> Text_Tips;
  engine::Ref<engine::Button> Btn_Start, Btn_ClearVersion;
  engine::Ref<engine::TextInput> Input_AccountName;
  engine::Ref<UIABLoadView> ABLoadView;
  engine::Ref<engine::SceneObject> Panel_Name, Panel_Age;
  engine::Ref<engine::Button> Btn_Age, Btn_Age_Confirm;
  StartFlow::ServerTable mapNameToIp;

  void OnDropDownValueChange() { StartFlow::ChooseServer(*dropDown, mapNameToIp); }
  engine::Task<> InitNetClient();

 protected:
  void OnWake() override;

 private:
  void WireControls();
  void BlinkTip();
  void SelectDefaultServer();

  DESCRIBED(UIServerCanvasView)
};
