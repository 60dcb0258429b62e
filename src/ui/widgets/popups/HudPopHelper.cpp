#include "ui/widgets/popups/HudPopHelper.h"

#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphics/Image.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/resources/Resources.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/armor/ArmorDetailsInfo.h"
#include "ui/widgets/items/ItemDetailWindow.h"
#include "ui/widgets/items/UIRewardView.h"
#include "ui/widgets/items/UIWeaponRewardView.h"
#include "ui/widgets/popups/UIHelpWindowView.h"
#include "ui/widgets/weapons/WeaponDetailsInfo.h"

using namespace engine;
using ExtensionMethods::OpenObjClickedClose;

namespace {

constexpr int SortingOrder = 100;
constexpr float DotTime = 3, DotFadeTime = 0.5f;

Ref<HudPopHelper> latest;

Shared<Vantrel::Data::Model::LocalizationData> HelpText(const std::string& key) {
  const auto row = Vantrel::Data::LocalData().LocalizationConfig->GetInfo(key);
  if (!row) Log::Error("【帮助面板 Error】  :错误的本地化字段ID  {0}", key);
  return row;
}

}  // namespace

Ref<HudPopHelper> HudPopHelper::Instance() {
  if (!latest) Instantiate(GameHelper::LoadUiSystemPrefab("HudPopHelper"));
  return latest;
}

void HudPopHelper::OnWake() {
  Owner().KeepAcrossScenes();
  Widgets::SetActive(Img_Dot, false);
  latest = this;
  SetCam();
  Scenes::Loaded().Add({this, [this](Ref<Scene>, LoadMode mode) {
                          if (mode == LoadMode::Single) CloseWindows();
                        }});
}

void HudPopHelper::CloseWindows() {
  for (const Ref<Component>& window : std::initializer_list<Ref<Component>>{
           itemDetailWindow, helpWindowView, weaponDetail, weaponRewardView, rewardView, armorDetails}) {
    Widgets::SetActive(window, false);
  }
}

void HudPopHelper::SetCam() {
  const Ref<Canvas> canvas = GetComponent<Canvas>();
  if (HudHelper::PutOnInterfaceCamera(canvas)) canvas->SortingOrder = SortingOrder;
}

void HudPopHelper::PopItemDetail(int itemId) {
  SetCam();
  OpenObjClickedClose(itemDetailWindow->Owner());
  itemDetailWindow->UpdateItem(itemId);
}

void HudPopHelper::PopWeaponDetail(Shared<Internet::Data::Weapon> weapon) {
  SetCam();
  OpenObjClickedClose(weaponDetail->Owner(), [&] { weaponDetail->SetSweapon(*weapon); });
}

void HudPopHelper::PopArmorPreview(Shared<Vantrel::Data::Model::ArmorData> armor) {
  SetCam();
  OpenObjClickedClose(armorDetails->Owner(), [&] { armorDetails->Set(*GameDataHelper::GetPreviewArmor(*armor)); });
}

void HudPopHelper::PopHelpWindow(const std::string& key, bool IsLockScroll) {
  SetCam();
  if (const auto row = HelpText(key)) {
    helpWindowView->Refresh({row->MainHeading, UIHelpWindowType::Single, row->Content, IsLockScroll});
  }
}

void HudPopHelper::PopHelpWindow(const std::vector<std::string>& keys, bool IsLockScroll) {
  SetCam();
  std::string title;
  std::vector<HelpSection> sections;
  for (const std::string& key : keys) {
    const auto row = HelpText(key);
    if (!row) return;
    sections.push_back({row->Subtitle, row->Content});
    title = row->MainHeading;
  }
  helpWindowView->Refresh({title, UIHelpWindowType::Multi, Value(std::move(sections)), IsLockScroll});
}

void HudPopHelper::PopWeaponRewardPgae(Shared<Internet::Data::Weapon> weapon, Callback<> afterBack) {
  SetCam();
  weaponRewardView->Action_OnBackClick = std::move(afterBack);
  weaponRewardView->RefreshActive({weapon});
}

void HudPopHelper::PopRewardPageNormal(Shared<Internet::Data::ItemAddInfo> gains) {
  SetCam();
  rewardView->Refresh({gains});
}

void HudPopHelper::PaintDot(float x, float y) {
  const Ref<SceneObject> dot = ObjectPool::Instance().GetObj(Img_Dot->Owner(), Root_DotDrawer);
  dot->GetTransform().SetLocalScale(Vector3::One);
  dot->GetTransform().SetLocalPosition({x, y, 0});
  dot->SetActive(true);
  const Ref<Graphic> image = dot->GetComponent<Image>();
  image->SetAlpha(1);
  Tweens::Fade(image, 0, DotFadeTime).SetDelay(DotTime).OnComplete([dot] { ObjectPool::Instance().RecycleObj(dot); });
}

DESCRIBE(HudPopHelper) {
  using T = HudPopHelper;
  type.Inherits<Component>()
      .Fields<&T::Img_Dot, &T::Root_DotDrawer, &T::itemDetailWindow, &T::helpWindowView, &T::weaponDetail,
              &T::weaponRewardView, &T::rewardView, &T::armorDetails>()
      .Properties<&T::Instance>()
      .Methods<&T::SetCam, &T::PopItemDetail, &T::PopWeaponDetail, &T::PopArmorPreview, &T::PopWeaponRewardPgae,
               &T::PopRewardPageNormal, &T::PaintDot>();
  type.Methods<Overload<void(const std::string&, bool)>(&T::PopHelpWindow)>().Defaults({false});
  type.Methods<Overload<void(const std::vector<std::string>&, bool)>(&T::PopHelpWindow)>().Defaults({false});
}

DESCRIBE(UIHudHelperCtrl) { type.Inherits<HudBase>().Fields<&UIHudHelperCtrl::itemDetailWindow>(); }

DESCRIBE(UIHudHelperView) { type.Inherits<HudView>(); }
