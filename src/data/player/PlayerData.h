#pragma once
#include <array>

#include "data/player/PlayerBag.h"

class PlayerProp;

namespace Internet::Data {
struct BossFightInfo;
struct ItemAddInfo;
struct RankRecord;
}  // namespace Internet::Data

// The item id in each of the mecha's slots; 0 is an empty one. A type that is no slot throws std::out_of_range.
struct PlayerActorData {
  static constexpr int BodyPartCount = 4;  // the armor slots

  std::array<int64_t, static_cast<size_t>(PartType::Count)> ActorParts{};

  void SetPart(PartType type, int64_t itemID) { ActorParts.at(static_cast<size_t>(type)) = itemID; }
  int64_t GetPart(PartType type) const { return ActorParts.at(static_cast<size_t>(type)); }
  // In slot order, without the empty ones.
  std::vector<int64_t> GetAllParts() const;

  DESCRIBED(PlayerActorData)
};

// The drops of the current chapter run.
struct ChapterDropInfo {
  engine::Shared<Internet::Data::ItemAddInfo> BattleEndDrop;
  std::vector<engine::Shared<Internet::Data::ItemAddInfo>> ChapterNodeDropInfo;  // of the present room's monsters
  std::vector<engine::Shared<Internet::Data::ItemAddInfo>> ChapterAllDropInfo;

  DESCRIBED(ChapterDropInfo)
};

// The client's own record of the player, in the shape that the battle and the avatar use. The player model holds it:
// PlayerModel::LocalRecord().
class PlayerData {
 public:
  PlayerData();

  int lv = 1;
  std::string Nick = "TestPlayer";
  int ResourceCount = 1000;
  std::string deviceInfo;
  engine::Optional<std::string> AnnouncementContent;
  bool IsNeedPopAnnounce = false;
  engine::Shared<::PlayerProp> PlayerProp;
  PlayerActorData ActorData;
  ::PlayerBag Bag;
  engine::Shared<Internet::Data::RankRecord> playerRank;  // on the endless leaderboard
  engine::Shared<Internet::Data::RankRecord> playerNightMareRank;
  std::vector<engine::Shared<Internet::Data::RankRecord>> NightMareRankList;
  ::ChapterDropInfo ChapterDropInfo;
  int ChapterChallengeTimer = 0;  // seconds in the current endless run
  engine::Dictionary<int, bool> MapMissionToPass;
  int CurMissionIdx = 0;
  engine::Shared<Internet::Data::BossFightInfo> CurBossFightInfo;
  int nightMareCurBattleDMG = 0;
  int nightMareCurBattlePhase = 0;
  bool nightMarePhaseUpdate = false;  // whether the last battle advanced the phase

  // Of the model's local record; 0 without one.
  static int LocalLevel();
  // The account's experience, by the server's bag; 0 without one.
  int Exp() const;
  // What a new record begins with.
  void NewDebugData();

  // Each gives the part's item id. The first copies the catalogue's part, and throws when there is none.
  int64_t AddActorPartToBag(int64_t id);
  int64_t AddActorPartToBag(engine::Shared<ActorPart> part);
  // Lends the weapon for one battle, and writes its new item id into the message.
  int64_t AddTempWeaponPartToBag(engine::Shared<Internet::Data::Weapon> tempweapon);
  // Logs an error when the bag does not hold it.
  void RemoveActorPartFromBag(int64_t id);
  // Only the parts; the slots keep their ids.
  void ClearBag() { Bag.MapItemIDToActorPart.Clear(); }

  // Does nothing when the bag does not hold it.
  void EquipPart(int64_t itemID);
  // In slot order. A slot whose part has left the bag counts as empty.
  std::vector<engine::Shared<ActorPart>> GetEquipedActorParts(bool filteWeapon) const;
  engine::Shared<ActorPart> GetEquipedActorPartByType(PartType type) const;
  // The clip group of the equipped weapon. Throws AbsentValue without one.
  std::string GetActorAnimationName() const;
  // The chips that lie on the board.
  std::vector<engine::Shared<Chip>> GetEquipChipData() const;

  DESCRIBED(PlayerData)
};
