#include <charconv>
#include <cstring>

#include "engine/base/json/Json.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

namespace engine {
namespace {

// Reads straight into the described value; no tree is built.
class JsonReader {
 public:
  JsonReader(std::string_view text, Json::Unknown members)
      : begin_(text.data()), at_(begin_), end_(begin_ + text.size()), unknown_(members) {}

  void ReadAll(const TypeInfo& type, void* value) {
    Take("\xEF\xBB\xBF");
    Read(type, value);
    Peek();
    if (at_ != end_) Fail("text after the value");
  }

 private:
  [[noreturn]] void Fail(std::string_view problem) const {
    throw JsonError(Format("JSON at byte {0}{1}: {2}", at_ - begin_, field_ ? " (" + field_->Name + ')' : "", problem));
  }

  static bool IsDigit(char c) { return c >= '0' && c <= '9'; }

  // The next character that is not white space; 0 at the end.
  char Peek() {
    for (; at_ != end_; ++at_) {
      if (*at_ > ' ' || (*at_ != ' ' && *at_ != '\n' && *at_ != '\r' && *at_ != '\t')) [[likely]]
        return *at_;
    }
    return 0;
  }
  bool Take(char c) { return Peek() == c && ++at_; }
  bool Take(std::string_view word) {
    if (!std::string_view(at_, end_).starts_with(word)) return false;
    at_ += word.size();
    return true;
  }
  void Expect(char c) {
    if (!Take(c)) [[unlikely]]
      Fail(Format("'{0}' was expected", c));
  }

  template <class F>
  void ForEachItem(char open, char close, F readItem) {
    Expect(open);
    if (++depth_ > Json::MaxDepth) Fail("nested too deeply");
    if (!Take(close)) {
      do readItem();
      while (Take(','));
      Expect(close);
    }
    --depth_;
  }

  char16_t ReadHexUnit() {
    uint16_t unit = 0;
    if (end_ - at_ < 4 || std::from_chars(at_, at_ + 4, unit, 16).ptr != at_ + 4) Fail("a broken \\u escape");
    at_ += 4;
    return unit;
  }

  // Valid until the next text is read.
  std::string_view ReadText() {
    Expect('"');
    const char* const start = at_;
    const char* stop = start;
    while (stop != end_ && *stop != '"' && *stop != '\\') ++stop;
    at_ = stop;
    if (at_ != end_ && *at_ == '"') [[likely]]
      return {start, at_++};

    unescaped_.assign(start, at_);
    while (!Take(std::string_view("\""))) {
      if (at_ == end_) Fail("a text does not end");
      if (std::u16string units; std::string_view(at_, end_).starts_with("\\u")) {
        while (Take("\\u")) units += ReadHexUnit();
        unescaped_ += Text::FromUtf16(units);
      } else if (Take("\\")) {
        const size_t known = at_ == end_ ? std::string_view::npos : std::string_view("\"\\/bfnrt").find(*at_++);
        if (known == std::string_view::npos) Fail("an unknown escape");
        unescaped_ += "\"\\/\b\f\n\r\t"[known];
      } else {
        unescaped_ += *at_++;
      }
    }
    return unescaped_;
  }

  // A number, true or false as it stands, or what a text holds.
  std::string_view ReadScalar() {
    if (Peek() == '"') return ReadText();
    const char* const start = at_;
    if (Take("true") || Take("false")) return {start, at_};
    const auto digits = [this] {
      if (at_ == end_ || !IsDigit(*at_)) Fail("a value of another kind was expected");
      while (at_ != end_ && IsDigit(*at_)) ++at_;
    };
    Take("-");
    digits();
    if (Take(".")) digits();
    if (Take("e") || Take("E")) {
      if (!Take("+")) Take("-");
      digits();
    }
    return {start, at_};
  }

  // The common case: a bare number that fits.
  template <class T>
  bool ReadBareNumber(void* value) {
    if (at_ == end_ || !IsDigit(at_[*at_ == '-' && end_ - at_ > 1])) return false;
    const auto [stop, error] = std::from_chars(at_, end_, *static_cast<T*>(value));
    if (error != std::errc() || (stop != end_ && (*stop == '.' || (*stop | 0x20) == 'e'))) return false;
    at_ = stop;
    return true;
  }

  void ReadSimple(const TypeInfo& type, void* value) {
    const std::string_view text = ReadScalar();
    if (type.Parse(text, value)) return;
    // Some writers give whole numbers a fraction, and some give numbers too small for a float.
    if (const std::optional<double> real = TryParse<double>(text)) {
      if (type.IsInteger() && std::abs(*real) < 9e15 && *real == std::trunc(*real) &&
          type.StoreInteger(value, static_cast<int64_t>(*real))) {
        return;
      }
      if (type.Kind == Kind::Float && std::abs(*real) < 1) {
        *static_cast<float*>(value) = static_cast<float>(*real);
        return;
      }
    }
    Fail("the value is no " + type.Name);
  }

  void Read(const TypeInfo& type, void* value) {
    if (Peek() == 'n' && Take("null")) [[unlikely]]
      return ReadNull(type, value);
    switch (type.Kind) {
      case Kind::Int32:
        if (ReadBareNumber<int32_t>(value)) return;
        break;
      case Kind::Int64:
        if (ReadBareNumber<int64_t>(value)) return;
        break;
      case Kind::Float:
        if (ReadBareNumber<float>(value)) return;
        break;
      case Kind::Double:
        if (ReadBareNumber<double>(value)) return;
        break;
      case Kind::Enum:
        if (int32_t number; ReadBareNumber<int32_t>(&number)) return void(std::memcpy(value, &number, sizeof number));
        break;
      case Kind::Bool:
        if (const bool truth = Take("true"); truth || Take("false")) return void(*static_cast<bool*>(value) = truth);
        break;
      case Kind::Text:
        return void(*static_cast<std::string*>(value) = ReadScalar());
      case Kind::Record:
        if (!type.ToText) return ReadRecord(type, value);
        break;
      case Kind::List:
        return ReadList(type, value);
      case Kind::Map:
        return ReadMap(type, value);
      case Kind::Optional:
        return Read(*type.Element, type.Holder->Emplace(value));
      case Kind::Shared:
        return ReadShared(type, value);
      case Kind::Any:
        return void(*static_cast<Value*>(value) = ReadAny());
      default:
        break;
    }
    ReadSimple(type, value);
  }

