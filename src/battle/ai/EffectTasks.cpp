#include "battle/ai/EffectTasks.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/parts/MatReplace.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/state/GameState.h"

using namespace engine;
using GameHelper::CameraFocus;

void PlayEffectWithPrefab::Begin() {
  if (!*targetPrefab) return Fail();
  const Ref<PlayerActor> player = GameHelper::Player();
  if (isPlayerPos && !player) return;
  const Vector3 point = isPlayerPos ? player->GetTransform().Position() : *Point;
  EffectCtrl::PlayPooled(*targetPrefab, point + *Offset, effectSize, effectLifeTime);
}

void PlayByEffectSystem::Begin() {
  if (!*Effect) return;
  EffectSystem& effects = EffectSystem::Instance();
  const Ref<SceneObject> played = IsTemplate ? effects.PlayFromPrefab(*Effect, GetTransform(), LifeTime, FollowsParent)
                                             : effects.PlayFromInstance(*Effect, LifeTime, FollowsParent);
  if (Offset == Vector3::Zero) return;
  Transform& place = played->GetTransform();
  FollowsParent ? place.SetLocalPosition(place.LocalPosition() + Offset) : place.SetPosition(Position() + Offset);
}

void MatReplaceAction::Begin() {
  const Ref<MatReplace> swap = GetComponentInChildren<MatReplace>();
  if (!swap || !*from || !*to) return;
  swap->Init(*from, *to);
  swap->Replace();
}

bool SoundTask::Play(SENode node) const {
  const Ref<AudioSystem> audio = AudioSystem::Instance();
  const AudioSEData* sound = audio->MapSENodeToData().Find(node);
  if (!sound) return false;
  audio->PlaySE(Group, audio->DrawClip(sound->clipNames), Position(), nullptr, sound->maxPlayingCount);
  return true;
}

void AudioNodeInBehavior::OnInit() {
  if (!Sound->empty()) node_ = ParseSENode(*Sound);
}

void AudioNodeInBehavior::Begin() {
  if (!Play(node_)) Log::Warning("AudioNodeInBehavior:找不到{0}", node_);
}

void CameraShakeNode::Begin() { EventManager::QueueEvent(CameraShakeEvent(*Strength)); }

void AddCameraFocus::Begin() {
  if (Objects->empty()) return;
  CameraFocus.insert(CameraFocus.end(), Objects->begin(), Objects->end());
  GameHelper::CameraFocusClean();
}

void RemoveCameraFocus::Begin() {
  if (Objects->empty()) return;
  for (const Ref<SceneObject>& object : *Objects) {
    if (std::erase(CameraFocus, object) == 0)
      Log::Warning("RemoveCameraFocus: 集合中找不到{0}", object ? object->Name() : "");
  }
  GameHelper::CameraFocusClean();
}

DESCRIBE(PlayEffectWithPrefab) {
  using T = PlayEffectWithPrefab;
  type.Inherits<ActorTask>().Fields<&T::targetPrefab, &T::isPlayerPos, &T::effectLifeTime, &T::effectSize>();
  type.Field<&T::Point>("目标点").Field<&T::Offset>("偏移坐标");
}
DESCRIBE(PlayByEffectSystem) {
  using T = PlayByEffectSystem;
  type.Inherits<ActorTask>()
      .Field<&T::IsTemplate>("特效来自预制体")
      .Field<&T::Effect>("特效")
      .Field<&T::LifeTime>("寿命")
      .Field<&T::FollowsParent>("跟随父物体")
      .Field<&T::Offset>("坐标偏移");
}
DESCRIBE(MatReplaceAction) { type.Inherits<ActorTask>().Fields<&MatReplaceAction::from, &MatReplaceAction::to>(); }
DESCRIBE(SoundTask) { type.Inherits<ActorTask>().Field<&SoundTask::Group>("音频组"); }
DESCRIBE(AudioNodeInBehavior) { type.Inherits<SoundTask>().Field<&AudioNodeInBehavior::Sound>("声音事件"); }
DESCRIBE(AudioSENodeInBehavior) { type.Inherits<SoundTask>().Field<&AudioSENodeInBehavior::Sound>("声音事件"); }
DESCRIBE(CameraShakeNode) { type.Inherits<ActorTask>().Field<&CameraShakeNode::Strength>("抖动值"); }
DESCRIBE(AddCameraFocus) { type.Inherits<ActorTask>().Field<&AddCameraFocus::Objects>("对象集合"); }
DESCRIBE(RemoveCameraFocus) { type.Inherits<ActorTask>().Field<&RemoveCameraFocus::Objects>("对象集合"); }
