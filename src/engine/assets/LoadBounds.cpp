#include "engine/assets/LoadBounds.h"

#include "engine/scene/Transform.h"

namespace engine {
namespace {

constexpr int MostNesting = 200;
constexpr size_t MostCopies = 200'000;

int depth = 0;
size_t copies = 0;

}  // namespace

LoadBounds::LoadBounds() {
  if (depth == MostNesting) throw Exceeded("its objects and the files that it uses are nested too deeply");
  if (depth++ == 0) copies = 0;
}

LoadBounds::~LoadBounds() { --depth; }

bool LoadBounds::IsOutermost() const { return depth == 1; }

void LoadBounds::CountCopyOf(const SceneObject& original) {
  if (++copies > MostCopies) throw Exceeded("its templates make too many objects");
  for (const Ref<Transform>& child : original.GetTransform().Children()) CountCopyOf(child->Owner());
}

}  // namespace engine
