#include "engine/input/InputMethod.h"

#include "engine/scene/Application.h"

namespace engine::InputMethod {
namespace {
constinit std::optional<Rect> asking;
}

void Serve(Rect field) { asking = field; }
std::optional<Rect> TakeField() { return std::exchange(asking, std::nullopt); }

AT_STAGE(ForgetEditedField, Stage::EngineShutdown) { asking.reset(); }

}  // namespace engine::InputMethod
