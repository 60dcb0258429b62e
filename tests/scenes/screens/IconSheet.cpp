/*
 * Fills a sheet with one cell for each sprite in the icon folder and logs the number of cells.
 */
#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/graphics/Image.h"

using namespace engine;

namespace {

// Shows every picture of the game's icon folder.
struct IconSheet : Component {
  Ref<Transform> Items;

  void OnStart() override {
    for (const std::string& address : Assets::List("Assets/_Assets_HotFix/2DAssets/Icon")) {
      // Child 0 is the template. It stays among the children, hence the minus one in the log.
      const Ref<SceneObject> cell = Instantiate(Ref<SceneObject>(Items->GetChild(0).Owner()), *Items);
      cell->GetComponent<Image>()->SetSprite(Assets::Load<Sprite>(address));
      cell->SetActive(true);
    }
    Log::Info("The sheet shows {0} icons", Items->ChildCount() - 1);
  }

  DESCRIBED(IconSheet)
};
DESCRIBE(IconSheet) { type.Inherits<Component>().Fields<&IconSheet::Items>(); }

}  // namespace
