/*
 * Collects connection settings in one options object and turns them into a client component on a
 * scene object of its own. Each With method writes one field and returns the builder, so the calls
 * chain in any order before Build. The options stay shared after that: a later With call on the
 * same builder also changes what a client already built reads, and two Build calls give two
 * clients with one set of options.
 */
#pragma once
#include "engine/base/Log.h"
#include "net/protocol/client/Client.h"

namespace Quillet {

// ClientBuilder<QuilletClient>().WithHost(host).WithPort(port).Build()
template <std::derived_from<::Client::Client> T>
class ClientBuilder {
 public:
  ClientBuilder& WithHost(std::string host) { return With(&ClientOption::Host, std::move(host)); }
  ClientBuilder& WithPort(int32_t port) { return With(&ClientOption::TcpPort, port); }
  ClientBuilder& WithHttpAddr(std::string address) { return With(&ClientOption::HttpAddr, std::move(address)); }
  ClientBuilder& WithConnectionType(QuilletConnectionType type) { return With(&ClientOption::ConnectionType, type); }
  ClientBuilder& WithProtocol(QuilletMsgType protocol) { return With(&ClientOption::Protocol, protocol); }
  ClientBuilder& WithTimeout(int32_t milliseconds) { return With(&ClientOption::Timeout, milliseconds); }
  ClientBuilder& WithPingPeriod(int32_t milliseconds) { return With(&ClientOption::PingPeriod, milliseconds); }
  ClientBuilder& WithPacketSize(int32_t size) { return With(&ClientOption::DefaultPacketSize, size); }
  ClientBuilder& WithSerializer(engine::Shared<QuilletPackSerializer> serializer) {
    return With(&ClientOption::Serializer, std::move(serializer));
  }

  // On a new scene object that is kept across scenes. The client shares this builder's options.
  engine::Ref<T> Build() const {
    const std::string& name = T::StaticType().FullName;
    const engine::Ref<engine::SceneObject> object = engine::SceneObject::Create("(instance) " + name);
    object->KeepAcrossScenes();
    const engine::Ref<T> client = object->AddComponent<T>();
    engine::Log::Info("An instance of {0} was created and is kept across scene loads.", name);
    // The component exists before it has its options, so T's constructor cannot read them.
    client->Init(options_);
    return client;
  }

 private:
  // V is deduced from the field and from the value, which must therefore agree exactly; the typed
  // parameters of the public methods see to that.
  template <class V>
  ClientBuilder& With(V ClientOption::*option, V value) {
    *options_.*option = std::move(value);
    return *this;
  }

  engine::Shared<ClientOption> options_ = std::make_shared<ClientOption>();
};

}  // namespace Quillet
