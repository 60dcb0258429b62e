#pragma once
#include "ui/framework/screen/HudView.h"

namespace Vantrel::Data::Model {
struct LotteryPreviewData;
}

// The pools as the table of odds numbers them, which is not as GACHA_POOL_TYPE does.
DESCRIBED_ENUM(SupplyType, Weapon = 1, Armor, Chip);

// One thing that a pool may give.
class SupplyIconItem : public engine::Component {
 public:
  engine::Ref<engine::Image> back, icon;
  engine::Ref<engine::Label> itemname;
  engine::Ref<engine::Image> iconFragment, imgCountBg, rankBg, rankImg;
  engine::Ref<engine::SceneObject> locked;  // over an armor that the player may not wear yet
  engine::Ref<engine::Label> reqLv;

  void SetItem(int id, const Vantrel::Data::Model::LotteryPreviewData& data);
  void SetIcon(const std::string& iconName) { Widgets::SetIcon(icon, iconName); }
  void SetName(const std::string& name) { Widgets::SetText(itemname, name); }
  static int GetGrade(int level);

  DESCRIBED(SupplyIconItem)
};

// The odds of one quality and kind, and the things that share them.
class ProbabilityViewItem : public engine::Component {
 public:
  engine::Ref<engine::Label> tip;
  engine::Ref<engine::Transform> conten;

  void Init(const Vantrel::Data::Model::LotteryPreviewData& data);

  DESCRIBED(ProbabilityViewItem)
};

// A pool's odds, the best quality first.
class UIProbabilityWindow : public HudView {
 public:
  engine::Ref<engine::SceneObject> weaponEx;   // for the weapons' pool only
  engine::Ref<engine::Transform> mainContent;  // its first two children stay
  engine::Ref<engine::SceneObject> item;
  engine::Ref<engine::Button> btnBack;
  engine::Ref<engine::Label> tip;

  SupplyType type = SupplyType::Armor;

  void Show(SupplyType pool);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIProbabilityWindow::Show); }

 protected:
  void OnWake() override;

 private:
  void RemoveRows();

  DESCRIBED(UIProbabilityWindow)
};
