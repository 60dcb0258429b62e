#pragma once
#include <chrono>
#include <filesystem>
#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Dictionary.h"
#include "engine/base/async/Task.h"

namespace Quillet {

// A form's text fields by name, in their order.
using Form = engine::Dictionary<std::string, std::string>;

// The server was not reached, or its reply did not arrive whole. The text never holds a field's value.
struct HttpError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Calls of http and https URLs. Any number may be under way; each fails with HttpError.
namespace Http {

inline constexpr std::chrono::seconds TimeLimit{30};
inline constexpr size_t ReplyLimit = 16 * 1024 * 1024;

struct Reply {
  int Status = 0;
  std::string Body;
  std::string Location;  // where a redirection leads

  bool IsSuccess() const { return Status / 100 == 2; }
};

struct Progress {
  int64_t BytesReceived = 0;
  int64_t TotalBytesToReceive = -1;  // -1 when the server does not say

  // 0 without a total.
  int ProgressPercentage() const { return TotalBytesToReceive > 0 ? BytesReceived * 100 / TotalBytesToReceive : 0; }
};
using ProgressHandler = engine::Callback<const Progress&>;

bool IsUrl(std::string_view text);

// These two give the reply whatever its status is. A GET follows redirections, but none from https to http.
engine::Task<Reply> PostForm(std::string url, const Form& form);
engine::Task<Reply> Get(std::string url);

// A GET whose body goes into a file as it comes. It may take any time, but fails after a silence of TimeLimit, beyond
// `sizeLimit` bytes, and for a status that is no success. The handler gets the latest state, on the main thread.
engine::Task<> Download(std::string url, std::filesystem::path file, uint64_t sizeLimit, ProgressHandler onProgress);

}  // namespace Http
}  // namespace Quillet
