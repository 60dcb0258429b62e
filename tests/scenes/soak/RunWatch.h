#pragma once
#include <cstdint>

class Actor;

// Looks at a battle's numbers, frame by frame. Two runs that went the same way have the same digest.
class RunWatch {
 public:
  // Throws for a number that is not finite, and for an actor that is far outside any room.
  void Look();
  uint64_t Digest() const { return digest_; }

 private:
  void LookAt(Actor& actor);
  bool Note(float number);

  uint64_t digest_ = 0xcbf29ce484222325;
};
