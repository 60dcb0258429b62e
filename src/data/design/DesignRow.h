#pragma once
#include "data/table/model/DataModelBase.h"

// The rows of the design tables. They are shared read-only once the database is read.
//
// Qualities are written as the colour words "白", "绿", "蓝", "紫", "橙" and "红" (1 to 6), and parts as the part words
// "武器", "身体", "手", "腿" and "头" (PartType 1 to 5).
namespace Vantrel::Data::Model {
using Ashgrove::Data::Core::DataModelBase;
}
