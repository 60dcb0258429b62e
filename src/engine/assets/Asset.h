#pragma once
#include <string>

#include "engine/base/Ref.h"
#include "engine/base/math/Curve.h"

namespace engine {

// Shared content that is no part of a scene: a configuration, a picture, a clip. One that was loaded belongs to
// Assets; one that was made with New or Clone belongs to its maker, who destroys it.
class Asset : public Object {
 public:
  std::string Name;  // the file's name without its ending, unless the content gives one

  void Destroy();
  // A deep copy of the stored fields.
  Ref<Asset> Clone() const;

  // Called when the fields of a loaded or cloned asset have been filled.
  virtual void OnLoaded() {}
  // What it holds under a name ("atlas.spriteatlas#name"), or without a name, itself seen as another class (a
  // picture's sprite). Gives the same object each time, or none.
  virtual Ref<Object> Part(std::string_view /*name*/, const TypeInfo& /*type*/) { return nullptr; }

 protected:
  virtual void OnDestroy() {}

  DESCRIBED(Asset)
};

// A file as it stands: what every file is that no loader knows.
class TextAsset : public Asset {
 public:
  std::string Text;

  DESCRIBED(TextAsset)
};

class CurveAsset : public Asset {
 public:
  engine::Curve Curve;

  DESCRIBED(CurveAsset)
};

}  // namespace engine
