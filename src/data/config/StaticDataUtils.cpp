#include "data/config/StaticDataUtils.h"

#include "data/config/ActorAnimationData.h"
#include "data/config/RedDotTreeMapData.h"
#include "data/player/ActorPartStaticData.h"
#include "data/player/PlayerData.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/resources/Resources.h"

using namespace engine;

namespace {

bool IsTaken(int id) {
  // An empty slot is 0 in the local record and -1 in the server's.
  if (id == 0 || id == -1) return true;
  const Ref<StaticDataUtils> hub = StaticDataUtils::Existing();
  if (hub && hub->ActorPartStaticData && hub->ActorPartStaticData->GetActor(id)) return true;
  const Shared<PlayerData> player = PlayerModel::LocalRecord();
  return player && player->Bag.GetActorPart(id);
}

}  // namespace

Ref<StaticDataUtils> StaticDataUtils::Init() {
  refConfig = GameHelper::LoadResource<StaticDataRefConfig>(ResourceType::Config, "StaticDataRefConfig");
  if (!refConfig) {
    Log::Error("[StaticDataUtils] Error: 持久化数据引用配置文件出错!请检查Path:Config/StaticDataRefConfig");
    return nullptr;
  }
  StaticDataRefs::operator=(*refConfig);
  if (RedDotTreeMapData) RedDotTreeMapData->InitMap();
  return MonoSingleton::Init();
}

bool StaticDataUtils::Check() {
  ActorPartStaticData = Share(::ActorPartStaticData());
  ActorPartStaticData->Load();
  return true;
}

int StaticDataUtils::GetNewItemID() {
  while (true) {
    const int id = Random::Range(INT32_MIN, INT32_MAX);
    if (!IsTaken(id)) return id;
  }
}

Shared<ActorPart> StaticDataUtils::NewActorPart(int64_t id) const {
  const Shared<ActorPart> part = ActorPartStaticData->GetActor(id);
  return part ? part->Clone() : nullptr;
}

Shared<ActorPart> StaticDataUtils::NewActorPartByIdx(int idx) const {
  const Shared<ActorPart> part = ActorPartStaticData->GetActorByIdx(idx);
  if (!part) return nullptr;
  const Shared<ActorPart> copy = part->Clone();
  copy->ItemID = GetNewItemID();
  return copy;
}

Shared<ActorPart> StaticDataUtils::NewRandActorPart(EnumItemLv) const {
  return NewActorPartByIdx(Random::Range(0, static_cast<int>(ActorPartStaticData->StaticActorPartDatas.size())));
}

Shared<ActorPart> StaticDataUtils::RandActorPart(int) const { return NewRandActorPart(EnumItemLv::White); }

void StaticDataUtils::UpdateNetInfo(const Internet::Data::PlayerInfo& info) { ActorPartStaticData->ReLoad(info); }
void StaticDataUtils::AddNetInfo(const Internet::Data::ItemAddInfo& info) { ActorPartStaticData->AddInfo(info); }
void StaticDataUtils::RemoveNetInfo(const Internet::Data::ItemRemoveInfo& info) {
  ActorPartStaticData->RemoveInfo(info);
}

const AnimationClipList& StaticDataUtils::GetActorAnimations(const std::string& name) const {
  return ActorAnimationData->GetAnimationClips(name);
}

const AnimationClipList& StaticDataUtils::GetSkillAnimations() const {
  return ActorAnimationData->GetAllSkillAnimationClip();
}

DESCRIBE(StaticDataUtils) {
  using T = StaticDataUtils;
  DescribeRefs(type);
  type.State<&T::refConfig>()
      .Methods<&T::Check, &T::GetNewItemID, &T::NewActorPart, &T::NewActorPartByIdx, &T::NewRandActorPart,
               &T::UpdateNetInfo, &T::AddNetInfo, &T::RemoveNetInfo, &T::GetActorAnimations, &T::GetSkillAnimations>()
      .Methods<&T::RandActorPart>()
      .Defaults({0});
}
