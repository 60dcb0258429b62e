/*
 * Composes the messages of the framework's exceptions. Each constructor passes finished text to
 * the base, which puts the mark in front, so the message holds the whole description. Causes are
 * flattened into that text, message first and trace after it.
 */
#include "framework/ashgrove/exceptions/Exceptions.h"

#include "engine/base/Log.h"
#include "engine/base/types/TypeInfo.h"

using namespace engine;

namespace Ashgrove::Exceptions {

std::string TraceOf(const std::exception& error) {
  // This casts across to a separate base that an exception may also have. One without it gives
  // null, and so an empty trace.
  const auto* traced = dynamic_cast<const Traced*>(&error);
  return traced ? traced->Trace() : std::string();
}

AshgroveException::AshgroveException(const std::string& text) : runtime_error("<b>[Ashgrove]</b>" + text) {}

// Delegating to the other constructor adds the mark once for this exception. If the inner one is
// also of the framework, its own mark appears again within the text.
AshgroveException::AshgroveException(const std::string& text, const std::exception& inner)
    : AshgroveException(Format("{0}\n{1}:\n{2}", text, inner.what(), TraceOf(inner))) {}

SingletonNotInstantiateException::SingletonNotInstantiateException(const TypeInfo& type)
    : AshgroveException("Singleton has not been instantiated : " + type.FullName) {}

DuplicateSingletonException::DuplicateSingletonException(const TypeInfo& type)
    : AshgroveException("Duplicate Singleton : " + type.FullName) {}

EventAttributeNotFoundException::EventAttributeNotFoundException(const TypeInfo& type)
    : AshgroveException("Missing event attribute in " + type.FullName) {}

DataKeyNotFoundException::DataKeyNotFoundException(const TypeInfo& type)
    : AshgroveException("Datakey not found in " + type.FullName) {}

DuplicateDataKeyException::DuplicateDataKeyException(const TypeInfo& type, const std::string& member)
    : AshgroveException(Format("Duplicate data key at {0}.{1}", type.FullName, member)) {}

DataConvertException::DataConvertException(const TypeInfo& type, const TypeInfo& target)
    : AshgroveException(Format("Cannot convert {0} to {1}", type.FullName, target.FullName)) {}

// The table fills the first placeholder although the database is the first parameter: database
// "save" and table "items" read "in table items of database save". The cause is formatted here and
// not passed to the base as an inner exception, which keeps its message on the same line.
DatabaseIOException::DatabaseIOException(const std::string& database, const std::string& table,
                                         const std::exception& cause)
    : AshgroveException(Format("IO Exception in table {0} of database {1}. {2}\n{3}", table, database, cause.what(),
                               TraceOf(cause))) {}

DatabaseIOException::DatabaseIOException(const std::string& database, const std::exception& cause)
    : AshgroveException(Format("IO Exception in database {0}. {1}\n{2}", database, cause.what(), TraceOf(cause))) {}

// The second argument is the name that was expected in the file.
LuaClassNotFoundException::LuaClassNotFoundException(const std::string& file, const std::string& className)
    : AshgroveException(Format("Class not found in {0}. Class name should be {1}.", file, className)) {}

}  // namespace Ashgrove::Exceptions
