/*
 * Declares the armor tables. Most are plain lookups by a single key, while main and sub properties
 * share the four-part key ArmorIds. Each of those two tables keeps its own index, which starts
 * empty and is filled by Init() or by the first lookup.
 */
#pragma once
#include "data/design/DesignTable.h"
#include "data/design/RowIndex.h"
#include "data/design/equipment/ArmorRows.h"

namespace Vantrel::Data::Table {

// Quality and part are words, compared exactly.
struct ArmorIds {
  int Grade;
  std::string Quality;
  int QualityLevel;
  std::string EquipPart;

  // Compares field by field in the order declared, starting with the grade. A new field would
  // become part of every match.
  auto operator<=>(const ArmorIds&) const = default;
};

class ArmorTable : public KelvoTable<int, ArmorData> {
 public:
  // Just 1 counts as worn, so 0 or 2 gives false. The id must be in the table.
  bool IsInitEquipped(int id) const { return GetInfo(id)->IsInitEquipped == 1; }

  DESCRIBED(ArmorTable)
};

class ArmorGradeTable : public KelvoTable<int, ArmorGrade> {
 public:
  // Throws KeyNotFound.
  int GetArmorReqLevel(int grade) const;

  DESCRIBED(ArmorGradeTable)
};

// Looked up by the colour word, not by a number.
class ArmorQualityTable : public KelvoTable<std::string, ArmorQuality> {
  DESCRIBED(ArmorQualityTable)
};

class ArmorMainPropertyTable : public KelvoTable<int, ArmorMainPropertyData> {
 public:
  using Ids = ArmorIds;

  // Derived from the rows, so it has to be filled again when they change.
  RowIndex<Ids, ArmorMainPropertyData> MapIDToData;

  void Init();
  Row GetArmorMainPropertyData(int grade, const std::string& quality, int qualityLevel, const std::string& part);

  DESCRIBED(ArmorMainPropertyTable)
};

class ArmorSubPropTable : public KelvoTable<int, ArmorSubPropData> {
 public:
  using Ids = ArmorIds;

  RowIndex<Ids, ArmorSubPropData> MapIDToData;

  void Init();
  Row GetArmorSubPropertyData(int grade, const std::string& quality, int qualityLevel, const std::string& part);

  DESCRIBED(ArmorSubPropTable)
};

class ArmorReformExpendTable : public KelvoTable<int, ArmorReformExpendData> {
  DESCRIBED(ArmorReformExpendTable)
};

class ArmorTuningExpendTable : public KelvoTable<int, ArmorTuningExpendData> {
  DESCRIBED(ArmorTuningExpendTable)
};

class ArmorDecomposeTable : public KelvoTable<int, ArmorDecomposeData> {
  DESCRIBED(ArmorDecomposeTable)
};

}  // namespace Vantrel::Data::Table
