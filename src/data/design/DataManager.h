#pragma once
#include "data/design/VantrelData.h"
#include "framework/ashgrove/common/SingletonBases.h"

namespace Vantrel::Data {

// Owns the design database.
class DataManager : public Ashgrove::Common::Singleton::DCLSingletonBase<DataManager> {
 public:
  engine::Shared<VantrelData> LocalData;  // none until AutoReader

  // Reads the database, unless that was done or is under way. `completion` is not called.
  static engine::Task<> AutoReader(engine::Callback<> completion = {});

 private:
  engine::Task<> Read();

  engine::Task<> reading_;

  DESCRIBED(DataManager)
};

// LocalData().ItemConfig->GetInfo(id)->ItemName. Throws AbsentValue before AutoReader.
inline VantrelData& LocalData() { return *DataManager::I()->LocalData; }

}  // namespace Vantrel::Data
