/*
 * Declares the events that carry login results, connection trouble and server data from the code
 * that learns of them to the listeners. An event is either a bare signal, whose type is the whole
 * message, or a small record with a default constructor and one that fills its fields. Server data
 * travels through engine::Shared, so the event itself stays small however large the answer is. The
 * descriptions in the matching source file list the same fields and must be kept in step.
 */
#pragma once
// Login, the connection and what the server pushes.
#include "engine/base/Dictionary.h"
#include "framework/core/events/NetworkEventType.h"
#include "framework/core/events/Payloads.h"

// MultiDevErr: the account logged in on another device.
DESCRIBED_ENUM(UIReconnectEventType, MultiDevErr, InnerErr, ReconnectTimeLong, ReconnectTimeout, ReconnectOK,
               DoReconnect, Disconnect);
// OpenMask comes first and so has the value zero, which is what a value-initialized field of this
// type holds.
DESCRIBED_ENUM(UINetworkEventMaskEventType, OpenMask, CloseMask);

// The login with the publisher, or with the account API, has ended.
struct SDKLoginCallBackEvent : GameEvent {
  // Starts as false, so an event that nobody filled in reads as a failed login.
  bool isSuccess = false;

  SDKLoginCallBackEvent() = default;
  // In the initializer the outer name is the member and the inner one the parameter. It is
  // explicit so that a plain bool does not turn into an event by itself.
  explicit SDKLoginCallBackEvent(bool isSuccess) : isSuccess(isSuccess) {}

  DESCRIBED(SDKLoginCallBackEvent)
};

// The game socket's connection and login have ended.
struct SocketLoginCallBackEvent : GameEvent {
  bool isSuccess = false;

  SocketLoginCallBackEvent() = default;
  explicit SocketLoginCallBackEvent(bool isSuccess) : isSuccess(isSuccess) {}

  DESCRIBED(SocketLoginCallBackEvent)
};

struct ServerBackLoginEvent : GameEvent {
  DESCRIBED(ServerBackLoginEvent)
};

struct ReceiveLogoutEvent : GameEvent {
  DESCRIBED(ReceiveLogoutEvent)
};

struct ReceiveServerInfoEvent : GameEvent {
  engine::Shared<Quillet::RespServerInfo> data;

  ReceiveServerInfoEvent() = default;
  // Taken by value and moved on, so a caller that hands over its own pointer need not share it a
  // second time.
  explicit ReceiveServerInfoEvent(engine::Shared<Quillet::RespServerInfo> data) : data(std::move(data)) {}

  DESCRIBED(ReceiveServerInfoEvent)
};

struct ReceiveServerListEvent : GameEvent {
  engine::Shared<Quillet::RespServerList> data;

  ReceiveServerListEvent() = default;
  explicit ReceiveServerListEvent(engine::Shared<Quillet::RespServerList> data) : data(std::move(data)) {}

  DESCRIBED(ReceiveServerListEvent)
};

// The client is too old: a new app must be installed.
struct VersionSysNeedUpdateAppEvent : GameEvent {
  DESCRIBED(VersionSysNeedUpdateAppEvent)
};

struct VersionSysBundleFailedEvent : GameEvent {
  DESCRIBED(VersionSysBundleFailedEvent)
};

// On success the battle scene may load.
struct RequestBattleStartCallBackEvent : GameEvent {
  bool success = false;

  RequestBattleStartCallBackEvent() = default;
  explicit RequestBattleStartCallBackEvent(bool success) : success(success) {}

  DESCRIBED(RequestBattleStartCallBackEvent)
};

// The error is shared with the event, while the client is held by a Ref, which can outlast the
// object it refers to. A listener that runs later should therefore check the client before using
// it.
struct QuilletErrorEvent : GameEvent {
  engine::Shared<Quillet::QuilletError> _error;
  engine::Ref<Client::Client> _client;

