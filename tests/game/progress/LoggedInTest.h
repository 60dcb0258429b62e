#pragma once
#include "app/StartedGameTest.h"
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/progress/equipment/MasterySystem.h"
#include "game/progress/properties/RoleAttributes.h"
#include "support/server/SamplePlayer.h"

// The started game, and a server's record that the test may change before each Refresh. Its bag has ten pieces: a
// weapon, six armors and three chips, each with 12.5 life; the weapon and the armors have 25 attack too.
class LoggedInTest : public StartedGameTest {
 protected:
  void SetUp() override {
    StartedGameTest::SetUp();
    Refresh();
  }

  // Hands the record to the models, as a login does.
  void Refresh() {
    PlayerModel::SetIsNet(true);
    PlayerModel::SetServerRecord(Record);
    Hub().UpdateNetInfo(*Record);
    EquipSystem::Instance().UpdateNetInfo(*Record);
    ChipSystem::Instance().UpdateNetInfo(Record);
    MasterySystem::Instance().UpdateNetInfo(*Record);
    RoleAttributes::Instance().UpdatePlayerAttributes();
  }

  Internet::Data::PlayerBag& Bag() { return *Record->PlayerBag; }
  Internet::Data::PlayerSlots& Slots() { return *Record->PlayerSlots; }
  int64_t Worn(Internet::Data::EQUIP_TYPE slot) { return Slots().EquipSlots->At(slot); }

  engine::Shared<Internet::Data::PlayerInfo> Record = engine::Share(SamplePlayer::NewPlayer());
};
