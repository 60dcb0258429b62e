#pragma once
#include "data/kelvo/document/KelvoValue.h"

namespace Ashgrove::Data::Core {
class DataDictionaryBase;
}

namespace Ashgrove::Data::Helper::DataHelper {

// Turns a stored cell into a property's value, on any thread. None stays none. Numbers must fit, and halves round to
// the even neighbour; texts are parsed; a record is made from a text when its description has Text<>().
// Throws DataConvertException.
engine::Value Convert(const engine::TypeInfo& target, const engine::Value& content);
template <std::derived_from<Torvane::IO::Kelvo::Data::IKelvoValue> Cell>
engine::Value Convert(const engine::TypeInfo& target, const Cell& cell) {
  return Convert(target, cell.GetValue());
}

inline engine::Value ConvertTo(const engine::Value& content, const engine::TypeInfo& target) {
  return Convert(target, content);
}

// None gives T's empty value.
template <class T>
T Convert(const engine::Value& content) {
  return content.IsNone() ? T() : Convert(engine::TypeOf<T>(), content).template As<T>();
}

// The largest key plus 1, and 1 for an empty table. Throws unless the keys are 32-bit integers.
int GetNewKey(const Core::DataDictionaryBase& table);

}  // namespace Ashgrove::Data::Helper::DataHelper
