#pragma once
// What the game server's messages are made of.
//
// A message's id is its feature's number times 100 plus an index. Texts, lists, maps and nested messages can be absent,
// which is not the same as empty: `->` and `*` on an absent one throw AbsentValue, and `Ensure()` makes a list, map or
// message before a write. Whoever stores a message shares it; nothing is copied.
//
// A field that is named like a message type says `struct` before that type.
#include <string>
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/system/DateTime.h"
#include "net/game/messages/Enumerations.h"
#include "net/protocol/message/QuilletSerializable.h"

namespace Internet::Data {

using engine::DateTime;
using engine::Shared;
using Quillet::QuilletSerializable;

using Text = engine::Optional<std::string>;
template <class T>
using ListOf = Shared<std::vector<T>>;
template <class K, class V>
using MapOf = Shared<engine::Dictionary<K, V>>;

}  // namespace Internet::Data
