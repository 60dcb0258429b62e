#include "framework/game/audio/nodes/AudioNode.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"

using namespace engine;

void AudioNode::OnWake() {
  if (triggerType != AudioTriggerType::OnClick) return;
  if (const Ref<Button> button = GetComponent<Button>()) button->OnClick.Add({this, [this] { Play(); }});
  if (const Ref<Toggle> toggle = GetComponent<Toggle>()) toggle->OnValueChanged.Add(On<&AudioNode::OnToggled>(this));
}

void AudioNode::PlayOn(AudioTriggerType trigger) {
  if (triggerType == trigger) Play();
}

void AudioNode::OnToggled(bool isOn) {
  if (isOn) Play();
}

DESCRIBE(AudioNode) {
  type.Inherits<Component>()
      .Implements<IAudioNode>()
      .Fields<&AudioNode::triggerType>()
      .Methods<&AudioNode::Play, &AudioNode::Stop, &AudioNode::OnEffectPlay>();
}
