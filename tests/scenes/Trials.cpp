// Each folder here is a trial scene with its content and components: "./run --scene NAME" plays NAME/NAME.scene.
#include "engine/assets/Assets.h"
#include "engine/scene/Application.h"

using namespace engine;

AT_STAGE(MountTrialContent, Stage::Engine) {
  Assets::Mount(AssetSource::OpenFolder(Application::ProgramFolder() / "trial-content"));
}
