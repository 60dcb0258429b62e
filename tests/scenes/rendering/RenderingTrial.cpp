/*
 * Measures what each rendering effect changes on screen. It grabs a plain frame, then switches the
 * effects on one at a time, compares each frame with the plain one and saves it. The effects must
 * start disabled, or the plain frame would already contain them.
 */
#include "../Pictures.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Waits.h"
#include "tools/rendering/DravikPostProcess.h"
#include "tools/rendering/MobileLayerBloom.h"
#include "tools/rendering/ProjectedShadows.h"

using namespace engine;

class RenderingTrial : public Component {
 public:
  Ref<DynamicShadowsCreator> Main, Sub;
  Ref<DravikPostProcess> Post;
  Ref<MobileLayerBloom> Glow;

 protected:
  void OnStart() override {
    if (Graphics::DrawOffScreen()) StartRoutine(Play());
  }

 private:
  Routine Play() {
    co_await EndOfFrame();
    plain_ = Graphics::GrabScreen();
    co_await Try("shadow", Main);
    co_await Try("second shadow", Sub);
    co_await Try("layer glow", Glow);
    co_await Try("bloom", Post);
    // Takes the bloom out, so that the next pictures differ by the depth of field alone.
    const float intensity = std::exchange(Post->Intensity, 0);
    Post->ShowDepthOfField = true;
    co_await Try("depth of field", Post);
    Post->ShowCoC = true;
    co_await Try("focus", Post);
    // A control: this component adds no effect, so the counts show how much two frames differ
    // anyway.
    co_await Try("nothing", this);

    Post->ShowCoC = false;
    Post->Intensity = intensity;
    for (Component* effect : std::initializer_list<Component*>{&*Main, &*Sub, &*Post}) effect->SetEnabled(true);
    co_await NextFrame();
    Application::Quit();
  }

  Routine Try(std::string name, Ref<Component> effect) {
    effect->SetEnabled(true);
    // Lets a whole frame be drawn with the effect before it is grabbed.
    co_await NextFrame();
    co_await EndOfFrame();
    Compare(name, Graphics::GrabScreen());
    KeepPicture(name);
    effect->SetEnabled(false);
  }

  void Compare(const std::string& name, const Picture& shot) const {
    int darker = 0, brighter = 0;
    for (int i = 0; i < shot.Width() * shot.Height(); ++i) {
      const Picture::Pixel now = shot.Data()[i], before = plain_.Data()[i];
      // Summed over three channels: 100 to 104 in each gives 12 and is ignored, while 13 counts.
      // Both pictures must have the same size.
      const int change = now.r + now.g + now.b - before.r - before.g - before.b;
      darker += change < -12;
      brighter += change > 12;
    }
    Log::Info("With {0}: {1} pixels darker, {2} brighter", name, darker, brighter);
  }

  Picture plain_;

  DESCRIBED(RenderingTrial)
};

DESCRIBE(RenderingTrial) {
  using T = RenderingTrial;
  type.Inherits<Component>().Fields<&T::Main, &T::Sub, &T::Post, &T::Glow>();
}
