#include "GameProcess.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <thread>

#include "engine/base/system/Files.h"
#include "engine/base/text/Text.h"

using namespace engine;
using namespace std::chrono_literals;

namespace {

constexpr auto Patience = 5min;
constexpr auto Glance = 100us;

std::vector<char*> Terminated(std::vector<std::string>& texts) {
  std::vector<char*> pointers;
  for (std::string& text : texts) pointers.push_back(text.data());
  pointers.push_back(nullptr);
  return pointers;
}

}  // namespace

GameProcess::GameProcess(const std::filesystem::path& home, std::vector<std::string> arguments)
    : output_(home / "output.txt") {
  arguments.insert(arguments.begin(), std::filesystem::read_symlink("/proc/self/exe"));
  std::vector<std::string> variables{"XDG_DATA_HOME=" + home.string()};
  for (char** variable = environ; *variable; ++variable) {
    if (!std::string_view(*variable).starts_with("XDG_DATA_HOME=")) variables.push_back(*variable);
  }
  const std::vector<char*> words = Terminated(arguments), environment = Terminated(variables);
  Files::Write(output_, "");

  id_ = fork();
  if (id_ < 0) throw std::system_error(errno, std::generic_category(), "cannot start the game");
  if (id_ > 0) return;
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  const int output = open(output_.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
  dup2(output, STDOUT_FILENO);
  dup2(output, STDERR_FILENO);
  execve(words[0], words.data(), environment.data());
  _exit(EXIT_FAILURE);
}

void GameProcess::Await(const std::string& what, const std::function<bool()>& condition) {
  for (const auto start = std::chrono::steady_clock::now(); !condition(); std::this_thread::sleep_for(Glance)) {
    if (HasEnded() && !condition()) throw std::runtime_error(Format("the game ended before {0}", what));
    if (std::chrono::steady_clock::now() - start > Patience) throw std::runtime_error("waited in vain for " + what);
  }
}

void GameProcess::AwaitEnd() {
  Await("its end", [this] { return HasEnded(); });
  if (*status_ != 0) throw std::runtime_error(Format("the game ended with the status {0}", *status_));
}

bool GameProcess::Kill() {
  if (HasEnded()) return false;
  kill(id_, SIGKILL);
  waitpid(id_, &status_.emplace(), 0);
  return WIFSIGNALED(*status_) && WTERMSIG(*status_) == SIGKILL;
}

bool GameProcess::HasEnded() {
  if (int status = 0; !status_ && waitpid(id_, &status, WNOHANG) == id_) status_ = status;
  return status_.has_value();
}

std::vector<std::string> GameProcess::Lines() const {
  std::vector<std::string> lines = Text::Split(Files::Read(output_), "\n");
  lines.pop_back();
  return lines;
}
