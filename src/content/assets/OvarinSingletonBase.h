#pragma once
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ovarin {

// Found in the loaded scenes, or made on an object that is kept across loads. For the main thread.
template <class T>
class OvarinSingletonBase : public Ashgrove::Common::Singleton::DCLSingletonBase<T> {
 public:
  static constexpr const char* NamePrefix = "[Ovarin Singleton]";
};

}  // namespace Ovarin
