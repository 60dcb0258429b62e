#include "net/game/Data.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "net/game/messages/Messages.h"
#include "net/protocol/client/Client.h"

using engine::Callback;
using engine::Ref;
using engine::Task;

namespace Internet::Data {
namespace {

constinit Ref<::Client::Client> theClient;

template <class Answer>
Task<Shared<Answer>> Send(const QuilletSerializable& message) {
  if (theClient) return theClient->Request<Answer>(message);
  const engine::TaskSource<Shared<Answer>> failed;
  failed.SetError(std::make_exception_ptr(engine::MissingObject("Client::Client")));
  return failed.GetTask();
}

template <class Push>
void Route(Callback<Shared<Push>>& slot) {
  theClient->RegisterHandler(Push().MsgId(), [&slot](::Client::Client&, const Quillet::MessagePtr& push) {
    if (!slot) throw Quillet::QuilletGlobal::ERR_UNHANDLED_MESSAGE;
    slot(std::static_pointer_cast<Push>(push));
  });
}

}  // namespace

#define DEFINE_REQUEST(Name, Answer) \
  Task<Shared<Answer>> Data::Request##Name(const Name& message) { return Send<Answer>(message); }
GAME_REQUESTS(DEFINE_REQUEST)

#define DEFINE_PUSH(Name) Callback<Shared<Name>> Data::OnEvent##Name;
GAME_PUSHES(DEFINE_PUSH)

#define DEFINE_ERROR(Name, code, text) const Quillet::QuilletServerError Data::Name(code, text);
GAME_ERRORS(DEFINE_ERROR)

void Data::Init(Ref<::Client::Client> client) {
  theClient = client;
#define ROUTE_PUSH(Name) Route(OnEvent##Name);
  GAME_PUSHES(ROUTE_PUSH)
#define REGISTER_ERROR(Name, code, text) Quillet::QuilletGlobal::Register(Name);
  GAME_ERRORS(REGISTER_ERROR)
}

AT_STAGE(ClearPushReceivers, engine::Stage::Shutdown) {
#define CLEAR_PUSH(Name) Data::OnEvent##Name = nullptr;
  GAME_PUSHES(CLEAR_PUSH)
}

DESCRIBE(Data) {
#define REQUEST_MEMBER(Name, Answer) , &Data::Request##Name
  type.Methods<&Data::Init GAME_REQUESTS(REQUEST_MEMBER)>();
#define DESCRIBE_PUSH(Name) type.State<&Data::OnEvent##Name>();
  GAME_PUSHES(DESCRIBE_PUSH)
#define DESCRIBE_ERROR(Name, code, text) type.State<&Data::Name>();
  GAME_ERRORS(DESCRIBE_ERROR)
}

}  // namespace Internet::Data
