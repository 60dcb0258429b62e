#include "net/protocol/client/AccountRecords.h"

#include "engine/base/json/Json.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Quillet {

struct DecoyLoginHandShake {
  std::string gameId;
  std::string version;
  uint32_t serverId = 0;
  std::string userId;
  std::string avatarId;
  std::string token;

  DESCRIBED(DecoyLoginHandShake)
};

Bytes LoginHandShake::Marshal() const {
  const std::string text =
      Json::Write(DecoyLoginHandShake{gameId, version, serverId, ToString(userId), ToString(avatarId), token});
  return {text.begin(), text.end()};
}

void LoginHandShake::Unmarshal(const Bytes& bytes) {
  const auto wire = Json::Read<DecoyLoginHandShake>(std::string(bytes.begin(), bytes.end()));
  *this = {wire.gameId, wire.version, wire.serverId, Parse<int64_t>(wire.userId), Parse<int64_t>(wire.avatarId),
           wire.token};
}

template <class H>
static void DescribeHandShake(TypeBuilder<H>& type) {
  type.template Fields<&H::gameId, &H::version, &H::serverId, &H::userId, &H::avatarId, &H::token>();
}

DESCRIBE(DecoyLoginHandShake) { DescribeHandShake(type); }
DESCRIBE(LoginHandShake) {
  DescribeHandShake(type);
  type.Methods<&LoginHandShake::Marshal, &LoginHandShake::Unmarshal>();
}
DESCRIBE(RespUserToken) { type.Fields<&RespUserToken::id, &RespUserToken::token, &RespUserToken::refreshToken>(); }
DESCRIBE(RespRegAvatar) { type.Fields<&RespRegAvatar::avatarId, &RespRegAvatar::serverId, &RespRegAvatar::gameId>(); }
DESCRIBE(RespServerInfo) { type.Fields<&RespServerInfo::ip, &RespServerInfo::port, &RespServerInfo::serverId>(); }
DESCRIBE(ServerInfo) {
  using S = ServerInfo;
  type.Fields<&S::ServerId, &S::Name, &S::Count, &S::ShowState, &S::RunState, &S::OpenAt, &S::AvatarId, &S::NickName,
              &S::PlayerLevel>();
}
DESCRIBE(RespServerList) {
  using L = RespServerList;
  type.Fields<&L::lastServerInfo, &L::pageIdx, &L::pageSize, &L::serverCnt, &L::serverList>();
}

}  // namespace Quillet
