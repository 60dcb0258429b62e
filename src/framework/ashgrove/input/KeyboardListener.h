#pragma once
#include "engine/input/Input.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Input {

// The keys that went down since it was first asked for and are still held, and their events.
class KeyboardListener : public Common::Singleton::DCLSingletonBase<KeyboardListener> {
 public:
  using KeyCode = engine::KeyCode;

  engine::Signal<KeyCode, engine::InputEventKind> OnKeyAction;  // also for the repeats of a held key
  engine::Signal<KeyCode> OnKeyDown;
  engine::Signal<KeyCode> OnKeyUp;
  bool is_init = false;

  // For the sake of reaching the singleton, which listens from then on.
  void Init() { is_init = true; }

  bool CheckKey(KeyCode key) const { return std::ranges::count(pressedKeys_, key) > 0; }
  bool CheckKey(int key) const { return CheckKey(static_cast<KeyCode>(key)); }
  bool Shift() const { return CheckKey(KeyCode::LeftShift) || CheckKey(KeyCode::RightShift); }
  bool Control() const { return CheckKey(KeyCode::LeftControl) || CheckKey(KeyCode::RightControl); }
  bool Alter() const { return CheckKey(KeyCode::LeftAlt) || CheckKey(KeyCode::RightAlt); }
  bool CapsLock() const { return CheckKey(KeyCode::CapsLock); }
  bool Tab() const { return CheckKey(KeyCode::Tab); }
  bool Space() const { return CheckKey(KeyCode::Space); }
  // In the order in which they went down.
  std::vector<KeyCode>& GetKeyList() { return pressedKeys_; }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void OnInput(const engine::InputEvent& event);

  std::vector<KeyCode> pressedKeys_;

  DESCRIBED(KeyboardListener)
};

}  // namespace Ashgrove::Input
