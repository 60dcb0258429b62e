#pragma once
#include "app/Options.h"
#include "engine/base/Nullable.h"
#include "engine/base/async/Task.h"
#include "framework/core/MonoSingleton.h"

namespace Server {
class LocalServer;
}

// Opens the first scene, after whatever that needs by the command line.
class Launcher : public MonoSingleton<Launcher> {
 public:
  ::Options Options;
  bool HasFailed = false;  // the program's exit status

  // The start scene gets its server. The hub and the battle, asked for by name, are played offline. Any other scene is
  // only loaded. Fails when there is no such scene, or what it needs cannot be started.
  engine::Task<> Open(std::string scene);
  // None before the start scene, and with another server.
  engine::Shared<Server::LocalServer> LocalServer() const { return server_; }

 private:
  engine::Task<> PrepareOnline();
  engine::Task<> PrepareOffline();

  engine::Shared<Server::LocalServer> server_;

  DESCRIBED(Launcher)
};
