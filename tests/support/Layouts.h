#pragma once
#include "engine/scene/Component.h"

// Checks of screens' layouts. Each gives a line for every fault: EXPECT_THAT(Layouts::TextFaults(*view), IsEmpty()).
namespace Layouts {

// A copy of the template on a new canvas of the kit, after its first frame.
engine::Ref<engine::SceneObject> Show(const std::string& address);

// The references of the game's components, in a template or a scene, that are unset, and their lists of objects or
// components that are empty or have a gap. `unused` lists those that may be, as "Class.field".
std::vector<std::string> UnsetReferences(const std::string& address, const std::vector<std::string>& unused = {});

// Of the active labels at and below `shown`: text that does not fit its rect, leaves the screen or lies over other
// text. What a mask hides does not count. Give it one page or dialog at a time, since a dialog covers its page.
std::vector<std::string> TextFaults(engine::SceneObject& shown);

}  // namespace Layouts
