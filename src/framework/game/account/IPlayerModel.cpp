/*
 * Keeps a pointer to one registered player model and passes questions on to it; while there is
 * none, the answers are offline and null.
 */
#include "framework/game/account/IPlayerModel.h"

#include "engine/scene/Application.h"

namespace {
// The model is not owned: Register replaces the pointer and deletes nothing.
constinit IPlayerModel* registered = nullptr;
}

AT_STAGE(ForgetPlayerModel, engine::Stage::EngineShutdown) { registered = nullptr; }

namespace PlayerModel {

void Register(IPlayerModel* model) { registered = model; }
IPlayerModel* Registered() { return registered; }

bool IsNet() { return registered && registered->IsOnline(); }
engine::Shared<Internet::Data::PlayerInfo> ServerRecord() { return registered ? registered->ServerRecord() : nullptr; }
engine::Shared<PlayerData> LocalRecord() { return registered ? registered->LocalRecord() : nullptr; }

}  // namespace PlayerModel
