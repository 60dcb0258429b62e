#include "engine/assets/Asset.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/input/InputFeed.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Application.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/text/Label.h"

using namespace engine;

namespace {

// Opens with a tween and hosts the script that counts the contacts. With nobody at the screen, it clicks its own
// button.
class ServicesPanel : public Component {
 public:
  Ref<Transform> Chime;
  Ref<Label> Count;
  Ref<TextAsset> Script;

  void Ring() {
    GetComponent<AudioPlayer>()->Play();
    Log::Info("The button was clicked; sounds playing: {0}", Audio::Playing().size());
  }
  void OnApplicationQuit() override {
    if (script_) script_.FindFunction("Report").Call();
  }

 protected:
  void OnStart() override {
    script_ = Lua::NewEnvironment();
    script_.Set("label", Count);
    Lua::Run(Script->Text, Script->Name, script_);

    GetTransform().SetLocalScale(Vector3::Zero);
    Tweens::Scale(GetTransform(), 1.0f, 0.5f)
        .SetDelay(0.3f)
        .SetEase(Ease::OutBack)
        .OnComplete(On<&ServicesPanel::OnOpened>(this));
  }

 private:
  void OnOpened() {
    Log::Info("The panel opened");
    if (!Application::Settings().Headless) return;
    InputFeed::MouseDown(Chime->Position().XY());
    InputFeed::MouseUp(Chime->Position().XY());
  }

  LuaTable script_;

  DESCRIBED(ServicesPanel)
};

DESCRIBE(ServicesPanel) {
  using P = ServicesPanel;
  type.Inherits<Component>().Fields<&P::Chime, &P::Count, &P::Script>().Methods<&P::Ring>();
}

}  // namespace
