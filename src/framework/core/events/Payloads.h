#pragma once
// What events carry. Only declared here: whoever looks into a payload includes its own header.
#include <string>
#include <vector>

#include "battle/core/BattleEnums.h"
#include "engine/base/Callback.h"
#include "engine/base/Nullable.h"
#include "engine/base/math/Vector.h"
#include "framework/core/GameEvent.h"

namespace engine {
class Image;
class SceneObject;
}  // namespace engine

namespace Client {
class Client;
}

namespace Quillet {
class QuilletError;
class QuilletServerError;
struct RespServerInfo;
struct RespServerList;
struct ServerInfo;
}  // namespace Quillet

namespace Internet::Data {
struct ArmorTuningProp;
struct BattleEnd;
struct BioChip;
struct BossFightInfo;
struct GachaSpinResp;
struct ItemAddInfo;
struct ItemRemoveInfo;
struct MailDetail;
struct PlayerInfo;
struct RankPage;
struct SaveData;
struct StoreState;
struct UpdateBag;
struct Weapon;
}  // namespace Internet::Data

class Actor;
class AIActor;
class BulletHit;
class FireBase;
class IDamage;
class IRedDotNotification;
class ItemObject;

// Throws MissingObject when the actor is gone.
engine::Vector3 PositionOf(engine::Ref<Actor> actor);
