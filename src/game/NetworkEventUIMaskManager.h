#pragma once
#include <optional>

#include "framework/core/MonoSingleton.h"
#include "framework/core/events/NetworkEventType.h"

struct NetworkEvent;

// Holds the request that is being sent, which is not the wait for its answer, and has the screens cover themselves for
// half a second.
class NetworkEventUIMaskManager : public MonoSingleton<NetworkEventUIMaskManager> {
 public:
  engine::Ref<NetworkEventUIMaskManager> Init() override;
  void UnInit() { current_.reset(); }
  void Dispose() override { UnInit(); }

  // Both are false while it holds another request. Only the first tells the screens.
  bool OpenMask(const NetworkEvent& e);
  bool CheckEvent(const NetworkEvent& e);
  void CloseMask(const NetworkEvent& e);

 private:
  std::optional<NetworkEventType> current_;

  DESCRIBED(NetworkEventUIMaskManager)
};
