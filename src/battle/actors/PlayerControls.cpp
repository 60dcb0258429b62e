#include "battle/actors/PlayerControls.h"

#include "battle/actors/FloatingJoystick.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/loop/Time.h"
#include "engine/ui/controls/entry/TextInput.h"

using namespace engine;

namespace {

// The arrows are for layouts in which the letters do not lie together.
constexpr KeyCode SteeringKeys[] = {KeyCode::W,       KeyCode::S,         KeyCode::D,          KeyCode::A,
                                    KeyCode::UpArrow, KeyCode::DownArrow, KeyCode::RightArrow, KeyCode::LeftArrow};

bool IsTyping() {
  const Ref<SceneObject> focused = Focus::Current();
  const Ref<TextInput> input = focused ? focused->GetComponent<TextInput>() : nullptr;
  return input && input->IsActiveAndEnabled();
}

std::optional<size_t> SpriteFacing(Vector3 dir) {
  if (dir.y > 0.1f && dir.y < 0.9f) return dir.x > 0 ? 5 : 3;
  if (dir.y > -0.9f && dir.y < -0.1f) return dir.x > 0 ? 7 : 1;
  if (dir.y > 0.9f) return 4;
  if (dir.y < -0.9f) return 0;
  if (dir.x > 0.9f) return 6;
  if (dir.x < -0.9f) return 2;
  return std::nullopt;
}

}  // namespace

void PlayerCtrlKeyboard::Update() {
  const int before = keyCount;
  for (const KeyCode key : SteeringKeys) {
    if (Input::KeyWentDown(key) && !IsTyping()) OnKeyDown(key);
  }
  for (const KeyCode key : SteeringKeys) {
    if (Input::KeyWentUp(key)) OnKeyUp(key);
  }
  // A stick that was hidden has forgotten them.
  for (const KeyCode key : SteeringKeys) {
    if (Input::KeyHeld(key) && !IsTyping()) Joystick->OnKeyboardDown(key);
  }
  if (keyCount == before || keyCount > 0) return;
  keyCount = 0;
  // A key that was typed, or down before the first update, was not counted. So the count may end while another is held.
  if (std::ranges::none_of(SteeringKeys, Input::KeyHeld)) Joystick->OnKeyboardAllUp();
}

void PlayerCtrlKeyboard::OnKeyDown(KeyCode key) {
  Joystick->OnKeyboardDown(key);
  ++keyCount;
}

void PlayerCtrlKeyboard::OnKeyUp(KeyCode key) {
  Joystick->OnKeyboardUp(key);
  --keyCount;
}

void PlayerCtrl2D::OnStart() { PlayerSprite = GetComponentInChildren<SpriteRenderer>(); }

void PlayerCtrl2D::OnFixedStep() {
  if (!Joystick) return;
  const Vector2 push = Joystick->Direction().Normalized();
  Dir = {push.x, push.y, 0};
  GetTransform().Translate(Vector3{push.x, 0, push.y} * Velocity * Time::FixedStep, Space::World);
}

void PlayerCtrl2D::ChangeSpDirection(Vector3 dir) {
  const std::optional<size_t> index = SpriteFacing(dir);
  if (PlayerSprite && index && *index < Sprites.size()) PlayerSprite->Sprite = Sprites[*index];
}

DESCRIBE(PlayerCtrlKeyboard) {
  using T = PlayerCtrlKeyboard;
  type.State<&T::Joystick, &T::keyCount, &T::inputRadius>()
      .Constructor<Ref<FloatingJoystick>>()
      .Methods<&T::Update, &T::OnKeyDown, &T::OnKeyUp>();
}

DESCRIBE(PlayerCtrl2D) {
  using T = PlayerCtrl2D;
  type.Inherits<Component>()
      .Fields<&T::Joystick, &T::Velocity, &T::Sprites>()
      .State<&T::PlayerSprite, &T::Dir>()
      .Methods<&T::ChangeSpDirection>();
}