  void ReadNull(const TypeInfo& type, void* value) {
    switch (type.Kind) {
      case Kind::Optional:
      case Kind::Shared:
        return type.Holder->Reset(value);
      case Kind::Text:
      case Kind::List:
      case Kind::Map:
      case Kind::Any:
        return type.Assign(value, Temporary(type).Get());
      default:
        Fail("null is no " + type.Name);
    }
  }

  void ReadShared(const TypeInfo& type, void* holder) {
    if (!type.Element->NewShared) Fail("a " + type.Name + " cannot be made");
    std::shared_ptr<void> target = type.Element->NewShared();
    Read(*type.Element, target.get());
    type.Holder->Adopt(holder, std::move(target));
  }

  bool TakeKey(const std::string& name) {
    const size_t size = name.size();
    if (static_cast<size_t>(end_ - at_) < size + 3 || at_[0] != '"' || at_[size + 1] != '"' || at_[size + 2] != ':' ||
        std::memcmp(at_ + 1, name.data(), size) != 0) {
      return false;
    }
    at_ += size + 3;
    return true;
  }

  const FieldInfo* ReadKey(const TypeInfo& type) {
    const std::string_view key = ReadText();
    Expect(':');
    if (const FieldInfo* field = type.FindField(key)) return field;
    const auto alike =
        std::ranges::find_if(type.Fields, [&](const auto& field) { return Text::EqualsIgnoringCase(field.Name, key); });
    if (alike != type.Fields.end()) return &*alike;
    if (unknown_ == Json::Unknown::Refused) Fail(Format("a {0} has no \"{1}\"", type.Name, key));
    return nullptr;
  }

  void ReadRecord(const TypeInfo& type, void* record) {
    // Members mostly come in the order of the fields.
    const FieldInfo* expected = type.Fields.data();
    const FieldInfo* const last = expected + type.Fields.size();
    ForEachItem('{', '}', [&] {
      const FieldInfo* field = field_ = expected != last && TakeKey(expected->Name) ? expected : ReadKey(type);
      if (!field) return Skip();
      expected = field + 1;
      Read(*field->Type, field->At(record));
    });
  }

  void ReadList(const TypeInfo& type, void* list) {
    if (Peek() == '"' && &type == &TypeOf<std::vector<uint8_t>>()) {
      auto bytes = Text::FromBase64(ReadText());
      if (!bytes) Fail("the text is not Base64");
      *static_cast<std::vector<uint8_t>*>(list) = std::move(*bytes);
      return;
    }
    const ListOperations& operations = *type.List;
    if (operations.Resize) operations.Resize(list, 0);
    size_t index = 0;
    ForEachItem('[', ']', [&] {
      if (operations.Resize) {
        operations.Resize(list, index + 1);
      } else if (index == operations.Size(list)) {
        Fail("too many items");
      }
      bool flag = false;
      Read(*type.Element, operations.At ? operations.At(list, index) : &flag);
      if (!operations.At) operations.Set(list, index, &flag);
      ++index;
    });
  }

  void ReadMap(const TypeInfo& type, void* map) {
    type.Map->Clear(map);
    const Temporary key(*type.Key);
    ForEachItem('{', '}', [&] {
      const bool isKnown = type.Key->Parse(ReadText(), key.Get());
      if (!isKnown && (type.Key->Kind != Kind::Enum || unknown_ == Json::Unknown::Refused))
        Fail("the key is no " + type.Key->Name);
      Expect(':');
      if (!isKnown) return Skip();
      Read(*type.Element, type.Map->FindOrAdd(map, key.Get()));
    });
  }

  template <class T>
  T ReadAs() {
    T value{};
    Read(TypeOf<T>(), &value);
    return value;
  }

  Value ReadAny() {
    switch (Peek()) {
      case '{':
        return ReadAs<JsonObject>();
      case '[':
        return ReadAs<Args>();
      case '"':
        return ReadText();
      case 't':
      case 'f':
        return ReadAs<bool>();
      default:
        if (int64_t whole; ReadBareNumber<int64_t>(&whole)) return whole;
        if (uint64_t large; ReadBareNumber<uint64_t>(&large)) return large;  // a double would round it
        return ReadAs<double>();
    }
  }

  void Skip() {
    if (Peek() == '[') {
      ForEachItem('[', ']', [this] { Skip(); });
    } else if (Peek() == '{') {
      ForEachItem('{', '}', [this] {
        ReadText();
        Expect(':');
        Skip();
      });
    } else if (!Take("null")) {
      ReadScalar();
    }
  }

  const char* const begin_;
  const char* at_;
  const char* const end_;
  const Json::Unknown unknown_;
  int depth_ = 0;
  const FieldInfo* field_ = nullptr;  // the one read last, for error texts
  std::string unescaped_;
};

}  // namespace

void Json::Read(std::string_view text, const TypeInfo& type, void* value, Unknown members) {
  JsonReader(text, members).ReadAll(type, value);
}

}  // namespace engine
