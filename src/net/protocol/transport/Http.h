#pragma once
#include <chrono>
#include <string>

#include "engine/base/Dictionary.h"
#include "engine/base/async/Task.h"

namespace Quillet {

// A form's text fields by name, in their order.
using Form = engine::Dictionary<std::string, std::string>;

// The server was not reached, or its reply did not arrive whole. The text never holds a field's value.
struct HttpError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

namespace Http {

inline constexpr std::chrono::seconds TimeLimit{30};
inline constexpr size_t ReplyLimit = 16 * 1024 * 1024;

// Posts a multipart form to an http or https URL, and gives the reply's body whatever its status is. Any number of
// posts may be under way. Fails with HttpError.
engine::Task<std::string> PostForm(std::string_view url, const Form& form);

}  // namespace Http
}  // namespace Quillet
