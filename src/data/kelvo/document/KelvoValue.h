#pragma once
#include "data/kelvo/document/KelvoColumnMetadata.h"
#include "engine/base/types/Value.h"

namespace Torvane::IO::Kelvo {

class IKelvoSerializable {
 public:
  virtual ~IKelvoSerializable() = default;
  virtual void FromBytes(std::string_view bytes) = 0;
};

namespace Data {

class IKelvoValue : public IKelvoSerializable {
 public:
  // An int64_t, a double or a string.
  virtual engine::Value GetValue() const = 0;
  virtual Core::KelvoDataType GetDataType() const = 0;
  // What the file holds.
  virtual std::string ToString() const = 0;
};

// A cell that holds a T. FromBytes throws FormatError when the bytes are no number.
template <class T, Core::KelvoDataType Type>
class KelvoValue final : public IKelvoValue {
 public:
  KelvoValue(T initial = {}) : value(std::move(initial)) {}

  void FromBytes(std::string_view bytes) override;
  engine::Value GetValue() const override;
  Core::KelvoDataType GetDataType() const override { return Type; }
  std::string ToString() const override;

  T value;
};

using KelvoInt = KelvoValue<int64_t, Core::KelvoDataType::Int>;
using KelvoDouble = KelvoValue<double, Core::KelvoDataType::Double>;
using KelvoText = KelvoValue<std::string, Core::KelvoDataType::Text>;

extern template class KelvoValue<int64_t, Core::KelvoDataType::Int>;
extern template class KelvoValue<double, Core::KelvoDataType::Double>;
extern template class KelvoValue<std::string, Core::KelvoDataType::Text>;

using KelvoCell = engine::Shared<IKelvoValue>;

}  // namespace Data

namespace Utilities {

namespace KelvoUtilities {
// Signed integers of 16 bits and more give a KelvoInt, floating numbers a KelvoDouble, a cell itself, and anything else
// its text form. Throws AbsentValue for none.
Data::KelvoCell ToKelvoValue(const engine::Value& value);
}  // namespace KelvoUtilities

namespace KelvoValueUtilities {
// Throws KelvoDataTypeIncapableException when the cell is no text.
std::string AsString(const Data::IKelvoValue& cell);
}  // namespace KelvoValueUtilities

}  // namespace Utilities
}  // namespace Torvane::IO::Kelvo
