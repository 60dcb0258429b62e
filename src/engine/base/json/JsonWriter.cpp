/*
 * Turns a value into JSON text by following its TypeInfo. Json::Write makes one writer per call;
 * Write picks the output form by kind and comes back to itself through WriteRecord, WriteList,
 * WriteMap and WriteTarget for the parts inside. Output collects in a fixed buffer, where room is
 * reserved before anything is stored at end_, and moves to the caller's string when room runs out
 * and at the final Flush. depth_ follows the open brackets and stops data that nests too deeply or
 * runs in a circle.
 */
#include <charconv>
#include <cmath>
#include <cstring>

#include "engine/base/json/Json.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"

namespace engine {
namespace {

// Writes into a buffer of its own and hands the text over in large pieces.
class JsonWriter {
 public:
  explicit JsonWriter(std::string& text) : text_(text) {}

  // Has to run once more after the last Write, since the destructor hands nothing over.
  void Flush() {
    text_.append(buffer_, end_);
    end_ = buffer_;
  }

  void Write(const TypeInfo& type, const void* value) {
    switch (type.Kind) {
      case Kind::Bool:
        return Put(*static_cast<const bool*>(value) ? "true" : "false");
      case Kind::Int32:
        return PutInteger(*static_cast<const int32_t*>(value));
      case Kind::Int64:
        return PutInteger(*static_cast<const int64_t*>(value));
      case Kind::UInt64:
        return PutInteger(*static_cast<const uint64_t*>(value));
      case Kind::Float:
        return PutReal(*static_cast<const float*>(value), 1e7f);
      case Kind::Double:
        return PutReal(*static_cast<const double*>(value), 1e15);
      case Kind::Text:
        return PutText(*static_cast<const std::string*>(value));
      case Kind::Record:
        // A type with ToText becomes one JSON string, and its fields are not visited.
        return type.ToText ? PutText(type.ToText(value)) : WriteRecord(type, value);
      case Kind::List:
        return WriteList(type, value);
      case Kind::Map:
        return WriteMap(type, value);
      case Kind::Any:
        return WriteTarget(static_cast<const Value*>(value)->Target());
      case Kind::Optional:
      case Kind::Shared:
      case Kind::Pointer:
        return WriteTarget(type.Target(value));
      default:
        // Enums, and integers without a case of their own, go out as numbers; other kinds throw.
        if (!type.IsInteger() && type.Kind != Kind::Enum) throw JsonError("JSON cannot carry a " + type.FullName);
        PutInteger(type.LoadInteger(value));
    }
  }

 private:
  static constexpr size_t LongestNumber = 40;

  void Reserve(size_t size) {
    if (size > static_cast<size_t>(std::end(buffer_) - end_)) Flush();
  }
  void Put(char c) {
    Reserve(1);
    *end_++ = c;
  }
  void Put(std::string_view piece) {
    Reserve(piece.size());
    // Reserve has just flushed for a piece this long, so appending past the buffer keeps the
    // order.
    if (piece.size() > sizeof buffer_) {
      text_ += piece;
    } else {
      end_ = std::copy(piece.begin(), piece.end(), end_);
    }
  }

  template <class T>
  void PutInteger(T number) {
    Reserve(LongestNumber);
    end_ = std::to_chars(end_, end_ + LongestNumber, number).ptr;
  }

  // `plainBelow`: where the round-trip format begins to use exponents.
  template <class T>
  void PutReal(T number, T plainBelow) {
    if (!std::isfinite(number)) return PutText(ToString(number));
    // Catches negative zero too, which would otherwise print with its sign.
    if (number == 0) return Put("0.0");
    if (std::abs(number) >= plainBelow || std::abs(number) < T(1e-4)) {
      const std::string text = ToString(number, "R");
      return Put(text.find_first_of(".E") == std::string::npos ? text + ".0" : text);
    }
    Reserve(LongestNumber);
    char* const start = end_;
    end_ = std::to_chars(end_, end_ + LongestNumber, number, std::chars_format::fixed).ptr;
    // Keeps a whole real distinct from an integer: 3 prints as "3" and becomes "3.0".
    if (std::find(start, end_, '.') == end_) Put(".0");
  }

