#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/render/post/PostEffect.h"

namespace engine {

class Camera;

// The effects that the enabled volumes hold for one camera.
class PostProcessor {
 public:
  static PostProcessor For(const Camera& camera);

  bool IsEmpty() const { return effects_.empty(); }
  // The material whose one pass turns the picture into the finished one; valid until the next call.
  const Material& Prepare(RenderTexture& picture) const;

 private:
  Dictionary<std::string, Shared<PostEffect>> effects_;
};

}  // namespace engine
