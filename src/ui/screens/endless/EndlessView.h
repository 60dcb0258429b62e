#pragma once
#include "ui/framework/screen/HudView.h"

class EndlessBounsPage;
class EndlessMainPage;
class EndlessSavePage;

// The endless mode's screen. It opens on its main page.
class EndlessView : public HudView {
 public:
  enum class Page { Main, Bonus, Save };

  engine::Ref<EndlessMainPage> mainPage;
  engine::Ref<EndlessBounsPage> bonusPage;
  engine::Ref<EndlessSavePage> savePage;

  void ChangePage(Page page);
  // A saved run goes on with the weapon that it was saved with.
  void OnBattleClicked();
  void OnSaveClicked() { ChangePage(Page::Save); }
  void OnBonusClicked() { ChangePage(Page::Bonus); }
  void OnClickOpenHelpEndless();

 protected:
  void OnWake() override;
  void OnEnable() override;

 private:
  engine::SceneObject& ObjectOf(Page page) const;
  void Start();

  Page _page = Page::Main;

  DESCRIBED(EndlessView)
};
