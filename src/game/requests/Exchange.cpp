#include "game/requests/Exchange.h"

#include "net/game/connection/ReconnectManager.h"
#include "net/protocol/message/QuilletGlobal.h"

using engine::Log::Error;
using engine::Log::Warning;

namespace Requests {

Shared<Refusal> RefusalIn(std::exception_ptr exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const Refusal& refusal) {
    return engine::Share(refusal);
  } catch (const Quillet::QuilletNetworkError& error) {
    if (error == Quillet::QuilletGlobal::ERR_UNKNOWN_SERVER_ERROR)
      return engine::Share(Refusal(error.Code, error.Message));
  } catch (...) {
  }
  return nullptr;
}

Failure Warned() {
  return {[](const Refusal& refusal) { Warning("{0}", refusal.Code); }};
}

Failure Logged() {
  return {[](const Refusal& refusal) { Error("{0} {1}", refusal.Code, refusal.what()); }};
}

Failure Told(UIEventType notice) {
  return {[notice](const Refusal& refusal) {
    Warned().Refused(refusal);
    EventManager::QueueEvent(UIUpdateEvent::Failed(notice, refusal.Code, refusal.what()));
  }};
}

Failure Shown(const NetworkEvent& e, Failure failure) {
  failure.Refused = [first = failure.Refused, kind = e.type](const Refusal& refusal) {
    first(refusal);
    EventManager::QueueEvent(ServerErrorEvent(engine::Share(refusal), kind));
  };
  return failure;
}

Conclusion::Conclusion(const NetworkEvent& e, Failure failure)
    : settled_(ReconnectManager::AnswerNoticeFor(e)), outcome_(e.afterNetWaitBool), failure_(std::move(failure)) {}

void Conclusion::Succeed(const std::function<void()>& step) const {
  settled_();
  step();
  engine::Guard([this] { outcome_(true); });
}

void Conclusion::Fail(std::exception_ptr exception) const {
  if (const Shared<Refusal> refusal = RefusalIn(exception)) {
    settled_();
    failure_.Refused(*refusal);
  } else {
    if (outcome_ || failure_.IsFinal) settled_();
    GameData::CommonErrorHandler(exception);
    failure_.Broken();
  }
  outcome_(false);
}

}  // namespace Requests
