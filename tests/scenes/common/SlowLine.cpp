#include "SlowLine.h"

#include "Acts.h"
#include "engine/scene/loop/FastClock.h"

using namespace engine;

namespace Touring {

Server::LocalServer::Mishap SlowLine::Delay() {
  FastClock::SetWaiting(false);
  return Server::LocalServer::Mishap::Delay;
}

bool SlowLine::Deliver(float age) {
  FastClock::SetWaiting(true);  // first, as a request may come in between
  const TimeSpan delay = std::chrono::duration_cast<TimeSpan>(std::chrono::duration<float>(age));
  const bool isLeft = TheServer().SendDelayed(delay);
  if (isLeft) FastClock::SetWaiting(false);
  return isLeft;
}

}  // namespace Touring
