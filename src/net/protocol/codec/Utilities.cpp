/*
 * Cuts, joins and prints byte runs and answers questions about type descriptions. The functions of
 * ReflectionUtility go through Held, so a holder gives the same answer as the type inside it.
 */
#include "net/protocol/codec/Utilities.h"

#include <stdexcept>

#include "engine/base/text/Format.h"

using namespace engine;

namespace Quillet {
namespace {

const TypeInfo& Held(const TypeInfo& type) {
  // Recurses until no holder is left, so Shared<Optional<T>> gives T.
  return type.Kind == Kind::Optional || type.Kind == Kind::Shared ? Held(*type.Element) : type;
}

const TypeInfo& AsMap(const TypeInfo& type) {
  if (!ReflectionUtility::IsDictionary(type)) throw std::invalid_argument("not a dictionary");
  return Held(type);
}

}  // namespace

Bytes QuilletGlobal::SplitBytes(const Bytes& bytes, size_t start, size_t end) {
  // Together the two tests bound start as well. Equal values pass and give no bytes, even at the
  // very end.
  if (start > end || end > bytes.size())
    throw std::out_of_range(Format("There are no bytes {0} to {1} among {2}.", start, end, bytes.size()));
  return Bytes(bytes.begin() + start, bytes.begin() + end);
}

// `a` is this function's own copy, so a caller that moves its run in spares the copying.
Bytes QuilletGlobal::MergeBytes(Bytes a, const Bytes& b) {
  a.insert(a.end(), b.begin(), b.end());
  return a;
}

bool StringUtil::IsUpperCase(std::string_view text) { return !text.empty() && text[0] >= 'A' && text[0] <= 'Z'; }

std::string StringUtil::ByteArrayToHexString(const Bytes& bytes) {
  std::string items;
  // Nothing is padded, so the byte 10 gives "A" and not "0A". `items` is empty only before the
  // first byte, which places the commas.
  for (const int byte : bytes) items += Format("{0}{1:X}", items.empty() ? "" : ",", byte);
  return Format("[{0}]", items);
}

bool ReflectionUtility::IsList(const TypeInfo& type) { return Held(type).Kind == Kind::List; }
bool ReflectionUtility::IsDictionary(const TypeInfo& type) { return Held(type).Kind == Kind::Map; }
bool ReflectionUtility::Implements(const TypeInfo& type, const TypeInfo& base) { return Held(type).Is(base); }

const TypeInfo& ReflectionUtility::ElementType(const TypeInfo& list) {
  if (!IsList(list)) throw std::invalid_argument("not a list");
  // Only holders around the list are removed: a list of Optional<T> gives Optional<T>.
  return *Held(list).Element;
}

const TypeInfo& ReflectionUtility::KeyType(const TypeInfo& map) { return *AsMap(map).Key; }
const TypeInfo& ReflectionUtility::ValueType(const TypeInfo& map) { return *AsMap(map).Element; }

bool Codec::IsSerializeProperty(const TypeInfo& message, std::string_view name) {
  return message.FindField(name) != nullptr;
}

}  // namespace Quillet