  // Copies runs of ordinary characters in one go; `plain` is where the current run starts. For a"b
  // it puts a, then the escaped quote, then b.
  void PutText(std::string_view text) {
    Put('"');
    size_t plain = 0;
    for (size_t i = 0; i < text.size(); ++i) {
      // Unsigned, so that bytes from 0x80 up, as in UTF-8 sequences, count as ordinary instead of
      // negative.
      const auto c = static_cast<uint8_t>(text[i]);
      if (c >= 0x20 && c != '"' && c != '\\') [[likely]]
        continue;
      Put(text.substr(plain, i - plain));
      plain = i + 1;
      const size_t known = std::string_view("\"\\\b\f\n\r\t").find(text[i]);
      Put(known != std::string_view::npos ? std::string{'\\', "\"\\bfnrt"[known]} : Format("\\u{0:x4}", c));
    }
    Put(text.substr(plain));
    Put('"');
  }

  void Open(char bracket) {
    if (++depth_ > Json::MaxDepth) throw JsonError("JSON is nested too deeply, or refers to itself");
    Put(bracket);
  }
  void Close(char bracket) {
    --depth_;
    Put(bracket);
  }

  void WriteTarget(Instance target) { target ? Write(*target.Type, target.Address) : Put("null"); }

  void WriteRecord(const TypeInfo& type, const void* record) {
    Open('{');
    for (const FieldInfo& field : type.Fields) {
      // The four are the comma, two quotes and the colon. end_ has to be set again before Write,
      // which continues from there.
      Reserve(field.Name.size() + 4);
      char* out = end_;
      if (&field != type.Fields.data()) *out++ = ',';
      *out++ = '"';
      out = std::copy(field.Name.begin(), field.Name.end(), out);
      *out++ = '"';
      *out++ = ':';
      end_ = out;
      Write(*field.Type, field.At(record));
    }
    Close('}');
  }

  void WriteList(const TypeInfo& type, const void* list) {
    if (type.Element->Kind == Kind::UInt8 && &type == &TypeOf<std::vector<uint8_t>>()) {
      return PutText(Text::ToBase64(*static_cast<const std::vector<uint8_t>*>(list)));
    }
    Open('[');
    for (size_t i = 0, size = type.List->Size(list); i < size; ++i) {
      if (i > 0) Put(',');
      // A list without At can't give an element's address, so Get fills this flag instead; such a
      // list must hold bools.
      bool flag = false;
      if (!type.List->At) type.List->Get(list, i, &flag);
      Write(*type.Element, type.List->At ? type.List->At(const_cast<void*>(list), i) : &flag);
    }
    Close(']');
  }

  void WriteMap(const TypeInfo& type, const void* map) {
    Open('{');
    bool first = true;
    type.ForEachEntry(map, [&](const void* key, const void* value) {
      if (!std::exchange(first, false)) Put(',');
      // JSON keys must be strings, so the integer 7 is written as "7".
      if (type.Key->IsInteger()) {
        Put('"');
        Write(*type.Key, key);
        Put('"');
      } else {
        PutText(type.Key->Print(key));
      }
      Put(':');
      Write(*type.Element, value);
    });
    Close('}');
  }

  std::string& text_;
  char buffer_[4096];
  char* end_ = buffer_;
  int depth_ = 0;
};

}  // namespace

// Appends to `text` and keeps what it held. If a throw interrupts the writing, pieces flushed
// before it remain there.
void Json::Write(const TypeInfo& type, const void* value, std::string& text) {
  JsonWriter writer(text);
  writer.Write(type, value);
  writer.Flush();
}

}  // namespace engine
