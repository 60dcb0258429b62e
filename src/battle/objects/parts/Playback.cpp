/*
 * Starts an animation clip on being enabled or on request, both by way of PlayAnim, and in a
 * separate component stops audio when its object is disabled.
 */
#include "battle/objects/parts/Playback.h"

#include "engine/animation/clips/AnimationClip.h"
#include "engine/base/types/Describe.h"
#include "framework/game/audio/nodes/AudioNode.h"
#include "framework/game/time/ClipPlayback.h"

using namespace engine;

void IEnumeratorPlayAnimtion::OnEnable() {
  if (PlayAutomatically) PlayAnim("");
}

void IEnumeratorPlayAnimtion::PlayAnim(std::string clipName) {
  if (!animation) return;
  // The default clip's name is read from the player, so this has to follow the null check above.
  if (clipName.empty()) clipName = animation->DefaultClip->Name;
  // The clip runs in a routine of this component, so the caller does not wait for its end.
  StartRoutine(GameHelper::Play(animation, clipName, false));
}

// An object may carry several audio nodes, so each one is stopped.
void tempStopLoopNode::OnDisable() {
  for (const Ref<IAudioNode>& node : GetComponents<IAudioNode>()) node->Stop();
}

DESCRIBE(IEnumeratorPlayAnimtion) {
  using T = IEnumeratorPlayAnimtion;
  type.Inherits<Component>().Fields<&T::animation, &T::PlayAutomatically>().Methods<&T::Play, &T::PlayAnim>();
}

DESCRIBE(tempStopLoopNode) { type.Inherits<Component>(); }
