#pragma once
#include <array>
#include <string>

#include "engine/base/Ref.h"
#include "framework/core/Singleton.h"
#include "game/progress/RecordView.h"

namespace engine {
class Sprite;
}

DESCRIBED_ENUM(MasteryType, Other = 1, Sprint, Energy, All);
DESCRIBED_ENUM(MasteryQuality, White = 1, Green, Blue, Purple, Orange);

// How a mastery is shown.
struct MasteryLooks {
  std::string name;
  int lv = 0;
  MasteryType type{};
  MasteryQuality quality{};
  engine::Ref<engine::Sprite> icon;

  DESCRIBED(MasteryLooks)
};

struct MasteryResData : MasteryLooks {
  std::vector<std::string> description;  // for the levels 1 to 5

  DESCRIBED(MasteryResData)
};

struct MasteryLvData : MasteryLooks {
  std::string description;

  DESCRIBED(MasteryLvData)
};

struct MasterySlot {
  static constexpr int64_t Empty = -1;

  int Key = 0;            // the player level at which it opens
  int64_t Value = Empty;  // the uid of its mastery

  DESCRIBED(MasterySlot)
};

// The player's bio-chips as masteries, and five slots for them. A chip's Id is the uid, its Code the mastery's id. The
// slots are the client's own and change no property. A query for a uid that the bag lacks throws KeyNotFound.
class MasterySystem : public Singleton<MasterySystem> {
 public:
  std::array<MasterySlot, 5> CurrentEquipped;
  engine::Dictionary<int64_t, int> CurrentBag;
  engine::Dictionary<int, MasteryResData> MapIDToResData;

  void InitMasteryData() {}
  // Begins anew, with empty slots. A chip without a row is logged and left out.
  void UpdateNetInfo(const Internet::Data::PlayerInfo& info);
  MasteryResData InitMasteryResData(int id) const;
  void ClearData();

  // Into the first empty slot, unless it is in one already.
  void Install(int64_t uid);
  void Remove(int64_t uid);
  void RemoveAll();
  void Reset(int pos, int64_t replaceId);

  MasteryLvData GetMasteryResData(int64_t uid, int lv) const;
  // Whether a slot holds one of its type, be it itself. Other never clashes.
  bool IsMasteryClashedWithEquipped(int64_t uid) const;
  bool IsHaveUnlockedNullEquipped() const;
  std::vector<int> GetSameTypeMasteryPos(int64_t uid) const;

 private:
  MasterySlot* SlotHolding(int64_t uid);
  MasteryType TypeOfMastery(int64_t uid) const { return MapIDToResData.At(CurrentBag.At(uid)).type; }

  DESCRIBED(MasterySystem)
};
