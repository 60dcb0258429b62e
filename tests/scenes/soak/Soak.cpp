/*
 * Drives a trial from start to exit. OnStart listens to the log and starts Run, which prepares
 * folder, seed and clock in Begin, awaits the subclass's Play and quits. Errors are counted by way
 * of the log, including the one that Run logs for a caught exception.
 */
#include "Soak.h"

#include <cstdio>

#include "app/Launcher.h"
#include "engine/base/system/Clock.h"
#include "engine/base/system/Random.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Application.h"

using namespace engine;

const Options& Soak::Asked() { return Launcher::Instance()->Options; }

void Soak::OnStart() {
  Owner().KeepAcrossScenes();
  // Failure is assumed first and only Run's last steps can take it back, so a quit halfway still
  // counts as failed.
  Launcher::Instance()->HasFailed = true;
  // Added before the routine starts, so that errors from Begin are counted too.
  receiver_ = Log::AddReceiver([this](const LogEntry& entry) { Note(entry); });
  StartRoutine(Run());
}

void Soak::OnDestroy() { Log::RemoveReceiver(receiver_); }

Routine Soak::Run() {
  try {
    Begin();
    co_await Play();
  } catch (const std::exception& error) {
    Log::Error("{0} failed: {1}", Owner().Name(), error.what());
  }
  Excuse({});
  if (errors_ == 0) std::puts(Format("{0}: {1}", Owner().Name(), Summary()).c_str());
  Launcher::Instance()->HasFailed = errors_ > 0;
  Application::Quit();
}

void Soak::Begin() const {
  // A reference, so the setting itself moves to a subfolder named after the object, and the
  // removal below touches nothing beside it.
  std::filesystem::path& folder = Application::Settings().PersistentDataPath;
  folder /= Text::ToLower(Owner().Name());
  if (!KeepsUserFolder) std::filesystem::remove_all(folder);
  Preferences::Open(folder / "preferences.json");
  Random::Seed(Seed());
  Clock::SetUtcOffset(TimeSpan());
  Clock::Set(DateTime(2026, 3, 4, 12, 0, 0, DateTimeKind::Utc));
}

// The console is off meanwhile, and Note prints in its place.
void Soak::Excuse(std::vector<std::string> texts) {
  Log::SetConsole(texts.empty());
  const std::lock_guard lock(mutex_);
  excuses_ = std::move(texts);
}

void Soak::Note(const LogEntry& entry) {
  if (entry.Level < LogLevel::Error) return;
  const std::lock_guard lock(mutex_);
  const auto isInEntry = [&](const std::string& text) { return entry.Text.find(text) != std::string::npos; };
  if (std::ranges::any_of(excuses_, isInEntry)) return;
  if (!excuses_.empty()) std::fprintf(stderr, "[error] %s\n", entry.Text.c_str());
  ++errors_;
}

DESCRIBE(Soak) { type.Inherits<Component>().Fields<&Soak::KeepsUserFolder>(); }
