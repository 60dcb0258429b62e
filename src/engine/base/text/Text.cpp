/*
 * Works on UTF-8 by turning bytes into code points and back. Next reads one character and Append
 * writes one; the conversions, the lengths and Trim are built on them, so they agree on what
 * counts as broken. Changing case, splitting and joining work on bytes instead, which is enough
 * because no byte of a longer character is below 0x80. Nothing is kept between calls.
 */
#include "engine/base/text/Text.h"

#include <algorithm>

namespace engine::Text {
namespace {

constexpr char32_t Replacement = 0xFFFD;
constexpr std::string_view Base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

bool IsSurrogate(char32_t c) { return c >= 0xD800 && c <= 0xDFFF; }
// Bytes of longer characters fall outside A to Z, so this can run over UTF-8 byte by byte.
char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c; }
char Upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - ('a' - 'A')) : c; }

// The character at `position`, which moves behind it.
char32_t Next(std::string_view text, size_t& position) {
  const auto lead = static_cast<uint8_t>(text[position++]);
  if (lead < 0x80) return lead;
  const size_t more = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
  // Leads below 0xC2 could only spell ASCII the long way, and those above 0xF4 pass 0x10FFFF. Here
  // and below, a failure leaves `position` just behind the lead, so the next call tries the
  // following byte and a loop still advances.
  if (lead < 0xC2 || lead > 0xF4 || position + more > text.size()) return Replacement;
  // Keeps the payload of the lead: 5, 4 or 3 bits for 1, 2 or 3 more bytes. E2 82 AC gives 2, then
  // 0x82, then 0x20AC.
  char32_t character = lead & (0x3F >> more);
  for (size_t i = 0; i < more; ++i) {
    const auto byte = static_cast<uint8_t>(text[position + i]);
    if ((byte & 0xC0) != 0x80) return Replacement;
    character = character << 6 | (byte & 0x3F);
  }
  // The smallest character that needs each length. E0 80 80 decodes to 0, which is below 0x800, so
  // it is refused.
  static constexpr char32_t Least[] = {0, 0x80, 0x800, 0x10000};
  if (character < Least[more] || character > 0x10FFFF || IsSurrogate(character)) return Replacement;
  position += more;
  return character;
}

}  // namespace

std::u32string Decode(std::string_view text) {
  std::u32string characters;
  for (size_t position = 0; position < text.size();) characters += Next(text, position);
  return characters;
}

void Append(std::string& text, char32_t character) {
  if (character > 0x10FFFF || IsSurrogate(character)) character = Replacement;
  const int more = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  static constexpr uint8_t Lead[] = {0, 0xC0, 0xE0, 0xF0};
  // The reverse of Next: 0x20AC has two more bytes, so the lead is 0xE0 | 2 = E2, and 82 and AC
  // follow from the lower bits.
  text += static_cast<char>(Lead[more] | character >> (6 * more));
  for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | ((character >> (6 * i)) & 0x3F));
}

std::string Encode(std::u32string_view characters) {
  std::string text;
  for (const char32_t character : characters) Append(text, character);
  return text;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  for (const char32_t character : Decode(text)) {
    // U+1F600 becomes D83D DE00. The low half needs no subtraction, since 0x10000 leaves the last
    // ten bits alone.
    if (character >= 0x10000) units += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
    units += static_cast<char16_t>(character >= 0x10000 ? 0xDC00 + (character & 0x3FF) : character);
  }
  return units;
}

std::string FromUtf16(std::u16string_view units) {
  std::string text;
  for (size_t i = 0; i < units.size(); ++i) {
    char32_t character = units[i];
    // Only a high half followed by a low one is joined. A lone half goes to Append as it is and
    // comes out as U+FFFD.
    if ((character & 0xFC00) == 0xD800 && i + 1 < units.size() && (units[i + 1] & 0xFC00) == 0xDC00) {
      character = 0x10000 + ((character & 0x3FF) << 10) + (units[++i] & 0x3FF);
    }
    Append(text, character);
  }
  return text;
}

size_t Length(std::string_view text) {
  size_t length = 0;
  for (size_t position = 0; position < text.size(); ++length) Next(text, position);
  return length;
}

