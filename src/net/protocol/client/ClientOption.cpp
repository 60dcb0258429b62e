/*
 * Prints a line whenever options are default-constructed, and describes their fields, except the
 * serializer, to the engine's type system.
 */
#include "net/protocol/client/ClientOption.h"

#include <cstdio>

#include "engine/base/types/Describe.h"

namespace Quillet {

ClientOption::ClientOption() { std::puts("ClientOption!"); }

DESCRIBE(ClientOption) {
  using O = ClientOption;
  type.Fields<&O::TcpPort, &O::Host, &O::HttpAddr, &O::DefaultPacketSize, &O::PingPeriod, &O::Timeout,
              &O::ConnectionType, &O::Protocol>();
}

}  // namespace Quillet
