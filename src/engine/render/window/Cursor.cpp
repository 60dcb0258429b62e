#include "engine/render/window/Cursor.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Texture.h"
#include "engine/scene/Application.h"

namespace engine {
namespace {
constinit Cursor::Look look;
}

void Cursor::Set(Ref<Texture> texture, Vector2 hotspot) { look = {texture, hotspot}; }
const Cursor::Look& Cursor::Current() { return look; }

AT_STAGE(ResetCursor, Stage::EngineShutdown) { look = {}; }

DESCRIBE_NAMESPACE(engine::Cursor) { type.Methods<&Cursor::Set>(); }

}  // namespace engine
