#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class Button;
class Canvas;
class Image;
class Label;
class RawImage;
class RectTransform;
class Sprite;
}  // namespace engine

class Weapon;
struct EnterShopEvent;
struct GameEndEvent;
struct ShowConsoleUIEvent;

// What the prototype's shop offers.
DESCRIBED_ENUM(TempBuff, MinID = 1000, ATKRate, MissRate, KillCure, ATKCure, CritRate, SpeedRate, StandCure,
               MissileRate, BossAtkBonusRate, MaxID);

// Places the markers of the monsters that are off the screen, and holds the prototype battle's small HUD. It is on the
// object of BattleUtils::ValueDemoMgr.
class DemoUICtrl : public Holder<> {
 public:
  engine::Ref<engine::Button> ResetBt, Pause;
  engine::Ref<engine::Image> BossHP, BossDef, Warning;
  engine::Ref<engine::RawImage> MiniMap;
  engine::Ref<engine::Sprite> Normal, BeAttacked;  // a marker's looks; the second while the player aims at its monster
  engine::Ref<engine::SceneObject> BattlePanel, ResultPanel, ShopPanel, BossHpPanel;
  std::vector<engine::Ref<engine::Button>> ShopOptions;
  engine::Ref<engine::Label> ShopCPText;

  static inline float MaxBossHp = 0;
  static inline int MaxBossDef = 0;

  // Puts the marker on the edge nearest to `tar`, pointing at it; hides it while `tar` is in view.
  void CheckObjOutLeftRight(engine::Ref<engine::SceneObject> tar, engine::Ref<engine::RectTransform> rt);
  // (-1, -1) out of view.
  engine::Vector2 WorldPosToUIPos(engine::Vector3 worldPos, engine::Ref<engine::Canvas> canvas) const;

  void ActiveResetBt(engine::Vector3 worldPos, const std::vector<engine::Ref<Weapon>>& newWeapon);
  void InActiveResetBt();
  void ResetGame();
  void RefreshShopPanel();
  void CloseShopPanel();

  void EnterShopEventHandler(const EnterShopEvent& event);
  void ShowConsoleUIHandle(const ShowConsoleUIEvent& event);
  void GameEndEventHandler(const GameEndEvent& event);

 protected:
  void OnWake() override;
  void OnStart() override;

 private:
  engine::Ref<engine::Canvas> canvas_;

  DESCRIBED(DemoUICtrl)
};
