#pragma once
#include <algorithm>
#include <vector>

namespace engine::detail {

// The enabled components of one kind that is never numerous, in the order of their enabling.
template <class T>
class Roster {
 public:
  static void Join(T& member) { Members().push_back(&member); }
  static void Leave(T& member) { std::erase(Members(), &member); }
  static const std::vector<T*>& All() { return Members(); }

 private:
  static std::vector<T*>& Members() {
    static std::vector<T*> members;
    return members;
  }
};

}  // namespace engine::detail
