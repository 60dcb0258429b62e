#pragma once
// Text is UTF-8. Bytes that are not count as one U+FFFD each.
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine::Text {

std::u32string Decode(std::string_view text);
std::string Encode(std::u32string_view characters);
void Append(std::string& text, char32_t character);
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view units);

// In characters.
size_t Length(std::string_view text);
// Throws std::out_of_range when `start` lies behind the end.
std::string Substring(std::string_view text, size_t start, size_t count = std::string::npos);
size_t Utf16Length(std::string_view text);

bool IsWhiteSpace(char32_t character);
// Empty, or nothing but white space.
bool IsBlank(std::string_view text);
std::string Trim(std::string_view text);

// Of the letters A to Z only.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

inline bool Contains(std::string_view text, std::string_view part) { return text.find(part) != std::string_view::npos; }
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

enum class EmptyParts { Keep, Drop };
// An empty text has one empty part.
std::vector<std::string> Split(std::string_view text, std::string_view separator, EmptyParts empty = EmptyParts::Keep);
std::string Join(std::span<const std::string> parts, std::string_view separator);

std::string ToBase64(std::span<const uint8_t> bytes);
std::optional<std::vector<uint8_t>> FromBase64(std::string_view text);

}  // namespace engine::Text
