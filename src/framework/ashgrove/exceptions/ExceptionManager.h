#pragma once
#include "framework/ashgrove/common/SingletonBases.h"
#include "framework/ashgrove/exceptions/ExceptionArg.h"

namespace Ashgrove::Exceptions {

// Keeps the report of the latest error for the external error reporter.
class ExceptionManager : public Common::Singleton::DCLSingletonBase<ExceptionManager> {
 public:
  // Describes an error, given its condition and stack trace, for whoever starts the reporter.
  engine::Function<std::vector<ExceptionArg>(const std::string&, const std::string&)> onException;
  std::string logFile;  // in the configured log folder unless it is set

  // Replaces the report, on a worker thread.
  void LogException(const std::string& condition, const std::string& stackTrace);

 protected:
  void OnWake() override;

  DESCRIBED(ExceptionManager)
};

}  // namespace Ashgrove::Exceptions
