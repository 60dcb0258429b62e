/*
 * Converts values between described types and picks new keys. Convert makes an empty target and
 * Store fills it, unwrapping Optionals by recursion and then choosing by the target's kind. A
 * false from a helper means that no conversion exists or the value does not fit, and Convert turns
 * it into the exception.
 */
#include "data/table/helper/DataHelper.h"

#include <cmath>

#include "data/table/DataDictionary.h"
#include "engine/base/text/Parse.h"
#include "framework/ashgrove/common/Timestamp.h"
#include "framework/ashgrove/exceptions/Exceptions.h"

using namespace engine;

namespace Ashgrove::Data::Helper {
namespace {

// Wide enough for every integer and every double exactly.
using Number = long double;

std::optional<Number> NumberOf(const TypeInfo& type, const void* value) {
  if (type.Kind == Kind::Bool) return *static_cast<const bool*>(value);
  if (type.Kind == Kind::Float) return *static_cast<const float*>(value);
  if (type.Kind == Kind::Double) return *static_cast<const double*>(value);
  if (type.Kind == Kind::UInt64) return *static_cast<const uint64_t*>(value);
  if (type.IsInteger() || type.Kind == Kind::Enum) return type.LoadInteger(value);
  return std::nullopt;
}

bool StoreWhole(Number number, const TypeInfo& target, void* result) {
  // With the default rounding mode 2.5 gives 2 and 3.5 gives 4.
  const Number whole = std::nearbyint(number);
  if (target.Kind != Kind::UInt64) {
    // The range is tested first, since casting a floating value that the integer cannot hold is
    // undefined. NaN fails the comparisons and is refused.
    return whole >= INT64_MIN && whole <= INT64_MAX && target.StoreInteger(result, static_cast<int64_t>(whole));
  }
  const bool fits = whole >= 0 && whole <= UINT64_MAX;
  if (fits) *static_cast<uint64_t*>(result) = static_cast<uint64_t>(whole);
  return fits;
}

bool StoreNumber(Number number, const TypeInfo& target, void* result) {
  if (target.IsInteger()) return StoreWhole(number, target, result);
  if (target.Kind == Kind::Float) *static_cast<float*>(result) = static_cast<float>(number);
  if (target.Kind == Kind::Double) *static_cast<double*>(result) = static_cast<double>(number);
  if (target.Kind == Kind::Bool) *static_cast<bool*>(result) = number != 0;
  return true;
}

bool Store(const TypeInfo& source, const void* content, const TypeInfo& target, void* result) {
  if (&source == &target) {
    target.Assign(result, content);
    return true;
  }
  // Optional<int> into Optional<double> takes both steps: the source is unwrapped, then the
  // target, and int into double remains.
  if (source.Kind == Kind::Optional) return Store(*source.Element, source.Holder->Get(content), target, result);
  if (target.Kind == Kind::Optional) return Store(source, content, *target.Element, target.Holder->Emplace(result));
  if (target.Kind == Kind::Text) {
    *static_cast<std::string*>(result) = source.Print(content);
    return true;
  }

  const auto* text = source.Kind == Kind::Text ? static_cast<const std::string*>(content) : nullptr;
  if (target.IsNumber() || target.Kind == Kind::Bool) {
    if (text) return target.Parse(*text, result);
    const std::optional<Number> number = NumberOf(source, content);
    return number && StoreNumber(*number, target, result);
  }
  // Filled through its whole stamp, so the text 120 is parsed and 2.5 is rounded, as for an
  // int64_t.
  if (&target == &TypeOf<Common::Timestamp>()) {
    return Store(source, content, TypeOf<int64_t>(), &static_cast<Common::Timestamp*>(result)->stamp);
  }
  if (target.Kind == Kind::Enum) {
    // Takes whole numbers and other enums only: a text or a double is refused.
    return (source.IsInteger() || source.Kind == Kind::Enum) &&
           target.StoreInteger(result, source.LoadInteger(content));
  }
  return text && target.FromText && target.FromText(*text, result);
}

}  // namespace

Value DataHelper::Convert(const TypeInfo& target, const Value& content) {
  if (content.IsNone()) return {};
  if (content.Type() == &target) return content;
  std::shared_ptr<void> result = target.NewShared ? target.NewShared() : nullptr;
  if (!result || !Store(*content.Type(), content.Data(), target, result.get())) {
    throw Exceptions::DataConvertException(*content.Type(), target);
  }
  return Value::Adopt(target, std::move(result));
}

int DataHelper::GetNewKey(const Core::DataDictionaryBase& table) {
  if (table.KeyType().Kind != Kind::Int32) throw std::runtime_error("Only int type primary key can gen new key.");
  const auto entries = table.Entries();
  // Reads the last entry, which relies on entries sorted by key: 1, 2, 7 give 8, and gaps are not
  // reused. The sum is made in 64 bits, so a last key of 2147483647 ends in DataConvertException
  // instead of wrapping.
  return entries->empty() ? 1 : Convert<int>(std::get<int64_t>(entries->back().Key) + 1);
}

}  // namespace Ashgrove::Data::Helper
