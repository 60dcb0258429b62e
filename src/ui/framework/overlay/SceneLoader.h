#pragma once
// Direct scene changes, and a loading picture that fades over the whole screen and stays across scenes.
#include <string>

#include "engine/scene/Scenes.h"
#include "engine/tween/Tween.h"

namespace engine {
class Canvas;
class RawImage;
class Texture;
}  // namespace engine

namespace SceneLoader {

extern engine::Ref<engine::SceneObject> FadeObj;
extern engine::Ref<engine::Canvas> FadeCanvas;
extern engine::Ref<engine::RawImage> FadeImage;
extern float FadeTime;  // seconds of real time
// The picture of the first fade, and that of all later ones.
extern engine::Ref<engine::Texture> tex1, tex2;

// Builds the overlay anew. The fades do so when there is none.
void Init();
engine::Tween FadeIn();
// The UI takes no input until the fade has ended. The tween's OnKill is taken for that; OnComplete is the caller's.
engine::Tween FadeOut();

// Replaces the loaded scenes at the end of the frame, and resumes the game once.
void Load(const std::string& name);
// Runs after every scene load once the overlay is built.
void SceneLoadedCallBack(engine::Ref<engine::Scene> scene, engine::LoadMode mode);

}  // namespace SceneLoader
