#pragma once
#include "support/server/SamplePlayer.h"
#include "support/server/StandInServer.h"

// A stand-in server that lets a sample player log in, and answers each of the game's other requests with a blank answer
// of the right type, unless the test scripts one. It knows no rules: where a test needs them, it uses Server::Desk or
// Server::LocalServer.
class StandInGame : public StandInServer {
 public:
  StandInGame();
};
