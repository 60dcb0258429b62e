#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "framework/core/Holder.h"
#include "tools/panels/UIGMBoxUnit.h"

class BuffEffectBase;

// The GM panel's page that shows and changes the player of the running battle. It sets no limits of its own.
class UIGMPlayerPropertyView : public Holder<> {
 public:
  DESCRIBED_ENUM(GMPlayerProperty, Atk, ShootRange, CritRate, CritDamage, Speed, HPMax, BulletDamageDown,
                 ColliderDamageDown, DodgeRate, CureRate, AtkSpeed, Shield, ShieldTime);

  engine::Ref<engine::SceneObject> Root_PlayerInfo;
  engine::Ref<engine::SceneObject> prefab_NumberBox, prefab_ToggleBox, prefab_Inspector, prefab_ChipBox;
  engine::Ref<engine::Button> Btn_Close;
  float ShieldTime = 5;  // seconds, of the shields that it adds

  engine::Dictionary<GMPlayerProperty, std::function<float()>> MapGetProp;

  void Init();
  // Opens it, if there is a player.
  void Refresh();
  // Adds the value; only ShieldTime is set to it.
  void ChangeValue(GMPlayerProperty type, float value);

 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  void AddStateRows(GMRows& rows);
  void AddGrowthRows(GMRows& rows);
  void AddStatRow(GMRows& rows, const std::string& name, GMPlayerProperty type);
  void AddCostRows(GMRows& rows);
  void MultiplyDamage(float rate);
  void EndMultiplier();

  engine::Shared<std::vector<engine::Shared<BuffEffectBase>>> belist;  // its damage multiplier

  DESCRIBED(UIGMPlayerPropertyView)
};
