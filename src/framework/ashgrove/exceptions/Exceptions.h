#pragma once
#include <stdexcept>
#include <string>

#include "engine/base/types/Described.h"

namespace Ashgrove::Exceptions {

inline namespace Internal {

// The base of the framework's exceptions; its message begins with the framework's mark.
class AshgroveException : public std::runtime_error {
 public:
  explicit AshgroveException(const std::string& text);
  // The inner exception is carried in the message only.
  AshgroveException(const std::string& text, const std::exception& inner);
};

}  // namespace Internal

// Where an exception arose; empty unless it knows.
std::string TraceOf(const std::exception& error);

struct SingletonNotInstantiateException : AshgroveException {
  explicit SingletonNotInstantiateException(const engine::TypeInfo& type);
};

struct DuplicateSingletonException : AshgroveException {
  explicit DuplicateSingletonException(const engine::TypeInfo& type);
};

struct EventAttributeNotFoundException : AshgroveException {
  explicit EventAttributeNotFoundException(const engine::TypeInfo& type);
};

struct DataKeyNotFoundException : AshgroveException {
  explicit DataKeyNotFoundException(const engine::TypeInfo& type);
};

struct DuplicateDataKeyException : AshgroveException {
  DuplicateDataKeyException(const engine::TypeInfo& type, const std::string& member);
};

struct DataConvertException : AshgroveException {
  DataConvertException(const engine::TypeInfo& type, const engine::TypeInfo& target);
};

struct DatabaseIOException : AshgroveException {
  DatabaseIOException(const std::string& database, const std::string& table, const std::exception& cause);
  DatabaseIOException(const std::string& database, const std::exception& cause);
};

struct LuaClassNotFoundException : AshgroveException {
  LuaClassNotFoundException(const std::string& file, const std::string& className);
};

}  // namespace Ashgrove::Exceptions
