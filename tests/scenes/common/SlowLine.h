#pragma once
#include "server/LocalServer.h"

// Answers that take their time, while the game goes on.
namespace Touring::SlowLine {

// What each request is to meet, for LocalServer::SetMishaps.
Server::LocalServer::Mishap Delay();
// For every frame: sends what is so many seconds old. False when no answer is left.
bool Deliver(float age);

}  // namespace Touring::SlowLine
