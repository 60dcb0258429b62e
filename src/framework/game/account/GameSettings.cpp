/*
 * Reads and writes the player's settings through PlayerPrefsMgr, with one constant per setting
 * that holds its key and default. The two mute flags are also kept in memory and loaded by Init or
 * by the first question. The other getters go to the store on every call. Changes to the music's
 * mute and to both volumes are passed on to the AudioSystem at once.
 */
#include "framework/game/account/GameSettings.h"

#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/audio/AudioSystem.h"

using namespace engine;

namespace {

// Ties a key to its type and default, so that a getter and its setter cannot disagree on them. T
// picks the store's call at compile time: floats have their own, bool and int share the integer
// one.
template <class T>
struct Setting {
  const char* Key;
  T Default;

  T Get() const {
    if constexpr (std::same_as<T, float>) {
      return PlayerPrefsMgr::GetFloat(Key, Default);
    } else {
      const int stored = PlayerPrefsMgr::GetInt(Key, Default);
      // A bool counts as true only when exactly 1 is stored, so a stored 2 reads as false; as an
      // int setting the same 2 comes back unchanged.
      return std::same_as<T, bool> ? stored == 1 : stored;
    }
  }

  void Set(T value) const {
    if constexpr (std::same_as<T, float>) {
      PlayerPrefsMgr::SetFloat(Key, value);
    } else {
      PlayerPrefsMgr::SetInt(Key, value);
    }
    PlayerPrefsMgr::Save();
  }
};

constexpr Setting<bool> BgmMute{"BGMMute", false};
constexpr Setting<bool> SeMute{"SEMute", false};
constexpr Setting<float> BgmVolume{"BGMVolume", 0.8f};
constexpr Setting<float> SeVolume{"SEVolume", 0.8f};
constexpr Setting<float> RushSensitivity{"BattleRushSensitivity", 1};
constexpr Setting<bool> RushButtonOn{"BattleRushButtonOn", false};
constexpr Setting<int> SkillIconPos{"BattleSkillIconPos", 0};
// 0 would be a valid share of the range, so the default has to be negative to be told from a
// choice.
constexpr Setting<float> CameraDistance{"BattleCameraD", -1};
constexpr Setting<float> CameraRotation{"BattleCameraR", -1};

}  // namespace

// Reads the store even if the flags were loaded before, since the account may have changed. It
// does not touch the sound; AudioSystem::Init asks for the flags and applies them.
Ref<GameSettings> GameSettings::Init() {
  bgmMute_ = BgmMute.Get();
  seMute_ = SeMute.Get();
  loaded_ = true;
  return MonoSingleton::Init();
}

bool GameSettings::IsBGMMute() {
  if (!loaded_) Init();
  return bgmMute_;
}

// This works before the first Init too: the value is stored, so the Init that a later getter runs
// reads it back.
void GameSettings::SetBGMMute(bool bMute) {
  BgmMute.Set(bgmMute_ = bMute);
  AudioSystem::Instance()->SetBGMMute(bMute);
}

bool GameSettings::IsSEMute() {
  if (!loaded_) Init();
  return seMute_;
}

// The AudioSystem need not be told, because PlaySE asks IsSEMute before it starts a sound.
void GameSettings::SetSEMute(bool bMute) { SeMute.Set(seMute_ = bMute); }

float GameSettings::GetBGMVolume() const { return BgmVolume.Get(); }

void GameSettings::SetBGMVolume(float volume) {
  // The AudioSystem reads the stored volume again when a piece starts or stops, so a volume that
  // was only applied would be lost then.
  BgmVolume.Set(volume);
  AudioSystem::Instance()->SetBGMdBEx(volume);
}

float GameSettings::GetSEVolume() const { return SeVolume.Get(); }

void GameSettings::SetSEVolume(float volume) {
  SeVolume.Set(volume);
  AudioSystem::Instance()->SetSEdBEx(volume);
}

float GameSettings::GetBattleRushSensitivity() const { return RushSensitivity.Get(); }
void GameSettings::SetBattleRushSensitivity(float fValue) { RushSensitivity.Set(fValue); }
bool GameSettings::GetBattleRushButtonOn() const { return RushButtonOn.Get(); }
void GameSettings::SetBattleRushButtonOn(bool isOn) { RushButtonOn.Set(isOn); }
int GameSettings::GetBattleSkillIconPos() const { return SkillIconPos.Get(); }
void GameSettings::SetBattleSkillIconPos(int iPos) { SkillIconPos.Set(iPos); }
float GameSettings::GetBattleCameraD() const { return CameraDistance.Get(); }
void GameSettings::SetBattleCameraD(float fValue) { CameraDistance.Set(fValue); }
float GameSettings::GetBattleCameraR() const { return CameraRotation.Get(); }
void GameSettings::SetBattleCameraR(float fValue) { CameraRotation.Set(fValue); }

DESCRIBE(GameSettings) {
  using T = GameSettings;
  type.Methods<&T::IsBGMMute, &T::SetBGMMute, &T::IsSEMute, &T::SetSEMute, &T::GetBGMVolume, &T::SetBGMVolume,
               &T::GetSEVolume, &T::SetSEVolume, &T::GetBattleRushSensitivity, &T::SetBattleRushSensitivity,
               &T::GetBattleRushButtonOn, &T::SetBattleRushButtonOn, &T::GetBattleSkillIconPos,
               &T::SetBattleSkillIconPos, &T::GetBattleCameraD, &T::SetBattleCameraD, &T::GetBattleCameraR,
               &T::SetBattleCameraR>();
}
