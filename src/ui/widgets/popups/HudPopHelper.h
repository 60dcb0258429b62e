#pragma once
#include "ui/framework/screen/HudBase.h"

class ArmorDetailsInfo;
class ItemDetailWindow;
class UIHelpWindowView;
class UIRewardView;
class UIWeaponRewardView;
class WeaponDetailsInfo;

namespace Internet::Data {
struct ItemAddInfo;
struct Weapon;
}  // namespace Internet::Data

namespace Vantrel::Data::Model {
struct ArmorData;
}

// The canvas above all screens, with the pop-ups that they share. It is kept across scenes, but they close.
//
//   HudPopHelper::Instance()->PopItemDetail(itemId);
class HudPopHelper : public engine::Component {
 public:
  engine::Ref<engine::Image> Img_Dot;
  engine::Ref<engine::Transform> Root_DotDrawer;
  engine::Ref<ItemDetailWindow> itemDetailWindow;
  engine::Ref<UIHelpWindowView> helpWindowView;
  engine::Ref<WeaponDetailsInfo> weaponDetail;
  engine::Ref<UIWeaponRewardView> weaponRewardView;
  engine::Ref<UIRewardView> rewardView;
  engine::Ref<ArmorDetailsInfo> armorDetails;

  // The one that woke last. Where no scene has brought one, it is made from its template.
  static engine::Ref<HudPopHelper> Instance();

  // Onto this scene's interface camera.
  void SetCam();

  void PopItemDetail(int itemId);
  void PopWeaponDetail(engine::Shared<Internet::Data::Weapon> weapon);
  void PopArmorPreview(engine::Shared<Vantrel::Data::Model::ArmorData> armor);
  // By keys of the table "localization": one text, or a section for each. An unknown key is logged and shows nothing.
  void PopHelpWindow(const std::string& key, bool IsLockScroll = false);
  void PopHelpWindow(const std::vector<std::string>& keys, bool IsLockScroll = false);
  void PopWeaponRewardPgae(engine::Shared<Internet::Data::Weapon> weapon, engine::Callback<> afterBack);
  void PopRewardPageNormal(engine::Shared<Internet::Data::ItemAddInfo> gains);
  // Marks that place of the canvas for some seconds.
  void PaintDot(float x, float y);

 protected:
  void OnWake() override;

 private:
  void CloseWindows();

  DESCRIBED(HudPopHelper)
};

// A screen that outlives its scene.
class UIHudHelperCtrl : public HudBase {
 public:
  engine::Ref<ItemDetailWindow> itemDetailWindow;

  void InitState() override { Owner().KeepAcrossScenes(); }

  DESCRIBED(UIHudHelperCtrl)
};

class UIHudHelperView : public HudView {
  DESCRIBED(UIHudHelperView)
};
