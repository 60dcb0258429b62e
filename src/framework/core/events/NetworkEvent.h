#pragma once
#include "battle/core/EquipEnums.h"
#include "engine/base/Dictionary.h"
#include "framework/core/events/EventOfKinds.h"
#include "framework/core/events/NetworkEventType.h"
#include "framework/core/events/Payloads.h"
#include "net/game/messages/Enumerations.h"

// One request to the game server. The player model listens, sends it, and calls the callback that belongs to its kind
// once the answer has come. Each kind reads its own few fields:
//
//   QueueEvent(NetworkEvent::With<&NetworkEvent::intParam1>(NetworkEventType::EnterLevel, levelId));
struct NetworkEvent : EventOfKinds<NetworkEvent> {
  using Text = engine::Optional<std::string>;

  struct BattlePlayerInfo {
    int hp = 0;
    int mp = 0;
    int insideExp = 0;

    DESCRIBED(BattlePlayerInfo)
  };

  NetworkEventType type{};
  engine::Shared<Quillet::ServerInfo> serverInfo;
  engine::Shared<Internet::Data::PlayerInfo> info;
  engine::Shared<Internet::Data::BattleEnd> battleEnd;
  engine::Shared<Internet::Data::ItemAddInfo> addInfo;
  engine::Shared<Internet::Data::ItemRemoveInfo> removeInfo;
  PartType part = PartType::None;
  int64_t equipId = 0;
  int64_t longParam1 = 0;  // the id of an item, chip, armor, weapon or task
  int intParam1 = 0;       // an id, index or level
  bool boolParam1 = false;
  engine::Ref<engine::SceneObject> goParam1;  // the screen element that started the request
  engine::Shared<std::vector<int64_t>> listLong;
  Internet::Data::GACHA_POOL_TYPE gachaPoolType{};
  Internet::Data::GACHA_PATTERN gachaPattern{};
  bool tryDiamondPay = false;
  Internet::Data::MISSION_TYPE missionType{};
  Internet::Data::COURSE_TYPE COURSE_TYPE = Internet::Data::COURSE_TYPE::MAIN_CHAPTER;
  Internet::Data::INSTANCE_TYPE INSTANCE_TYPE = Internet::Data::INSTANCE_TYPE::COIN;
  Internet::Data::BIO_CHIP_SLOT_TYPE BioChipSlotType{};
  int SlotIndex = 0;
  int slotNum = 0;
  bool needUpdateBag = false;
  int buffId = 0;
  engine::Callback<> afterNetWait;
  engine::Callback<bool> afterNetWaitBool;
  engine::Callback<bool, engine::Shared<Internet::Data::BioChip>> afterNetWaitChipRankUp;
  engine::Callback<engine::Shared<Internet::Data::Weapon>> afterNetWaitWeapon;
  engine::Callback<engine::Shared<Internet::Data::ItemAddInfo>> call;  // gets the items received
  Internet::Data::TRIGGER buffType{};
  int buffCount = 0;
  int npcResId = 0;
  int ChapterId = 0;
  int LevelIdx = 0;
  bool IsRecieveAll = false;
  Text strParm;
  Internet::Data::RANK_TYPE rankType = Internet::Data::RANK_TYPE::INFINITY_;
  BattlePlayerInfo playerInfo;
  engine::Shared<engine::Dictionary<int, bool>> randomBuffs;
  Text nameStr;
  engine::Callback<const std::string&> tipCall;  // gets a message to show
  int buyStoreId = 0;
  int buyPropId = 0;
  int buyCount = 0;
  Text saveKey;
  Text saveValue;
  Text getKey;
  engine::Shared<std::vector<Text>> strList;  // the keys to load
  engine::Callback<const std::string&> loadValue;
  engine::Callback<engine::Shared<std::vector<engine::Shared<Internet::Data::SaveData>>>> loadValueList;

  NetworkEvent() = default;
  explicit NetworkEvent(NetworkEventType kind) : type(kind) {}

  // The requests that need several fields.
  static NetworkEvent ChangeNickName(std::string name, engine::Callback<> done, decltype(tipCall) tip);
  static NetworkEvent ReplaceEquip(PartType part, int64_t equipId);
  static NetworkEvent LoadBioChip(int64_t chipId, Internet::Data::BIO_CHIP_SLOT_TYPE slotType, int slotIndex,
                                  engine::Callback<> done);
  static NetworkEvent Gacha(Internet::Data::GACHA_POOL_TYPE pool, Internet::Data::GACHA_PATTERN pattern,
                            bool tryDiamondPay);
  static NetworkEvent RequestChapterReward(int chapterId, int levelIdx, bool all, decltype(call) received);
  static NetworkEvent GetBuffList(Internet::Data::TRIGGER trigger, int count, int npcResId, engine::Callback<> done);
  static NetworkEvent SaveData(std::string key, std::string value);

  DESCRIBED(NetworkEvent)
};
