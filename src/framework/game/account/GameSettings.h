#pragma once
#include "framework/core/MonoSingleton.h"

// The player's sound and battle-control settings. Each is kept under the account's preference key, and is on disk when
// its setter returns. Setters check no range.
class GameSettings : public MonoSingleton<GameSettings> {
 public:
  // Reads the mute settings. They are answered from memory until the next Init, which comes with each login, while all
  // others follow the store, and so the account.
  engine::Ref<GameSettings> Init() override;

  bool IsBGMMute();
  void SetBGMMute(bool bMute);
  // Sounds that are playing run on.
  bool IsSEMute();
  void SetSEMute(bool bMute);
  // 0 to 1.
  float GetBGMVolume() const;
  void SetBGMVolume(float volume);
  float GetSEVolume() const;
  void SetSEVolume(float volume);

  // A factor from 0 to 2.
  float GetBattleRushSensitivity() const;
  void SetBattleRushSensitivity(float fValue);
  // Whether the dash has a button on the screen.
  bool GetBattleRushButtonOn() const;
  void SetBattleRushButtonOn(bool isOn);
  // 0 is on the right, anything else on the left.
  int GetBattleSkillIconPos() const;
  void SetBattleSkillIconPos(int iPos);
  // The battle camera's distance and rotation as shares of their ranges; negative when none was chosen.
  float GetBattleCameraD() const;
  void SetBattleCameraD(float fValue);
  float GetBattleCameraR() const;
  void SetBattleCameraR(float fValue);

 private:
  bool loaded_ = false;
  bool bgmMute_ = false;
  bool seMute_ = false;

  DESCRIBED(GameSettings)
};
