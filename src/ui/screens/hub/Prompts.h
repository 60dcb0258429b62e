#pragma once
// The contents of the hub's dialogs of good news.
#include "ui/framework/screen/Widgets.h"

class UILevelUpWindow : public engine::Component {
 public:
  engine::Ref<engine::Label> lv;

 protected:
  void OnEnable() override;

  DESCRIBED(UILevelUpWindow)
};

class UnlockSystemInfo : public engine::Component {
 public:
  engine::Ref<engine::Image> imageSystemIcon;
  engine::Ref<engine::Label> textSystemName, textPurpose;

  void UpdateData(int systemId);

  DESCRIBED(UnlockSystemInfo)
};
