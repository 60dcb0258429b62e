#pragma once
#include <string>

#include "net/protocol/message/QuilletSerializable.h"
#include "net/protocol/transport/Connection.h"

namespace Quillet {

struct ClientOption {
  ClientOption();

  int32_t TcpPort = 0;   // of either transport
  std::string Host;      // "wss://" in front asks for a WebSocket over TLS
  std::string HttpAddr;  // "http://..." or "https://...", ending in "/"
  int32_t Timeout = 0;   // milliseconds; 0 stands for 15000
  QuilletConnectionType ConnectionType = QuilletConnectionType::TCP;
  QuilletMsgType Protocol = QuilletMsgType::JSON;

  // Kept for the owner; the library does not read them.
  int32_t DefaultPacketSize = 0;
  int32_t PingPeriod = 0;
  engine::Shared<QuilletPackSerializer> Serializer;

  DESCRIBED(ClientOption)
};

}  // namespace Quillet
