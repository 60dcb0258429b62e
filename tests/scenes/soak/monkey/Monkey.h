#pragma once
#include <deque>
#include <map>

#include "engine/base/system/Random.h"
#include "engine/scene/Component.h"

// Uses the game at random, through the input feed alone. Of the controls that a click can land on, it prefers those
// that it has used least, which leads it deep into the menus.
class Monkey {
 public:
  Monkey(uint64_t seed, bool remembersAll) : random_(seed), remembersAll_(remembersAll) {}

  float AnswerDelay = 0;  // the line's, in seconds

  // One input, and a pause of up to a second or none. Keys may stay down.
  engine::Routine Act();
  // Lets the pilot play on for some seconds, so that inputs also meet later rooms, offers and results.
  engine::Routine FlyAWhile();

  // These show that no screen is locked, and throw when one is. The first ends where the hub's battle button can be
  // pressed, from anywhere: a battle under way must still be playable. The second presses it.
  engine::Routine GoHome();
  engine::Routine StartBattle();

  static bool IsInBattle();
  int ControlsUsed() const { return std::ssize(boredom_); }
  std::string LastInputs() const;

 private:
  struct Control {
    std::string Path;
    engine::Vector2 Pixel;
  };

  engine::Routine Click();
  engine::Routine ClickAnywhere();
  engine::Routine DoubleClick();
  engine::Routine ClickTwoAtOnce();
  engine::Routine Drag();
  engine::Routine Scroll();
  engine::Routine Steer();
  engine::Routine Strike();
  engine::Routine Type();
  engine::Routine LoseFocus();
  engine::Routine Resize();

  // With `leaves`, mostly one that closes something. Where there is none, any place.
  Control PickControl(bool leaves = false);
  Control Anywhere();
  engine::Routine Press(Control control, int frames, int button = 0);
  engine::Routine Fly(float seconds, int rooms);
  void Remember(const std::string& path);
  void Note(std::string input);
  bool Chance(float share) { return random_.Value() < share; }
  auto OneOf(const auto& choices) { return choices[random_.Range(0, static_cast<int>(std::ssize(choices)))]; }

  engine::RandomSource random_;
  const bool remembersAll_;
  std::map<std::string, float> boredom_;  // by a control's path; grows with each use
  std::deque<std::string> way_;           // the controls used last
  std::deque<std::string> last_;          // the inputs
};
