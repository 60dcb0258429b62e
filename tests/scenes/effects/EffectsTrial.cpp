#include "data/helpers/TimeHelper.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioOutput.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/Label.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/effects/EffectQueue.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/looks/ModelLooks.h"
#include "framework/game/time/TimerUpdate.h"

using namespace engine;

// Blasts from the pool around a dummy, a shield in three parts, the sound settings and a countdown. The log tells what
// happens.
class EffectsTrial : public Component {
 public:
  Ref<SceneObject> Blast, Dummy;
  Ref<EffectQueue> Shield;
  Ref<Transform> MusicLine, SoundLine;
  Ref<Label> Countdown, Pool;

 protected:
  void OnStart() override {
    GameSettings* settings = GameSettings::Instance()->Init().Get();
    AudioSystem& audio = *AudioSystem::Instance()->Init();
    Log::Info("Settings: music {0:P0}, sounds {1:P0}", settings->GetBGMVolume(), settings->GetSEVolume());
    Bind(*MusicLine, settings->GetBGMVolume(), On<&GameSettings::SetBGMVolume>(settings), settings->IsBGMMute(),
         On<&GameSettings::SetBGMMute>(settings));
    Bind(*SoundLine, settings->GetSEVolume(), On<&GameSettings::SetSEVolume>(settings), settings->IsSEMute(),
         On<&GameSettings::SetSEMute>(settings));
    audio.PlayBGM(audio.MapBGMNodeToData().At(BGMNode::进入战斗).clipName);

    constexpr int seconds = 90;
    ShowTimeLeft(GameHelper::TimeHelper.GetTimeSpan(0, 0, 0, seconds));
    const int64_t end = GameHelper::TimeHelper.GetCurrentTimeSpan() + seconds;
    const Callback<TimeSpan> tick = On<&EffectsTrial::ShowTimeLeft>(this);
    TimerUpdate::Instance()->AddDecline(TimerUpdate::Unbounded, end, 1, true, tick);
    RaiseShield();
    StartRoutine(Bombard());
  }

  void OnLateFrame() override {
    for (const Sound& sound : Audio::Playing()) {
      if (heard_.insert(sound.Clip->Name).second) Log::Info("Heard {0} at gain {1:F2}", sound.Clip->Name, sound.Gain);
    }
  }

 private:
  static void Bind(Transform& line, float volume, Callback<float> setVolume, bool muted, Callback<bool> setMute) {
    const Ref<Slider> slider = line.GetComponentInChildren<Slider>();
    slider->SetValueWithoutNotice(volume);
    slider->OnValueChanged.Add(setVolume);
    const Ref<Toggle> toggle = line.GetComponentInChildren<Toggle>();
    toggle->SetIsOnWithoutNotice(muted);
    toggle->OnValueChanged.Add(setMute);
  }

  void ShowTimeLeft(TimeSpan left) {
    Countdown->SetText(GameHelper::TimeHelper.GetFormatTimeSpanStr(left, "h:m:s"));
    Log::Info("Countdown " + Countdown->GetText());
  }

  void RaiseShield() {
    Shield->Init(1.5f, On<&EffectsTrial::RaiseShield>(this), [] { Log::Info("The shield breaks"); });
  }

  Routine Bombard() {
    std::set<Ref<SceneObject>> copies;
    for (int played = 1;; ++played) {
      const Ref<SceneObject> copy = EffectSystem::Instance().PlayFromPrefab(Blast, nullptr, 1);
      const Vector3 offset = Quaternion::Euler(0, played * 137.5f, 0) * Vector3{0, 1, 2};
      copy->GetTransform().SetPosition(Dummy->GetTransform().Position().WithY(0) + offset);
      GameHelper::ShowSolidColor(Dummy);
      copies.insert(copy);
      Pool->SetText(Format("{0} blasts from {1} pooled objects", played, copies.size()));
      if (played % 5 == 0) Log::Info(Pool->GetText());
      co_await Seconds(0.6f);
    }
  }

  std::set<std::string> heard_;

  DESCRIBED(EffectsTrial)
};

DESCRIBE(EffectsTrial) {
  using T = EffectsTrial;
  type.Inherits<Component>()
      .Fields<&T::Blast, &T::Dummy, &T::Shield, &T::MusicLine, &T::SoundLine, &T::Countdown, &T::Pool>();
}