std::string Substring(std::string_view text, size_t start, size_t count) {
  // Broken bytes inside the range come out as encoded U+FFFD, not as they were.
  return Encode(Decode(text).substr(start, count));
}

size_t Utf16Length(std::string_view text) { return ToUtf16(text).size(); }

bool IsWhiteSpace(char32_t c) {
  return c == ' ' || (c >= '\t' && c <= '\r') || c == 0x85 || c == 0xA0 || c == 0x1680 ||
         (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
}

bool IsBlank(std::string_view text) { return Trim(text).empty(); }

std::string Trim(std::string_view text) {
  // These start crossed, so a text without any visible character leaves begin >= end and gives an
  // empty result.
  size_t begin = text.size();
  size_t end = 0;
  for (size_t position = 0; position < text.size();) {
    const size_t start = position;
    if (IsWhiteSpace(Next(text, position))) continue;
    begin = std::min(begin, start);
    end = position;
  }
  return begin < end ? std::string(text.substr(begin, end - begin)) : std::string();
}

std::string ToUpper(std::string_view text) {
  std::string result(text);
  std::ranges::transform(result, result.begin(), Upper);
  return result;
}

std::string ToLower(std::string_view text) {
  std::string result(text);
  std::ranges::transform(result, result.begin(), Lower);
  return result;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) { return std::ranges::equal(a, b, {}, Lower, Lower); }

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
  // Relies on Split keeping empty parts: "aXbX" splits into "a", "b" and "", so the last match is
  // replaced too. An empty `from` changes nothing.
  return Join(Split(text, from), to);
}

std::vector<std::string> Split(std::string_view text, std::string_view separator, EmptyParts empty) {
  std::vector<std::string> parts;
  for (;;) {
    // An empty separator would be found at 0 each time without shortening the text, so the loop
    // would not end. The text stays one part instead.
    const size_t end = separator.empty() ? std::string_view::npos : text.find(separator);
    const std::string_view part = text.substr(0, end);
    if (!part.empty() || empty == EmptyParts::Keep) parts.emplace_back(part);
    if (end == std::string_view::npos) return parts;
    text.remove_prefix(end + separator.size());
  }
}

std::string Join(std::span<const std::string> parts, std::string_view separator) {
  std::string text;
  for (const std::string& part : parts) {
    // Compares addresses, not contents, so empty parts still get their separator.
    if (&part != parts.data()) text += separator;
    text += part;
  }
  return text;
}

std::string ToBase64(std::span<const uint8_t> bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t i = 0; i < bytes.size(); i += 3) {
    const size_t count = std::min<size_t>(3, bytes.size() - i);
    uint32_t group = 0;
    for (size_t j = 0; j < count; ++j) group |= static_cast<uint32_t>(bytes[i + j]) << (16 - 8 * j);
    // `count` bytes need count + 1 digits, and '=' fills the rest: the single byte 0x4D gives
    // "TQ==".
    for (size_t j = 0; j < 4; ++j) text += j <= count ? Base64Digits[(group >> (18 - 6 * j)) & 63] : '=';
  }
  return text;
}

std::optional<std::vector<uint8_t>> FromBase64(std::string_view text) {
  if (text.size() % 4 != 0) return std::nullopt;
  // At most two are cut. A third stays and is refused below, as it is no digit.
  for (int i = 0; i < 2 && text.ends_with('='); ++i) text.remove_suffix(1);
  std::vector<uint8_t> bytes;
  bytes.reserve(text.size() * 3 / 4);
  uint32_t group = 0;
  int bits = 0;
  for (const char c : text) {
    const size_t digit = Base64Digits.find(c);
    if (digit == std::string_view::npos) return std::nullopt;
    group = group << 6 | static_cast<uint32_t>(digit);
    // A byte is written once 8 bits are waiting; the cast drops older bits. "TQ" gives 6, then 12
    // bits, writes 0x4D and leaves 4, which are ignored at the end.
    if ((bits += 6) >= 8) bytes.push_back(static_cast<uint8_t>(group >> (bits -= 8)));
  }
  return bytes;
}

}  // namespace engine::Text
