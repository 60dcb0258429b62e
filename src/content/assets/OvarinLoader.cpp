/*
 * Settings go first because BundleLoader asks OvarinSettings::Current for its paths; a throw in an
 * earlier step leaves the bundle manifest unread.
 */
#include "content/assets/OvarinLoader.h"

#include "content/assets/BundleLoader.h"
#include "content/assets/OvarinResource.h"
#include "content/assets/OvarinSettings.h"
#include "engine/base/types/Describe.h"

namespace Ovarin::OvarinLoader {

engine::Task<> Init() {
  OvarinSettings::Load();
  co_await OvarinResource::LoadManifest();
  Core::BundleLoader::I()->LoadManifest();
}

DESCRIBE_NAMESPACE(Ovarin::OvarinLoader) { type.Methods<&Init>(); }

}  // namespace Ovarin::OvarinLoader
