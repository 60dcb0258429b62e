#pragma once
#include "engine/base/async/Task.h"
#include "engine/scene/Component.h"

class UILoadingView;

// The two middle steps of the boot: from the bundles to the player model, and from the publisher's login to the
// server's record.
class GameLoader : public engine::Component {
 public:
  static inline engine::Ref<GameLoader> Instance;  // the last that woke

  engine::Ref<UILoadingView> loadView;  // for all later changes of scene
  engine::Task<> ScriptsStart;          // a moment after Init; it fails when they do

  // Scripts may pass a callback, but nobody calls it.
  engine::Task<> Init(engine::Callback<> OnEndCall = nullptr);
  // One SocketLoginCallBackEvent tells the outcome; on success, when the flags that the server keeps have come.
  engine::Task<> StartConnect(bool IsNewAccount);
  static void OnGameLoadInHandler(bool flagsHaveCome);

 protected:
  void OnWake() override { Instance = this; }

  DESCRIBED(GameLoader)
};
