#pragma once
#include <sys/types.h>

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

// Another start of this program, which ends with its owner at the latest. Every call blocks, in real time.
class GameProcess {
 public:
  // `home` stands for the user's data folder, and takes what the program prints.
  GameProcess(const std::filesystem::path& home, std::vector<std::string> arguments);
  ~GameProcess() { Kill(); }
  GameProcess(const GameProcess&) = delete;

  // Throws when the program ends first, or after some minutes.
  void Await(const std::string& what, const std::function<bool()>& condition);
  // Throws unless it ends well.
  void AwaitEnd();
  // With SIGKILL. False when it had ended already.
  bool Kill();
  // The whole ones that it has printed so far.
  std::vector<std::string> Lines() const;

 private:
  bool HasEnded();

  std::filesystem::path output_;
  pid_t id_ = 0;
  std::optional<int> status_;
};
