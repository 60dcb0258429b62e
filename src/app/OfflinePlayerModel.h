#pragma once
#include "framework/core/MonoSingleton.h"

// The player model of a game without a server: the player owns all that the tables list.
class OfflinePlayerModel : public MonoSingleton<OfflinePlayerModel> {
 public:
  // Makes the record from the catalogue of parts, with the starting equipment on. When it throws there is no record.
  void InitData();

 protected:
  void OnDestroy() override;

  DESCRIBED(OfflinePlayerModel)
};
