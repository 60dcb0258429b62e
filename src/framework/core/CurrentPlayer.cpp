/*
 * Stores a function instead of an actor, so each Get asks the current source afresh; shutdown
 * drops the function.
 */
#include "framework/core/CurrentPlayer.h"

#include "engine/scene/Application.h"

using namespace engine;

namespace {
Function<Ref<Actor>()> currentPlayer;
}

AT_STAGE(ForgetCurrentPlayer, Stage::EngineShutdown) { currentPlayer = nullptr; }

void CurrentPlayer::SetSource(Function<Ref<Actor>()> source) { currentPlayer = std::move(source); }

Ref<Actor> CurrentPlayer::Get() { return currentPlayer(); }
