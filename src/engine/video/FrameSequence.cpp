#include "engine/video/FrameSequence.h"

#include "engine/base/text/Format.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Texture.h"

namespace engine {
namespace {

class SequenceDecoder final : public VideoDecoder {
 public:
  explicit SequenceDecoder(std::vector<Ref<Texture>> frames) : frames_(std::move(frames)) {}

  const Picture* Frame(int index) override {
    if (!frames_.at(index)) throw std::runtime_error(Format("frame {0} is missing", index));
    return &frames_[index]->Pixels();
  }

 private:
  std::vector<Ref<Texture>> frames_;
};

}  // namespace

VideoFormat FrameSequence::GetFormat() const {
  const Ref<Texture> first = Frames.empty() ? nullptr : Frames.front();
  return {first ? first->Width() : 0, first ? first->Height() : 0, static_cast<int>(Frames.size()), FrameRate};
}

std::unique_ptr<VideoDecoder> FrameSequence::Open() const { return std::make_unique<SequenceDecoder>(Frames); }

DESCRIBE(FrameSequence) { type.Inherits<VideoClip>().Fields<&FrameSequence::Frames, &FrameSequence::FrameRate>(); }

}  // namespace engine
