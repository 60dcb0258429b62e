#pragma once
// What a start says about the run that a player has broken off: that it goes on, or that it ends.
#include "ui/framework/screen/Wired.h"

struct UIUpdateEvent;

// On a button that starts a chapter. It names the room where the start goes on with such a run, which costs nothing.
class StartWords : public Wired<> {
 public:
  engine::Ref<engine::Label> Text;
  engine::Ref<engine::SceneObject> Price;  // may be absent

  // They follow that chapter's run from now on. Does nothing for a button without such words.
  static void Show(const engine::Ref<engine::Button>& start, int chapterId);

 private:
  void Write() const;
  void OnUpdate(const UIUpdateEvent& event);

  std::string usual_;
  int chapter_ = 0;

  DESCRIBED(StartWords)
};

// Beside the hub's WindowView for this question.
class EndOfRunQuestion : public engine::Component {
 public:
  static constexpr int Nightmare = 0;  // whichever it is: only the server's answer tells

  // At once, unless a run of another chapter would end by it. Then the player has to agree first, or is led back to
  // that one.
  static void AskBefore(int chapterId, engine::Callback<> start);

 private:
  void Ask(int unfinished, engine::Callback<> start) const;

  DESCRIBED(EndOfRunQuestion)
};
