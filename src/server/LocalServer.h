#pragma once
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <set>

#include "engine/base/async/Task.h"
#include "net/protocol/codec/QuilletPackSerializer.h"
#include "server/Desk.h"
#include "server/wire/ServerWire.h"

namespace Server {

// The game server that lets the client be played on one machine: one account, on one free port of 127.0.0.1, with a
// thread of its own. It speaks the real protocol: the account API, the bundles that the build made, and the game's
// line.
class LocalServer {
 public:
  // What a bad line may do to a request. It is dropped before or after the server has acted; a delayed answer keeps all
  // later ones of its line behind it. A tunnel holds the request back, with all that follows it, until one on another
  // line meets the tunnel's end and is answered. Then it is delivered, unless its own line was reset.
  enum class Mishap { None, DropBefore, DropAfter, Refusal, Delay, Tunnel, TunnelEnd };

  // Reads its own design tables first. Fails with a FileError when it cannot, and as Desk's constructor does.
  static engine::Task<engine::Shared<LocalServer>> Start(Settings settings);

  LocalServer(Settings settings, engine::Shared<Vantrel::Data::VantrelData> tables);

  uint16_t Port() const { return wire_.WebPort(); }
  // The SDK's signature that a login must bring, so that no other program of this machine plays the account.
  const std::string& Signature() const { return signature_; }

  // For tests and tools, from any thread. A change is pushed to the client.
  void Edit(const std::function<void(const Turn&)>& change);
  Account Current() const;
  // The class names of the requests that have reached the rules.
  std::set<std::string> RequestsSeen() const;
  // What comes over the game's lines while it is silent is read afterwards, if its line is still open.
  void SetSilent(bool silent);
  // It settles the time once in a real second, whatever the clock is. What it then pushes can hold an answer up by a
  // frame, so a long run that must repeat exactly does without.
  void StopSettlingTime();
  // A strict server, which it isn't by itself, counts a repeated start or report again.
  void SetStrict(bool strict);
  // A foreign server, which it isn't either, leaves out of its messages what is empty, and tells what a request has
  // changed only after its answer.
  void SetForeign(bool foreign);
  // `choose` is given the class name of each request, on the server's thread.
  void SetMishaps(std::function<Mishap(const std::string& request)> choose);
  void EndDelays();
  // Sends only what has been delayed for so long by the wall clock. False when nothing is left.
  bool SendDelayed(engine::TimeSpan age);

 private:
  struct DelayedFrame {
    engine::DateTime Since;
    std::string Bytes;
  };
  struct Line {
    Quillet::LongPacketReader Reader{Quillet::QuilletMsgType::JSON};
    bool IsLoggedIn = false;
    std::vector<std::string> Unread;
    std::optional<std::deque<DelayedFrame>> Delayed;
  };

  ServerWire::Listener Listen();
  HttpAnswer OnPost(std::string_view target, std::string_view contentType, std::string_view body) const;
  HttpAnswer OnGet(std::string_view target) const;
  HttpAnswer Tokens() const;
  void OnFrame(int line, std::string_view frame);
  // None for a line that is to be dropped.
  Quillet::MessagePtr Answer(int number, const Quillet::MessagePtr& request);
  Quillet::MessagePtr Serve(int number, const Quillet::QuilletSerializable& request);
  bool SendDelayedFrames(engine::TimeSpan age);
  void Push(const std::vector<Quillet::MessagePtr>& messages);
  void Send(int line, uint32_t transId, const Quillet::QuilletSerializable& message);

  const std::string account_;
  const std::string signature_, token_, refreshToken_;  // for as long as it runs
  const std::filesystem::path packages_;
  mutable std::mutex mutex_;  // for all below but the wire
  Desk desk_;
  std::map<int, Line> lines_;
  std::set<std::string> seen_;
  bool isSilent_ = false, settlesTime_ = true, isForeign_ = false;
  std::vector<Quillet::MessagePtr> latePushes_;  // for behind the answer
  std::function<Mishap(const std::string&)> mishaps_;
  ServerWire wire_;  // last, so that its thread ends first
};

}  // namespace Server
