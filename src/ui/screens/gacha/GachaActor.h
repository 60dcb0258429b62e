#pragma once
#include "framework/core/events/UIUpdateEvent.h"
#include "ui/framework/screen/Wired.h"

class UISupplyView;

// Beside the ClipPlayer of a pool's box.
class GachaBox : public engine::Component {
 public:
  std::string idleAnimName, openAnimName;
  engine::Ref<engine::SceneObject> openEffect;

  void PlayIdleAnim();
  void PlayOpenAnim();

  DESCRIBED(GachaBox)
};

// The supply page's side in the world. It hears every answer to a draw, opens the box for each thing drawn, and then
// lets the page show the result.
class GachaActor : public Wired<> {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  engine::Ref<UISupplyView> gachaView;
  Object armorModel, chipModel;
  std::vector<Object> gachaEffects;  // by quality; one without an effect plays none

  bool isPlayingGachaEffect = false;
  bool isSkipEffect = false;  // the rest of the five

  void OnBtnArmorSupplyClicked();
  void OnBtnChipSupplyClicked();
  // Ends with a tap, or after three seconds of real time.
  engine::Routine PlayGachaEffect(Internet::Data::GACHA_POOL_TYPE poolType,
                                  engine::Shared<Internet::Data::ItemAddInfo> info, bool needSkip);
  // 0 when nothing in it has one.
  static int GetGachaItemQuality(const Internet::Data::ItemAddInfo& info);

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void UIUpdateEventHandler(const UIUpdateEvent& e);
  engine::Routine Reveal(UIUpdateEvent answer);
  void EndEffect();
  engine::Ref<GachaBox> BoxOf(Internet::Data::GACHA_POOL_TYPE pool) const;

  Holdings revealing_;

  DESCRIBED(GachaActor)
};
