#include "engine/animation/skeleton/SkeletonPlayer.h"

#include "engine/base/types/Describe.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/graphics/Graphic.h"

namespace engine {

void SkeletonPlayer::SetData(Ref<SkeletonData> data) {
  data_ = data;
  built_ = false;
}

void SkeletonPlayer::Build() {
  if (std::exchange(built_, true)) return;
  tracks_.clear();
  mixer_.StopAll();
  if (const Ref<SceneObject> former = std::exchange(figure_, nullptr)) {
    former->SetActive(false);
    former->Destroy();
  }
  if (!data_) return;
  if (data_->Rig) figure_ = Instantiate(data_->Rig, GetTransform());
  if (figure_ && Material) {
    for (const auto& part : figure_->GetComponentsInChildren<Renderer>(Inactive::Include)) {
      part->SetSharedMaterial(Material);
    }
    for (const auto& part : figure_->GetComponentsInChildren<Graphic>(Inactive::Include)) part->SetMaterial(Material);
  }
  if (!StartingAnimation.empty()) SetAnimation(0, StartingAnimation, StartingLoop);
}

Shared<ClipState> SkeletonPlayer::SetAnimation(int track, std::string_view name, bool loop) {
  Build();
  const Ref<AnimationClip> clip = data_ ? data_->FindAnimation(name) : nullptr;
  if (!clip) {
    Log::Error("The skeleton of \"{0}\" has no animation \"{1}\"", Owner().Path(), name);
    return nullptr;
  }
  const Shared<ClipState> state = Share(ClipState(clip->Name, clip));
  state->Layer = track;
  state->Wrap = loop ? WrapMode::Loop : WrapMode::ClampForever;
  mixer_.CrossFade(state, tracks_.contains(track) ? Fade : 0);
  return tracks_[track] = state;
}

Shared<ClipState> SkeletonPlayer::GetCurrent(int track) {
  Build();
  return tracks_.contains(track) ? tracks_[track] : nullptr;
}

void SkeletonPlayer::ClearTrack(int track) {
  if (const Shared<ClipState> state = GetCurrent(track)) mixer_.Stop(*state);
  tracks_.erase(track);
}

void SkeletonPlayer::Advance(float seconds) {
  Build();
  Transform& root = figure_ ? figure_->GetTransform() : GetTransform();
  mixer_.Advance(seconds, root, Owner());
  for (const Shared<ClipState>& state : mixer_.Lapped()) Completed(state->Layer, state->Name());
}

DESCRIBE(SkeletonPlayer) {
  using P = SkeletonPlayer;
  type.Inherits<Animated>()
      .Field<&P::data_, &P::SetData>("Data")
      .Field<&P::figure_>("Figure")
      .Fields<&P::StartingAnimation, &P::StartingLoop, &P::Material, &P::Fade>()
      .State<&P::Completed>()
      .Methods<&P::SetAnimation, &P::GetCurrent, &P::ClearTrack>();
}

}  // namespace engine
