#pragma once
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Common {

// Runs actions from any thread on the main thread, in their order, in each frame for as long as the singleton exists.
// Until it does, they wait.
class MessageQueue : public Singleton::DCLSingletonBase<MessageQueue> {
 public:
  static void Enqueue(engine::Callback<> action);
  // Also runs those that are queued meanwhile. After an exception the rest stays queued.
  static void Dequeue();

 protected:
  void OnFrame() override { Dequeue(); }

  DESCRIBED(MessageQueue)
};

}  // namespace Ashgrove::Common
