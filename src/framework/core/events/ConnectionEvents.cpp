/*
 * Describes the connection and login events to the type system, so that code which goes by
 * descriptions can find them and their fields. Each description names GameEvent as the base and
 * then lists the struct's data members; an event that is a bare signal gives just the base. The
 * lists repeat by hand what the header declares, so a member added there has to be added here as
 * well.
 */
#include "framework/core/events/ConnectionEvents.h"

#include "engine/base/types/Describe.h"

DESCRIBE(SDKLoginCallBackEvent) { type.Inherits<GameEvent>().Fields<&SDKLoginCallBackEvent::isSuccess>(); }
DESCRIBE(SocketLoginCallBackEvent) { type.Inherits<GameEvent>().Fields<&SocketLoginCallBackEvent::isSuccess>(); }
DESCRIBE(ServerBackLoginEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(ReceiveLogoutEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(ReceiveServerInfoEvent) { type.Inherits<GameEvent>().Fields<&ReceiveServerInfoEvent::data>(); }
DESCRIBE(ReceiveServerListEvent) { type.Inherits<GameEvent>().Fields<&ReceiveServerListEvent::data>(); }
DESCRIBE(VersionSysNeedUpdateAppEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(VersionSysBundleFailedEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(RequestBattleStartCallBackEvent) {
  type.Inherits<GameEvent>().Fields<&RequestBattleStartCallBackEvent::success>();
}
DESCRIBE(QuilletErrorEvent) {
  type.Inherits<GameEvent>().Fields<&QuilletErrorEvent::_error, &QuilletErrorEvent::_client>();
}
DESCRIBE(DisconnectEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(ServerErrorEvent) {
  type.Inherits<GameEvent>().Fields<&ServerErrorEvent::serverError, &ServerErrorEvent::type>();
}
DESCRIBE(UIReconnectEvent) { type.Inherits<GameEvent>().Fields<&UIReconnectEvent::_type>(); }
DESCRIBE(UINetworkEventMaskEvent) { type.Inherits<GameEvent>().Fields<&UINetworkEventMaskEvent::_type>(); }
DESCRIBE(OnReconnectEventToClearUI) { type.Inherits<GameEvent>(); }
DESCRIBE(UpdateNetBagInfoEvent) { type.Inherits<GameEvent>().Fields<&UpdateNetBagInfoEvent::info>(); }
DESCRIBE(UpdatePlayerTimeEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(BossFightInfoUpdateEvent) { type.Inherits<GameEvent>().Fields<&BossFightInfoUpdateEvent::info>(); }
DESCRIBE(UIStateCodeUpdateEvent) { type.Inherits<GameEvent>().Fields<&UIStateCodeUpdateEvent::RedDotNotification>(); }
// Of the two constructors that take arguments, the description names the one with the id alone. An
// event made through it leaves MapKeyValue at its default, and the map has to be set as a field
// afterwards.
DESCRIBE(BehaviorPointEvent) {
  type.Inherits<GameEvent>().Fields<&BehaviorPointEvent::id, &BehaviorPointEvent::MapKeyValue>().Constructor<int>();
}
