/*
 * Keeps a volume in the roster just while it is enabled, which is where PostProcessor::For looks
 * for it.
 */
#include "engine/render/post/Volume.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Roster.h"

namespace engine {

Shared<PostEffect> Volume::Find(std::string_view name) const {
  // Skips empty entries and takes the first match, even if that effect is inactive.
  const auto found =
      std::ranges::find_if(Effects, [&](const auto& effect) { return effect && effect->Name() == name; });
  return found == Effects.end() ? nullptr : *found;
}

void Volume::OnEnable() { detail::Roster<Volume>::Join(*this); }
void Volume::OnDisable() { detail::Roster<Volume>::Leave(*this); }

DESCRIBE(Volume) { type.Inherits<Component>().Fields<&Volume::Effects, &Volume::Priority>().Methods<&Volume::Find>(); }

}  // namespace engine
