#include "net/game/connection/YemtApi.h"

#include "engine/base/system/Clock.h"
#include "engine/base/system/Random.h"
#include "net/game/connection/YemtSDKFun.h"

using namespace engine;

namespace {

Routine AnswerNextFrame(std::string objectName, std::string method, std::string text) {
  co_await NextFrame();
  if (const Ref<SceneObject> object = Scenes::Find(objectName)) object->SendMessage(method, text);
}

void Answer(const std::vector<std::string>& receiver, std::string text) {
  if (receiver.size() == 2) RoutineHandle::Start(AnswerNextFrame(receiver[0], receiver[1], std::move(text)));
}

}  // namespace

void StandInYemtApi::Call(const std::string& method, const std::vector<std::string>& arguments) {
  if (method == "Login") {
    Answer(arguments, Format("{0}|{1}|{2}", account_, Clock::UnixSeconds(), signature_));
  } else if (method == "GenerateUUID") {
    Answer(arguments, Random::NewGuid());
  } else if (method == "LogoutListener") {
    logoutListener_ = arguments;
  } else {
    Answer(arguments, YemtSDKFun::SUCESS);
    if (method == "LogOut") Answer(logoutListener_, YemtSDKFun::SUCESS);
  }
}
