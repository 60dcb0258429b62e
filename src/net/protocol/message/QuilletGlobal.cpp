/*
 * Defines the error constants and keeps a table of their clones by code. The list QUILLET_ERRORS
 * is expanded three times here, so a new row reaches the constants, the table and the type
 * description together. Look-ups and registrations share one mutex.
 */
#include "net/protocol/message/QuilletGlobal.h"

#include <mutex>

#include "engine/base/Dictionary.h"
#include "engine/base/types/Describe.h"

namespace Quillet::QuilletGlobal {

#define DEFINE_ERROR(Kind, Name, code, text) const Quillet##Kind##Error Name(code, text);
QUILLET_ERRORS(DEFINE_ERROR)

namespace {

struct ErrorTable {
  ErrorTable() {
#define ADD_ERROR(Kind, Name, code, text) ByCode.Set(code, Name.Clone());
    QUILLET_ERRORS(ADD_ERROR)
  }

  std::mutex Mutex;
  engine::Dictionary<int32_t, ErrorPtr> ByCode;
};

ErrorTable& Errors() {
  // A local static is built once, at its first use, even when threads race for it.
  static ErrorTable table;
  return table;
}

}  // namespace

ErrorPtr GetError(int32_t code) {
  const std::lock_guard lock(Errors().Mutex);
  const ErrorPtr* error = Errors().ByCode.Find(code);
  // The pointer leads into the table, so the entry is copied out before the lock is released.
  return error ? *error : ERR_UNKNOWN_SERVER_ERROR.Clone();
}

ErrorPtr Register(const QuilletError& error) {
  const std::lock_guard lock(Errors().Mutex);
  // Pointers handed out earlier keep the error that this one replaces.
  return Errors().ByCode.Set(error.Code, error.Clone());
}

ErrorPtr NewErrorMsg(int32_t code, std::string message) { return Register(QuilletError(code, std::move(message))); }
ErrorPtr NewInnerErrorMsg(int32_t code, std::string message) {
  return Register(QuilletInnerError(code, std::move(message)));
}
ErrorPtr NewNetworkErrorMsg(int32_t code, std::string message) {
  return Register(QuilletNetworkError(code, std::move(message)));
}
ErrorPtr NewServerErrorMsg(int32_t code, std::string message) {
  return Register(QuilletServerError(code, std::move(message)));
}

DESCRIBE_NAMESPACE(Quillet::QuilletGlobal) {
#define DESCRIBE_ERROR(Kind, Name, code, text) type.State<&Name>();
  QUILLET_ERRORS(DESCRIBE_ERROR)
  type.Methods<&GetError>();
}

}  // namespace Quillet::QuilletGlobal
