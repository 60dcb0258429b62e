/*
 * Writes the latest error to a report file without making the caller wait for the disk. Waking
 * settles the path, and each logged error is formatted and numbered by the caller, then handed to
 * a worker. The numbers keep an older report from replacing a newer one.
 */
#include "framework/ashgrove/exceptions/ExceptionManager.h"

#include "engine/base/async/Threads.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "framework/ashgrove/config/Configure.h"

using namespace engine;

namespace Ashgrove::Exceptions {
namespace {

std::mutex reportMutex;
uint64_t lastAsked = 0;    // on the main thread
uint64_t lastWritten = 0;  // under the mutex

}  // namespace

void ExceptionManager::OnWake() {
  const std::filesystem::path folder = Config::Configure::LOG_PATH();
  if (logFile.empty()) logFile = folder / "ErrorReport.txt";
  std::filesystem::create_directories(folder);
}

void ExceptionManager::LogException(const std::string& condition, const std::string& stackTrace) {
  const std::string report = Format(
      "================ERROR==================\nCondition : {0}\nStack : "
      "{1}\n=======================================\n",
      condition, stackTrace);
  // The number is drawn here and not inside the task, so it follows the order of the calls. The
  // path is copied, so later changes to it do not affect this report.
  Workers::Run([file = logFile, report, number = ++lastAsked] {
    const std::lock_guard lock(reportMutex);
    // Workers may overtake each other.
    if (number < lastWritten) return;
    // If report 2 gets the lock first, report 1 is then dropped, as 1 is below 2.
    lastWritten = number;
    try {
      Files::Write(file, report);
    } catch (const FileError& error) {
      Log::Warning(error.what());
    }
  });
}

DESCRIBE(ExceptionManager) {
  type.State<&ExceptionManager::onException, &ExceptionManager::logFile>().Methods<&ExceptionManager::LogException>();
}

}  // namespace Ashgrove::Exceptions
