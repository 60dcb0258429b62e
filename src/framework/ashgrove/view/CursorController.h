#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/Dictionary.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace engine {
class Texture;
}

namespace Ashgrove::View {
inline namespace Internal {

DESCRIBED_ENUM(CursorMode, Auto, ForceSoftware);

struct CursorObject {
  std::string name;
  engine::Ref<engine::Texture> cursor;
  engine::Vector2 hotspot;             // pixels from the picture's top left
  CursorMode mode = CursorMode::Auto;  // without effect: the window system draws the cursor in either mode

  DESCRIBED(CursorObject)
};

class CursorAssembly : public engine::Asset {
 public:
  std::vector<CursorObject> cursors;

  DESCRIBED(CursorAssembly)
};

}  // namespace Internal

// Switches the mouse's cursor by name.
class CursorController : public Common::Singleton::DCLSingletonBase<CursorController> {
 public:
  // Adds its cursors to those read before; of two with one name the later counts.
  void Read(engine::Ref<CursorAssembly> assembly);
  // An unknown name is an error, and changes nothing.
  void Set(const std::string& name);

 private:
  engine::Dictionary<std::string, CursorObject> cursors_;
  std::optional<std::string> current_;

  DESCRIBED(CursorController)
};

}  // namespace Ashgrove::View
