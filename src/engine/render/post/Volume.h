#pragma once
#include "engine/base/Nullable.h"
#include "engine/render/post/PostEffect.h"
#include "engine/scene/Component.h"

namespace engine {

// Post effects for every camera that wants them and sees this object's layer:
//
//   Volume: {Effects: [{Class: Bloom, Intensity: 2}, {Class: Vignette}]}
class Volume : public Component {
 public:
  std::vector<Shared<PostEffect>> Effects;
  float Priority = 0;  // of two active effects of one name, that of the higher volume counts

  // None when it has no effect of that name.
  Shared<PostEffect> Find(std::string_view name) const;

 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(Volume)
};

}  // namespace engine