  QuilletErrorEvent() = default;
  QuilletErrorEvent(engine::Shared<Quillet::QuilletError> error, engine::Ref<Client::Client> client)
      : _error(std::move(error)), _client(client) {}

  DESCRIBED(QuilletErrorEvent)
};

struct DisconnectEvent : GameEvent {
  DESCRIBED(DisconnectEvent)
};

struct ServerErrorEvent : GameEvent {
  engine::Shared<Quillet::QuilletServerError> serverError;
  // Tells which kind of request the error belongs to. The default is the first kind,
  // httpGetServerList, and not a neutral value, so whoever makes the event must set it.
  NetworkEventType type{};

  ServerErrorEvent() = default;
  ServerErrorEvent(engine::Shared<Quillet::QuilletServerError> serverError, NetworkEventType type)
      : serverError(std::move(serverError)), type(type) {}

  DESCRIBED(ServerErrorEvent)
};

struct UIReconnectEvent : GameEvent {
  // Value-initialized to the first enumerator, MultiDevErr. A default-made event therefore reads
  // as a login on another device until the type is set.
  UIReconnectEventType _type{};

  UIReconnectEvent() = default;
  explicit UIReconnectEvent(UIReconnectEventType type) : _type(type) {}

  DESCRIBED(UIReconnectEvent)
};

// The mask blocks input while a request runs.
struct UINetworkEventMaskEvent : GameEvent {
  // The default is OpenMask. Since one event opens the mask and another closes it, a sender that
  // opens it must also send CloseMask on its failure paths, or input stays blocked.
  UINetworkEventMaskEventType _type{};

  UINetworkEventMaskEvent() = default;
  explicit UINetworkEventMaskEvent(UINetworkEventMaskEventType type) : _type(type) {}

  DESCRIBED(UINetworkEventMaskEvent)
};

struct OnReconnectEventToClearUI : GameEvent {
  DESCRIBED(OnReconnectEventToClearUI)
};

struct UpdateNetBagInfoEvent : GameEvent {
  engine::Shared<Internet::Data::UpdateBag> info;

  UpdateNetBagInfoEvent() = default;
  explicit UpdateNetBagInfoEvent(engine::Shared<Internet::Data::UpdateBag> info) : info(std::move(info)) {}

  DESCRIBED(UpdateNetBagInfoEvent)
};

struct UpdatePlayerTimeEvent : GameEvent {
  DESCRIBED(UpdatePlayerTimeEvent)
};

struct BossFightInfoUpdateEvent : GameEvent {
  engine::Shared<Internet::Data::BossFightInfo> info;

  BossFightInfoUpdateEvent() = default;
  explicit BossFightInfoUpdateEvent(engine::Shared<Internet::Data::BossFightInfo> info) : info(std::move(info)) {}

  DESCRIBED(BossFightInfoUpdateEvent)
};

struct UIStateCodeUpdateEvent : GameEvent {
  // Has the capitalized name that the description lists; the constructor's parameter differs from
  // it in the first letter alone.
  engine::Shared<IRedDotNotification> RedDotNotification;

  UIStateCodeUpdateEvent() = default;
  explicit UIStateCodeUpdateEvent(engine::Shared<IRedDotNotification> redDotNotification)
      : RedDotNotification(std::move(redDotNotification)) {}

  DESCRIBED(UIStateCodeUpdateEvent)
};

// A usage point to upload.
struct BehaviorPointEvent : GameEvent {
  int id = 0;
  // Extra key and value pairs for the point. The constructor with the id alone leaves this unset,
  // so a reader must check it before looking inside.
  engine::Shared<engine::Dictionary<std::string, std::string>> MapKeyValue;

  BehaviorPointEvent() = default;
  explicit BehaviorPointEvent(int id) : id(id) {}
  BehaviorPointEvent(int id, engine::Shared<engine::Dictionary<std::string, std::string>> mapKeyValue)
      : id(id), MapKeyValue(std::move(mapKeyValue)) {}

  DESCRIBED(BehaviorPointEvent)
};
