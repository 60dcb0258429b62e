#pragma once
#include "engine/scene/Component.h"

namespace engine {

namespace Assets {

// How many files have been loaded so far. What came of all later ones can be forgotten, as its scene closes: it is read
// anew when it is asked for again. Templates go with the scene, and the rest after a moment in which a sound or a
// picture may still fade. A scene that was read since then may be about to open, and all stays.
size_t LoadCount();
void ForgetLoadsAfter(size_t count);

}  // namespace Assets

// What is first loaded while its scene is open goes with the scene. For a scene that comes again and again, each time
// with other content; what outlasts it must not keep any of that.
class PassingAssets : public Component {
 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  size_t loadCount_ = 0;

  DESCRIBED(PassingAssets)
};

}  // namespace engine
