/*
 * Runs the application for tests, frame by frame on the calling thread, with its user data in a
 * temporary folder. The constructor starts it and the destructor shuts it down; the folder is a
 * member, so it is removed only after the shutdown. Step and Advance count fixed frames, while
 * StepUntil is bounded by the real clock. LogCapture stands apart and gathers log entries under a
 * lock until they are taken.
 */
#include "support/Sandbox.h"

#include <thread>

#include "engine/assets/Assets.h"
#include "engine/base/system/Clock.h"
#include "engine/base/system/Random.h"
#include "engine/scene/loop/Loop.h"

using namespace engine;

TemporaryFolder::TemporaryFolder() {
  std::string pattern = std::filesystem::temp_directory_path() / "morrowgate-XXXXXX";
  // mkdtemp writes the final name over the X's, so the path is read from `pattern` afterwards.
  if (!mkdtemp(pattern.data())) throw std::runtime_error("cannot make a temporary folder");
  path_ = pattern;
}

TemporaryFolder::~TemporaryFolder() {
  // Takes the error in place of an exception, which must not leave a destructor.
  std::error_code ignored;
  std::filesystem::remove_all(path_, ignored);
}

LogCapture::LogCapture() : hadConsole_(Log::SetConsole(false)) {
  receiver_ = Log::AddReceiver([this](const LogEntry& entry) {
    const std::lock_guard lock(mutex_);
    entries_.push_back(entry);
  });
}

LogCapture::~LogCapture() {
  Log::RemoveReceiver(receiver_);
  Log::SetConsole(hadConsole_);
}

std::vector<std::string> LogCapture::Take(LogLevel least, LogLevel most) {
  const std::lock_guard lock(mutex_);
  std::vector<std::string> texts;
  // Takes out the wanted levels and keeps the other entries for a later call.
  std::erase_if(entries_, [&](const LogEntry& entry) {
    const bool wanted = entry.Level >= least && entry.Level <= most;
    if (wanted) texts.push_back(entry.Text);
    return wanted;
  });
  return texts;
}

std::vector<std::string> LogCapture::TakeErrors() { return Take(LogLevel::Error, LogLevel::Exception); }
std::vector<std::string> LogCapture::TakeWarnings() { return Take(LogLevel::Warning, LogLevel::Warning); }
std::vector<std::string> LogCapture::TakeInfos() { return Take(LogLevel::Info, LogLevel::Info); }

Sandbox::Sandbox(Stage last) : last_(last) { Start(); }

Sandbox::~Sandbox() {
  Application::Shutdown();
  Clock::Set(std::nullopt);
  Clock::SetUtcOffset(std::nullopt);
}

void Sandbox::Start() const {
  // Seeded on every start, so a restarted application begins with the same random sequence.
  Random::Seed(1);
  Application::Start({.ProductName = "Morrowgate",
                      .ProductVersion = "1.0.0",
                      .DataPath = Application::ProgramFolder() / "content",
                      .StreamingAssetsPath = Application::ProgramFolder() / "streaming",
                      .PersistentDataPath = folder_.Path()},
                     last_);
}

void Sandbox::Restart() {
  Application::Shutdown();
  Start();
}

void Sandbox::AddContent(std::map<std::string, std::string, std::less<>> files) {
  Assets::Mount(AssetSource::InMemory(std::move(files)));
}

void Sandbox::Step(int frames) {
  for (int i = 0; i < frames; ++i) Loop::Step(FrameTime);
}

// 1 s gives 50 frames; less than half a frame, such as 0.004 s, gives none.
void Sandbox::Advance(float seconds) { Step(RoundHalfUp(seconds / FrameTime)); }

bool Sandbox::StepUntil(const std::function<bool()>& done, float frameTime) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);
  while (!done()) {
    if (std::chrono::steady_clock::now() > end) return false;
    Loop::Step(frameTime);
    // Leaves processor time to the threads that are waited for.
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
  return true;
}
