#include "server/LocalServer.h"

#include <random>

#include "data/design/VantrelData.h"
#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"
#include "engine/scene/Application.h"
#include "net/game/Data.h"
#include "net/game/messages/Blank.h"
#include "net/protocol/client/AccountRecords.h"
#include "net/protocol/codec/Codec.h"
#include "net/protocol/message/BuiltInMessages.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "net/protocol/transport/Escapes.h"
#include "server/rules/Account.h"
#include "server/wire/Formats.h"

using namespace engine;
using namespace Quillet;

namespace Server {
namespace {

constexpr int64_t UserId = 1;
constexpr std::string_view BundleList = "/asset/list/", BundleFile = "/asset/file/";
constexpr std::string_view Announcement = "欢迎，驾驶员。这是本机服务器：你的进度只保存在这台电脑上。";

HttpAnswer Refusal(const QuilletError& error) { return HttpAnswer::Refusal(error.Code, error.what()); }

std::string NewSecret() {
  std::random_device entropy;
  return Format("{0:x8}{1:x8}{2:x8}{3:x8}", entropy(), entropy(), entropy(), entropy());
}

MessagePtr WithoutEmptyParts(const QuilletSerializable& message) {
  const MessagePtr copy = QuilletSerializable::GetTypeInterface(message.MsgId());
  copy->UnmarshalJson(message.MarshalJson());
  Internet::Data::DropEmpty(copy->GetType(), QuilletSerializable::StaticType().Resolve(copy.get()).Address);
  return copy;
}

}  // namespace

Task<Shared<LocalServer>> LocalServer::Start(Settings settings) {
  const Shared<Vantrel::Data::VantrelData> tables = std::make_shared<Vantrel::Data::VantrelData>();
  try {
    co_await tables->ReadAllDataMT();
  } catch (const std::exception& error) {
    throw FileError(Format("the server cannot read the design tables: {0}", error.what()));
  }
  co_return std::make_shared<LocalServer>(std::move(settings), tables);
}

LocalServer::LocalServer(Settings settings, Shared<Vantrel::Data::VantrelData> tables)
    : account_(settings.Account),
      signature_(NewSecret()),
      token_(NewSecret()),
      refreshToken_(NewSecret()),
      packages_(Application::Settings().StreamingAssetsPath / "Packages"),
      desk_(std::move(settings), std::move(tables)),
      wire_(Listen(), {}) {}

ServerWire::Listener LocalServer::Listen() {
  const auto locked = [this](auto step) {
    return [this, step](auto... arguments) {
      const std::lock_guard lock(mutex_);
      step(arguments...);
    };
  };
  return {.Opened = locked([this](int line) { lines_[line]; }),
          .Frame = locked([this](int line, std::string_view frame) { OnFrame(line, frame); }),
          .Closed = locked([this](int line, std::optional<int>) { lines_.erase(line); }),
          .Post = std::bind_front(&LocalServer::OnPost, this),
          .Get = std::bind_front(&LocalServer::OnGet, this),
          .EverySecond = locked([this] {
            if (settlesTime_) Push(desk_.SettleTime());
          })};
}

void LocalServer::Edit(const std::function<void(const Turn&)>& change) {
  const std::lock_guard lock(mutex_);
  Push(desk_.Edit(change));
}

Account LocalServer::Current() const {
  const std::lock_guard lock(mutex_);
  return desk_.Current();
}

std::set<std::string> LocalServer::RequestsSeen() const {
  const std::lock_guard lock(mutex_);
  return seen_;
}

void LocalServer::StopSettlingTime() {
  const std::lock_guard lock(mutex_);
  settlesTime_ = false;
}

void LocalServer::SetStrict(bool strict) {
  const std::lock_guard lock(mutex_);
  desk_.ForgivesRepeats = !strict;
}

void LocalServer::SetForeign(bool foreign) {
  const std::lock_guard lock(mutex_);
  isForeign_ = foreign;
}

void LocalServer::SetSilent(bool silent) {
  const std::lock_guard lock(mutex_);
  isSilent_ = silent;
  for (auto& [number, line] : lines_) {
    for (const std::string& frame : std::exchange(line.Unread, {})) OnFrame(number, frame);
  }
}

void LocalServer::SetMishaps(std::function<Mishap(const std::string&)> choose) {
  const std::lock_guard lock(mutex_);
  mishaps_ = std::move(choose);
}

void LocalServer::EndDelays() {
  const std::lock_guard lock(mutex_);
  SendDelayedFrames(TimeSpan::min());
  for (auto& [number, line] : lines_) line.Delayed.reset();
}

bool LocalServer::SendDelayed(TimeSpan age) {
  const std::lock_guard lock(mutex_);
  return SendDelayedFrames(age);
}

bool LocalServer::SendDelayedFrames(TimeSpan age) {
  bool isAnyLeft = false;
  for (auto& [number, line] : lines_) {
    if (!line.Delayed) continue;
    auto& frames = *line.Delayed;
    for (; !frames.empty() && DateTime::Now() - frames.front().Since >= age; frames.pop_front())
      wire_.Send(number, std::move(frames.front().Bytes));
    isAnyLeft |= !frames.empty();
  }
  return isAnyLeft;
}

HttpAnswer LocalServer::OnPost(std::string_view target, std::string_view contentType, std::string_view body) const {
  Form form;
  try {
    form = ReadForm(contentType, body);
  } catch (const std::exception&) {
    return Refusal(QuilletGlobal::ERR_MSG_FORMAT);
  }
  if (target == "/api/yemtlogin") {
    if (form.ValueOr("vsign") != signature_) return Refusal(QuilletGlobal::ERR_TOKEN_VALIDATE);
    return form.ValueOr("uid") == account_ ? Tokens() : Refusal(QuilletGlobal::ERR_ACC_NOT_FIND);
  }
  if (target == "/api/login" || target == "/api/renew") {
    const std::string& expected = target == "/api/login" ? token_ : refreshToken_;
    return form.ValueOr("auth") == expected ? Tokens() : Refusal(QuilletGlobal::ERR_TOKEN_VALIDATE);
  }
  if (target == "/api/versioninfo")
    return HttpAnswer::Data(R"({"versionInfo":{"LatestVersion":{"AssetsVersion":{"Major":1}}}})");
  if (target == "/api/announcement") return HttpAnswer::Data(Format(R"({{"announcement":"{0}"}})", Announcement));
  if (target == "/api/clientlog") return HttpAnswer::Data("{}");
  if (target == "/asset/geturl")
    return {Format("http://127.0.0.1:{0}{1}{2}", Port(), BundleFile, Http::EscapePath(form.ValueOr("bundleName")))};
  return HttpAnswer::NotFound();
}

HttpAnswer LocalServer::OnGet(std::string_view target) const {
  const std::string name = target.starts_with(BundleList)   ? "list.json"
                           : target.starts_with(BundleFile) ? Http::Unescape(target.substr(BundleFile.size()))
                                                            : "";
  if (name.empty() || !Files::StaysInside(name)) return HttpAnswer::NotFound();
  try {
    return {Files::Read(packages_ / name)};
  } catch (const FileError&) {
    return HttpAnswer::NotFound();
  }
}

HttpAnswer LocalServer::Tokens() const {
  return HttpAnswer::Data(Json::Write(RespUserToken{UserId, token_, refreshToken_}));
}

void LocalServer::OnFrame(int number, std::string_view frame) {
  try {
    Line& line = lines_.at(number);
    if (isSilent_) return line.Unread.push_back(std::string(frame));
    // A greeting is one frame, and a stranger's long ones are not gathered.
    const std::optional<std::string_view> whole = line.IsLoggedIn ? line.Reader.ReadLongPacket(frame) : frame;
    if (!whole) return;
    const uint32_t transId = Codec::UnmarshalHeader(*whole).TransId;
    const MessagePtr answer = Answer(number, Codec::UnmarshalMessage(*whole, QuilletMsgType::JSON));
    if (answer) Send(number, transId, *answer);
    Push(std::exchange(latePushes_, {}));
    if (!line.IsLoggedIn) wire_.Drop(number);
  } catch (const std::exception& error) {
    Log::Warning("The local server drops a line that it cannot read: {0}", error.what());
    wire_.Drop(number);
  }
}

MessagePtr LocalServer::Answer(int number, const MessagePtr& request) {
  Line& line = lines_.at(number);
  if (const auto* greeting = dynamic_cast<const HandShake*>(request.get())) {
    LoginHandShake login;
    login.Unmarshal(*greeting->Data);
    line.IsLoggedIn = login.token == token_;
    if (line.IsLoggedIn) {
      wire_.Admit(number);
      return request;
    }
  }
  if (!line.IsLoggedIn) return QuilletGlobal::ERR_TOKEN_VALIDATE.Clone();
  if (const auto* ping = dynamic_cast<const Ping*>(request.get())) {
    Pong pong;
    pong.Time = ping->Time;
    return Share(pong);
  }
  return Serve(number, *request);
}

MessagePtr LocalServer::Serve(int number, const QuilletSerializable& request) {
  Line& line = lines_.at(number);
  const Mishap mishap = mishaps_ ? mishaps_(request.GetType().Name) : Mishap::None;
  if (mishap == Mishap::Refusal) return Internet::Data::Data::ERR_SYSTEM_INTERNAL.Clone();
  if (mishap == Mishap::Tunnel) {
    wire_.HoldBack(number);
    return nullptr;
  }
  if (mishap == Mishap::Delay && !line.Delayed) line.Delayed.emplace();
  if (mishap == Mishap::DropBefore || mishap == Mishap::DropAfter) {
    line.IsLoggedIn = false;  // so that what is already on its way is not served
    if (mishap == Mishap::DropAfter) desk_.Serve(request);
    return nullptr;
  }
  seen_.insert(request.GetType().Name);
  const Desk::Outcome outcome = desk_.Serve(request);
  if (isForeign_) {
    latePushes_ = outcome.Pushes;
  } else {
    Push(outcome.Pushes);
  }
  if (mishap == Mishap::TunnelEnd) wire_.DeliverHeldBack();
  return outcome.Answer;
}

void LocalServer::Push(const std::vector<MessagePtr>& messages) {
  for (const auto& [number, line] : lines_) {
    if (!line.IsLoggedIn) continue;
    for (const MessagePtr& message : messages) Send(number, 0, *message);
  }
}

void LocalServer::Send(int line, uint32_t transId, const QuilletSerializable& message) {
  auto& delayed = lines_.at(line).Delayed;
  const MessagePtr shortened = isForeign_ ? WithoutEmptyParts(message) : nullptr;
  for (std::string& frame : FramesOf(transId, shortened ? *shortened : message, QuilletMsgType::JSON)) {
    if (delayed) {
      delayed->push_back({DateTime::Now(), std::move(frame)});
    } else {
      wire_.Send(line, std::move(frame));
    }
  }
}

}  // namespace Server
