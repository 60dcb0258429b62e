#pragma once
#include "framework/ashgrove/common/SingletonBases.h"

namespace Ashgrove::Common::Controller {

// The scripts' bridge between the workers and the main thread. The first call must come from the main thread.
class ThreadManager : public Singleton::DCLSingletonBase<ThreadManager> {
 public:
  static constexpr int DefaultMaxThreads = 256;
  // How many actions of Run may be unfinished. Less than 1 counts as 1.
  static inline int maxThreads = DefaultMaxThreads;

  static void Initialize();

  // Starts the action on a worker, and blocks first while the limit is reached. A failure's message is logged.
  // A script's function runs on the main thread in the next frame instead, as there is only one interpreter;
  // so does an action that has an owner, whose life only that thread may ask about.
  static bool Run(engine::Callback<> action);

  // To the main thread: in the next frame, or after that much game time. With a time, it is for the main thread only.
  // An action that throws drops those that were due with it.
  static void Dispatch(engine::Callback<> action, float time = 0);

 protected:
  void OnFrame() override;

  DESCRIBED(ThreadManager)
};

}  // namespace Ashgrove::Common::Controller
