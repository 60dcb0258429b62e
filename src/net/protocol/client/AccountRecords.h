#pragma once
// What the account API answers, and what the handshake carries. The fields' names are the JSON keys.
#include "engine/base/system/DateTime.h"
#include "net/protocol/message/QuilletSerializable.h"

namespace Quillet {

struct RespUserToken {
  int64_t id = 0;
  std::string token;
  std::string refreshToken;

  DESCRIBED(RespUserToken)
};

struct RespRegAvatar {
  int64_t avatarId = 0;
  std::string serverId;
  std::string gameId;

  DESCRIBED(RespRegAvatar)
};

struct RespServerInfo {
  std::string ip;
  int32_t port = 0;
  int32_t serverId = 0;

  DESCRIBED(RespServerInfo)
};

struct ServerInfo {
  int32_t ServerId = 0;
  std::string Name;
  int32_t Count = 0;
  std::string ShowState;
  std::string RunState;
  engine::DateTime OpenAt;
  std::string AvatarId;
  std::string NickName;
  int32_t PlayerLevel = 0;

  DESCRIBED(ServerInfo)
};

struct RespServerList {
  engine::Shared<ServerInfo> lastServerInfo;
  int32_t pageIdx = 0;
  int32_t pageSize = 0;
  int32_t serverCnt = 0;
  engine::Shared<std::vector<engine::Shared<ServerInfo>>> serverList;

  DESCRIBED(RespServerList)
};

// The content of HandShake::Data, in both directions.
struct LoginHandShake {
  std::string gameId;
  std::string version;
  uint32_t serverId = 0;
  int64_t userId = 0;
  int64_t avatarId = 0;
  std::string token;

  // JSON, with the two 64-bit ids as texts.
  Bytes Marshal() const;
  // Throws when the bytes are no such JSON, and changes nothing then.
  void Unmarshal(const Bytes& bytes);

  DESCRIBED(LoginHandShake)
};

}  // namespace Quillet
