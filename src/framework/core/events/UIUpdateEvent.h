#pragma once
#include "framework/core/events/EventOfKinds.h"
#include "framework/core/events/Payloads.h"
#include "framework/core/events/UIEventType.h"
#include "net/game/messages/Enumerations.h"

// Tells the screens that the player model changed or that an answer came. They test errCode before they read a payload.
//
//   QueueEvent(UIUpdateEvent::With<&UIUpdateEvent::chip>(UIEventType::OnUsingChipFragment, chip));
struct UIUpdateEvent : EventOfKinds<UIUpdateEvent> {
  UIEventType type{};
  int errCode = 0;  // the server's or the protocol's; 0 is success
  std::string errMsg;
  int intParam1 = 0;
  bool boolParam1 = false;
  int64_t longParam1 = 0;                     // the id of a task or a weapon
  engine::Ref<engine::SceneObject> goParam1;  // the screen element that started the request
  engine::Shared<Internet::Data::Weapon> weapon;
  engine::Shared<Internet::Data::BioChip> chip;
  engine::Shared<Internet::Data::ArmorTuningProp> armorTuningProp;
  engine::Shared<Internet::Data::GachaSpinResp> gachaSpinResp;
  engine::Shared<Internet::Data::ItemAddInfo> itemAddInfo;
  engine::Shared<Internet::Data::ItemAddInfo> itemAddInfo2;
  Internet::Data::MISSION_TYPE missionType{};
  engine::Shared<Internet::Data::RankPage> rankData;
  engine::Optional<std::string> strParm;
  engine::Shared<Internet::Data::MailDetail> mailDetail;
  engine::Shared<Internet::Data::StoreState> storeState;
  engine::Shared<std::vector<int>> intParams;
  Internet::Data::GACHA_POOL_TYPE lotteryType{};

  UIUpdateEvent() = default;
  explicit UIUpdateEvent(UIEventType kind) : type(kind) {}

  // A failed request, under the kind of its answer.
  static UIUpdateEvent Failed(UIEventType kind, int errCode, std::string errMsg);
  static UIUpdateEvent Gained(UIEventType kind, engine::Shared<Internet::Data::ItemAddInfo> items);

  DESCRIBED(UIUpdateEvent)
};
