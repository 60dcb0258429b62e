#pragma once
// The chores around a screen's widgets. A `canvas` that comes first is not used. The removals take away all that code
// has added to a control, whoever added it; Wiring takes back only its own.
#include <string>
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/pointer/PointerEvent.h"
#include "framework/core/EventManager.h"

namespace engine {
class Button;
class Canvas;
class RectTransform;
class Selectable;
class Sprite;
class Toggle;
class ToggleGroup;
struct LookSprites;
}  // namespace engine

namespace Internet::Data {
struct BioChip;
}

namespace HudHelper {

using Buttons = std::vector<engine::Ref<engine::Button>>;
using Toggles = std::vector<engine::Ref<engine::Toggle>>;

inline constexpr float FadeTime = 0.3f;

template <class T>
void AddListener(engine::Ref<engine::Canvas>, EventManager::EventDelegate<T> listener) {
  EventManager::AddListener(std::move(listener));
}
template <class T>
void RemoveListener(engine::Ref<engine::Canvas>, const EventManager::EventDelegate<T>& listener) {
  EventManager::RemoveListener(listener);
}
template <class T>
void SendEvent(engine::Ref<engine::Canvas>, T event) {
  EventManager::QueueEvent(std::move(event));
}

// In real time, through a canvas group that is added when there is none. The target stays active.
engine::Tween FadeIn(engine::Ref<engine::SceneObject> target, engine::Callback<> action);
engine::Tween FadeIn(engine::Ref<engine::Canvas> canvas, engine::Ref<engine::SceneObject> target,
                     engine::Callback<> action);
engine::Tween FadeOut(engine::Ref<engine::SceneObject> target, engine::Callback<> action, float time = FadeTime,
                      engine::Ease ease = engine::Ease::Linear);
engine::Tween FadeOut(engine::Ref<engine::Canvas> canvas, engine::Ref<engine::SceneObject> target,
                      engine::Callback<> action);
// Onto the first camera that is stacked on the main one. False, and nothing changes, when there is none.
bool PutOnInterfaceCamera(engine::Ref<engine::Canvas> canvas);
// The active labels cut what does not fit.
void SetTextBaseOverflowMode(engine::Ref<engine::Canvas> canvas);

void Show(engine::Ref<engine::SceneObject> obj);
// With its exit tweens.
void Hide(engine::Ref<engine::SceneObject> obj);
// A toast over everything.
void PopWarnWindow(const std::string& content);
// A band of text across `parent`, for that much game time.
void UIShowTip(const std::string& content, engine::Ref<engine::Transform> parent, float lifeTime);

void ButtonListAddListener(const Buttons& buttons, engine::Callback<engine::Ref<engine::Button>> action);
void ButtonListAddListener(const Buttons& buttons, engine::Callback<int> action);
void ButtonListRemoveListener(const Buttons& buttons);
// Shows the buttons for one choice, after which all of them are unwired and hidden.
void MaskSelect(const Buttons& buttons, engine::Callback<engine::Ref<engine::Button>> action);

void ToggleListAddListener(const Toggles& toggles, engine::Callback<engine::Ref<engine::Toggle>, bool> action);
void ToggleListAddListener(const Toggles& toggles, engine::Callback<int, bool> action);
void ToggleListRemoveListener(const Toggles& toggles);

// These three reach only the toggle that is on at this moment. The index is its place under its parent.
void AddListener(engine::Ref<engine::ToggleGroup> group, engine::Callback<engine::Ref<engine::Toggle>, bool> action);
void AddListener(engine::Ref<engine::ToggleGroup> group, engine::Callback<int, bool> action);
void RemoveListener(engine::Ref<engine::ToggleGroup> group);
// The toggle of that child of the group's object, if there is one.
void SetIdxOn(engine::Ref<engine::ToggleGroup> group, int idx);
engine::Ref<engine::Toggle> GetFirstOn(engine::Ref<engine::ToggleGroup> group);

void AddTriggerListener(engine::Ref<engine::Canvas> canvas, engine::Ref<engine::Component> obj,
                        engine::PointerEventKind kind, engine::Callback<const engine::PointerEvent&> action);
void RemoveTriggerListener(engine::Ref<engine::Canvas> canvas, engine::Ref<engine::Component> obj);

// The picture goes onto the control's target graphic, when that is an image.
void SetSprite(engine::Ref<engine::Selectable> control, engine::Ref<engine::Sprite> picture);
void SetSpriteState(engine::Ref<engine::Selectable> control, engine::Ref<engine::Sprite> normal,
                    const engine::LookSprites& pictures);
void SetSpriteState(engine::Ref<engine::Selectable> control, engine::Ref<engine::Sprite> normal,
                    engine::Ref<engine::Sprite> highlight, engine::Ref<engine::Sprite> press,
                    engine::Ref<engine::Sprite> select, engine::Ref<engine::Sprite> disable);

// The rect keeps its place and size. Anchors outside 0..1 are ignored.
void SetRtPivotSafe(engine::Ref<engine::RectTransform> rect, engine::Vector2 pivot);
void SetRtAnchorSafe(engine::Ref<engine::RectTransform> rect, engine::Vector2 anchorMin, engine::Vector2 anchorMax);
// Rebuilds the layout in the next frame.
engine::Routine UpdateUIRect(engine::Ref<engine::RectTransform> rect);

// Screen pixels in the units of the canvas's scaler.
float GetFixed(float value, engine::Ref<engine::Canvas> canvas);
// In those units from the bottom left; (-1, -1) outside the main camera's view.
engine::Vector2 WorldPosToUIPos(engine::Vector3 worldPos, engine::Ref<engine::Canvas> canvas);
// The screen between two markers whose positions are pixels. A box that is empty or leaves the screen gives no call.
engine::Routine CutSpriteFromScreen(engine::Ref<engine::Transform> boxMin, engine::Ref<engine::Transform> boxMax,
                                    engine::Callback<engine::Ref<engine::Sprite>> complete);

// The effect text of the chip's star, or with a `levelOffset` of 1 of its next. Empty when there is no such star.
std::string GetChipDes(const Internet::Data::BioChip& chip, int levelOffset = 0, bool IsMini = false, int Quality = 0);

}  // namespace HudHelper

namespace UIDataHelper {

std::string GetChapterNum(int chapNum);
std::string GetChapterCount(int cur, int length);

}  // namespace UIDataHelper
