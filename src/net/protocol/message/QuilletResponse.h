#pragma once
#include "engine/base/json/Json.h"
#include "net/protocol/message/QuilletError.h"

namespace Quillet {

// The outcome of an operation that reports failure by value: an error, a message, the data of an HTTP reply, or
// nothing, which is a success too.
class QuilletResponse {
 public:
  static QuilletResponse Create(std::string text);
  static QuilletResponse Create(MessagePtr message);
  static QuilletResponse CreateError(const QuilletError& error);

  void SetError(const QuilletError& error) { error_ = error.Clone(); }
  void SetResp(MessagePtr message) { message_ = std::move(message); }
  void SetResp(std::string text) { text_ = std::move(text); }

  const ErrorPtr& Error() const { return error_; }
  bool Errored() const { return error_ != nullptr; }
  const std::string& GetResp() const { return text_; }
  // Looks at the text only: a response that holds a message counts as null.
  bool IsNull() const { return text_.empty(); }

  // The text read as a T, or else the message, or else nothing. Throws engine::JsonError or engine::InvalidCast when
  // what it holds is no T.
  template <class T>
  engine::Shared<T> Res() const {
    if (!IsNull()) return engine::Json::Read<engine::Shared<T>>(text_);
    if (!message_) return nullptr;
    T* const typed = dynamic_cast<T*>(message_.get());
    if (!typed) throw engine::InvalidCast(&message_->GetType(), engine::TypeOf<T>());
    return {message_, typed};
  }

 private:
  // Scripts name no T: they get the message, or the text's data as tables.
  engine::Value ResForScripts() const;

  ErrorPtr error_;
  MessagePtr message_;
  std::string text_;

  DESCRIBED(QuilletResponse)
};

}  // namespace Quillet
