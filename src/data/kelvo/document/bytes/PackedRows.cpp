/*
 * Walks the cells of a packed table once and tests each against its column, without building row
 * objects. AssertValid makes one ColumnCheck per column and hands them the same reader in turn, so
 * the cells must lie row by row in the order of the columns. The checks live through the whole
 * walk, because a unique column has to remember its earlier values. The first bad cell ends the
 * walk.
 */
#include "data/kelvo/document/bytes/PackedRows.h"

#include <unordered_set>

#include "data/kelvo/document/KelvoExceptions.h"

namespace Torvane::IO::Kelvo::Core {
namespace {

using namespace Exception;

class ColumnCheck {
 public:
  ColumnCheck(std::string_view name, KelvoColumnMetadata metadata) : name_(name), metadata_(metadata) {}

  std::string_view Name() const { return name_; }

  // Takes exactly one part for a known type, which keeps the shared reader in step with the
  // columns.
  void Take(Utilities::PartReader& cells) {
    const bool isUnique = metadata_.Has(KelvoConstraint::Unique);
    if (metadata_.Type == KelvoDataType::Int) {
      const int64_t number = cells.NextInt();
      if (isUnique) AssertNew(number);
    } else if (metadata_.Type == KelvoDataType::Double) {
      const double number = cells.NextDouble();
      // The parsed number is compared and not its spelling, so 1.5 and 1.50 count as a repetition.
      if (isUnique) AssertNew(engine::ToString(number));
    } else if (metadata_.Type == KelvoDataType::Text) {
      const std::string_view text = cells.Next();
      if (isUnique) AssertNew(std::string(text));
      if (metadata_.Constraints != KelvoConstraint::None) metadata_.AssertContent(name_, metadata_.Type, text);
    } else {
      throw KelvoException("Unknown type");
    }
  }

 private:
  // Ids mostly ascend, and while they do, none can be a repetition.
  void AssertNew(int64_t number) {
    // The numbers 3, 5, 9 stay in the cheap vector. A 7 after them copies all into the set, once,
    // and later numbers go there too, so a second 5 throws.
    if (numbers_.empty() && (ascending_.empty() || ascending_.back() < number)) return ascending_.push_back(number);
    if (numbers_.empty()) numbers_.insert(ascending_.begin(), ascending_.end());
    if (!numbers_.insert(number).second) throw KelvoConstraintFailException(name_, KelvoConstraint::Unique);
  }
  void AssertNew(std::string text) {
    if (!texts_.insert(std::move(text)).second) throw KelvoConstraintFailException(name_, KelvoConstraint::Unique);
  }

  // Only a view, so the column's name must outlive the check.
  std::string_view name_;
  KelvoColumnMetadata metadata_;
  std::vector<int64_t> ascending_;
  std::unordered_set<int64_t> numbers_;
  std::unordered_set<std::string> texts_;
};

}  // namespace

void PackedRows::AssertValid(std::string_view table, const KelvoColumns& columns) const {
  std::vector<ColumnCheck> checks;
  for (const auto& [name, metadata] : columns) checks.emplace_back(name, metadata);

  // The reader does not test for the end, so the parts for Count full rows must be there.
  Utilities::PartReader cells = Cells();
  for (size_t row = 0; row < Count; ++row) {
    for (ColumnCheck& check : checks) {
      try {
        check.Take(cells);
      } catch (KelvoException& error) {
        // The place is added to the thrown object itself, and the bare throw keeps its derived
        // type.
        error.AddPlace({table, check.Name(), row});
        throw;
      } catch (const engine::FormatError& error) {
        throw KelvoInvalidDocumentException(error.what() + Place{table, check.Name(), row}.ToString());
      }
    }
  }
}

}  // namespace Torvane::IO::Kelvo::Core
