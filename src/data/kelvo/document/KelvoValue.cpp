/*
 * Moves cells between the forms they pass through: stored bytes, typed values and text. A
 * document's bytes enter through FromBytes, and GetValue and ToString hand the content out again.
 * ToKelvoValue goes the other way and picks the cell type that fits a value from the engine. The
 * member templates are defined here, so a further type links only once it is instantiated here
 * too.
 */
#include "data/kelvo/document/KelvoValue.h"

#include "data/kelvo/document/KelvoExceptions.h"
#include "engine/base/text/Parse.h"

using namespace engine;

namespace Torvane::IO::Kelvo {
namespace Data {

template <class T, Core::KelvoDataType Type>
void KelvoValue<T, Type>::FromBytes(std::string_view bytes) {
  // Text is taken byte for byte, without a test of its encoding.
  if constexpr (Type == Core::KelvoDataType::Text) {
    value = bytes;
  } else {
    value = Parse<T>(bytes);
  }
}

template <class T, Core::KelvoDataType Type>
Value KelvoValue<T, Type>::GetValue() const {
  return value;
}

template <class T, Core::KelvoDataType Type>
std::string KelvoValue<T, Type>::ToString() const {
  if constexpr (Type == Core::KelvoDataType::Text) {
    return value;
  } else {
    return engine::ToString(value);
  }
}

template class KelvoValue<int64_t, Core::KelvoDataType::Int>;
template class KelvoValue<double, Core::KelvoDataType::Double>;
template class KelvoValue<std::string, Core::KelvoDataType::Text>;

}  // namespace Data

using namespace Data;

KelvoCell Utilities::KelvoUtilities::ToKelvoValue(const Value& value) {
  if (value.IsNone()) throw AbsentValue();
  const TypeInfo& type = *value.Type();
  switch (type.Kind) {
    case Kind::Int16:
    case Kind::Int32:
    case Kind::Int64:
      return Share(KelvoInt(type.LoadInteger(value.Data())));
    case Kind::Float:
      // The float is widened as it is, so 0.1f is held as about 0.100000001490116 and not as 0.1.
      return Share(KelvoDouble(*value.Find<float>()));
    case Kind::Double:
      return Share(KelvoDouble(*value.Find<double>()));
    // Recursion unwraps nested optionals down to the innermost value; an empty one becomes none
    // and throws AbsentValue.
    case Kind::Optional: {
      const void* held = type.Holder->Get(value.Data());
      return ToKelvoValue(held ? Value::Copy(*type.Element, held) : Value());
    }
    default:
      break;
  }
  if (const auto* cell = value.Find<KelvoCell>()) return *cell;
  if (const auto* cell = value.Find<KelvoInt>()) return Share(*cell);
  if (const auto* cell = value.Find<KelvoDouble>()) return Share(*cell);
  if (const auto* cell = value.Find<KelvoText>()) return Share(*cell);
  return Share(KelvoText(value.ToString()));
}

std::string Utilities::KelvoValueUtilities::AsString(const IKelvoValue& cell) {
  // The type has to be tested first, because ToString would render a number as well.
  if (cell.GetDataType() != Core::KelvoDataType::Text) {
    throw Exception::KelvoDataTypeIncapableException(TypeOf<std::string>().FullName, cell.GetDataType());
  }
  return cell.ToString();
}

}  // namespace Torvane::IO::Kelvo
