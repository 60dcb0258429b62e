#pragma once
#include <exception>

#include "net/protocol/message/QuilletSerializable.h"

namespace Quillet {

// Every failure of network work, and also the message in which the server reports one. It is thrown by value; callers
// tell the three kinds below apart by `catch`, and single errors by `error == QuilletGlobal::ERR_REQUEST_TIMEOUT`.
class QuilletError : public QuilletSerializable, public std::exception {
 public:
  QuilletError() = default;
  QuilletError(int32_t code, std::string message) : Code(code), Message(std::move(message)) {}

  int32_t Code = 0;  // negative for the client's own errors, positive for the server's
  std::string Message;

  int32_t ErrCode() const { return Code; }
  std::string Msg() const { return Message; }
  bool Equal(const QuilletError& other) const { return Code == other.Code; }
  bool operator==(const QuilletError& other) const { return Equal(other); }

  // Both keep the error's kind, which a copy through the base class would lose.
  [[noreturn]] virtual void Throw() const;
  virtual engine::Shared<QuilletError> Clone() const;

  uint16_t MsgId() const override;
  const char* what() const noexcept override { return Message.c_str(); }

  DESCRIBED(QuilletError)
};

// An error that is kept or handed on; absent where there was none.
using ErrorPtr = engine::Shared<QuilletError>;

template <class Self>
class ErrorKind : public QuilletError {
 public:
  using QuilletError::QuilletError;

  [[noreturn]] void Throw() const override { throw static_cast<const Self&>(*this); }
  ErrorPtr Clone() const override { return std::make_shared<Self>(static_cast<const Self&>(*this)); }
};

// A fault inside the library.
class QuilletInnerError : public ErrorKind<QuilletInnerError> {
 public:
  using ErrorKind::ErrorKind;

  DESCRIBED(QuilletInnerError)
};

// A failure of the connection, of an HTTP call or of the heartbeat.
class QuilletNetworkError : public ErrorKind<QuilletNetworkError> {
 public:
  using ErrorKind::ErrorKind;

  // "code: message"
  std::string ToString() const;

  DESCRIBED(QuilletNetworkError)
};

// A refusal by the game server or the account API.
class QuilletServerError : public ErrorKind<QuilletServerError> {
 public:
  using ErrorKind::ErrorKind;

  DESCRIBED(QuilletServerError)
};

}  // namespace Quillet
