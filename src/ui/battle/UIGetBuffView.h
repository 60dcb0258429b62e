#pragma once
#include "engine/base/Dictionary.h"
#include "ui/framework/screen/HudView.h"

// One choice of the GetBuff page, on its button.
class UIBuffChoiceView : public engine::Component {
 public:
  engine::Ref<engine::Image> frame, icon;
  engine::Ref<engine::Label> buffTitle, description;

  DESCRIBED(UIBuffChoiceView)
};

struct BuffChoiceLayout {
  engine::Ref<engine::SceneObject> root;
  std::vector<engine::Ref<engine::Button>> choices;
  engine::Ref<engine::Button> redraw;

  DESCRIBED(BuffChoiceLayout)
};

// The pictures of all buffs, and the GetBuff page. While that is shown, it holds the game paused and lists the offer.
class UIGetBuffView : public HudView {
 public:
  BuffChoiceLayout typeA, typeB;  // with the detailed descriptions, and with the short ones
  engine::Ref<engine::Button> openNDAButton, closeNDAButton;
  engine::Ref<engine::SceneObject> guide;  // shown over the tutorial's offers

  engine::Dictionary<int, engine::Ref<engine::Sprite>> SkillIcons;  // by buff id

  // Once a battle, so that no page has to load a picture.
  void Load();
  engine::Ref<engine::Sprite> GetBuffRaritySprite(int buffId) const;
  // None for a buff that is for no kind of weapon.
  engine::Ref<engine::Sprite> GetBuffWeaponTypeSprite(int buffId) const;
  void ShowOffer(bool mayRedraw);

 protected:
  void OnEnable() override;
  void OnDisable() override { whileShown_.Release(); }

 private:
  void ShowDetails(bool detailed);
  void Fill(UIBuffChoiceView& choice, int buffId, bool detailed) const;

  Holdings whileShown_;

  DESCRIBED(UIGetBuffView)
};
