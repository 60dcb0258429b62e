#include "engine/animation/clips/Pose.h"

#include <bitset>

namespace engine::detail {

using Numbers = AnimatedProperty::Numbers;

// One member of one object. A rotation is blended as a quaternion, so that it takes the shorter way.
struct Pose::Channel {
  Vector4 Blendable(Numbers numbers) const {
    if (!Property.IsRotation()) return std::bit_cast<Vector4>(numbers);
    return std::bit_cast<Vector4>(Quaternion::Euler(numbers[0], numbers[1], numbers[2]));
  }

  // q and -q are one rotation.
  Vector4 OnSideOf(Vector4 other, Vector4 value) const {
    const float dot = other.x * value.x + other.y * value.y + other.z * value.z + other.w * value.w;
    return Property.IsRotation() && dot < 0 ? value * -1 : value;
  }

  void Write() const {
    if (Property.IsRotation()) {
      const Vector3 degrees = std::bit_cast<Quaternion>(Value).Normalized().EulerAngles();
      return Property.Write(*Holder, {degrees.x, degrees.y, degrees.z});
    }
    Numbers numbers = Property.Read(*Holder);
    for (size_t part = 0; part < numbers.size(); ++part) {
      if (Parts[part]) numbers[part] = std::bit_cast<Numbers>(Value)[part];
    }
    Property.Write(*Holder, numbers);
  }

  Ref<Object> Holder;
  AnimatedProperty Property;
  std::optional<Numbers> Base;  // while clips drive it
  std::bitset<4> Parts;         // those driven in this frame
  Vector4 Value;                // of the layers so far
  Vector4 LayerSum;
  float LayerWeight = 0;
};

bool Pose::Binding::IsWhole(const AnimationClip& clip) const {
  size_t bound = 0;
  for (const Group& group : groups_) bound += group.Target->Holder ? group.Tracks.size() : 0;
  return bound == clip.Tracks.size();
}

std::shared_ptr<Pose::Channel> Pose::ChannelOf(const Ref<Object>& holder, const AnimatedProperty& property) {
  for (const auto& channel : channels_) {
    if (channel->Holder == holder && channel->Property.IsSameMember(property)) return channel;
  }
  return channels_.emplace_back(std::make_shared<Channel>(holder, property));
}

Pose::Binding Pose::Bind(const AnimationClip& clip, Transform& root) {
  std::erase_if(channels_, [](const auto& channel) { return !channel->Holder; });
  Binding binding;
  for (size_t index = 0; index < clip.Tracks.size(); ++index) {
    const ClipTrack& track = clip.Tracks[index];
    const Ref<Transform> node = track.Path.empty() ? Ref(&root) : root.Find(track.Path);
    const auto property = node ? AnimatedProperty::Parse(track.Property) : std::nullopt;
    const Ref<Object> holder = property ? property->HolderOn(node->Owner()) : nullptr;
    if (!holder) continue;
    const std::shared_ptr<Channel> channel = ChannelOf(holder, *property);
    auto group = std::ranges::find(binding.groups_, channel, &Binding::Group::Target);
    if (group == binding.groups_.end()) group = binding.groups_.insert(group, {channel});
    group->Tracks.push_back({index, *property});
  }
  return binding;
}

void Pose::Add(const AnimationClip& clip, const Binding& binding, float time, float weight) {
  for (const Binding::Group& group : binding.groups_) {
    Channel& channel = *group.Target;
    if (!channel.Holder) continue;
    if (!channel.Base) channel.Base = channel.Property.Read(*channel.Holder);
    if (channel.Parts.none()) channel.Value = channel.Blendable(*channel.Base);

    Numbers numbers = *channel.Base;
    for (const auto& [index, property] : group.Tracks) {
      if (index >= clip.Tracks.size()) continue;
      const float value = clip.Tracks[index].Curve.Evaluate(time);
      for (size_t part = 0; part < numbers.size(); ++part) {
        if (!property.Covers(part)) continue;
        numbers[part] = value;
        channel.Parts.set(part);
      }
    }
    channel.LayerSum = channel.LayerSum + channel.OnSideOf(channel.LayerSum, channel.Blendable(numbers)) * weight;
    channel.LayerWeight += weight;
  }
}

void Pose::EndLayer() {
  for (const auto& channel : channels_) {
    const float weight = std::exchange(channel->LayerWeight, 0);
    if (weight == 0) continue;
    const Vector4 mean = channel->OnSideOf(channel->Value, std::exchange(channel->LayerSum, {}) * (1 / weight));
    channel->Value = weight >= 1 ? mean : LerpUnclamped(channel->Value, mean, weight);
  }
}

void Pose::Apply() {
  // Writing may wake objects, whose code may bind more.
  for (size_t i = 0; i < channels_.size(); ++i) {
    const std::shared_ptr<Channel> channel = channels_[i];
    if (channel->Parts.any() && channel->Holder) {
      channel->Write();
    } else {
      channel->Base.reset();
    }
    channel->Parts.reset();
  }
}

}  // namespace engine::detail
