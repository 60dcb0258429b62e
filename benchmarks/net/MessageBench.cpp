#include "Bench.h"
#include "net/YardstickRecords.h"
#include "net/protocol/codec/Codec.h"
#include "support/server/SamplePlayer.h"

using namespace Internet::Data;
using namespace Quillet;

namespace {

// `carry` gives a message, which must be `sent` but for the order of its maps.
bench::Contender Checked(const QuilletSerializable& sent, std::function<MessagePtr()> carry) {
  if (nlohmann::json::parse(carry()->MarshalJson()) != nlohmann::json::parse(sent.MarshalJson())) {
    throw std::logic_error("the message came back changed");
  }
  return {[carry] { bench::DoNotOptimize(carry()); }};
}

}  // namespace

BENCH(ProtocolBagFrame) {
  const PlayerBag bag = SamplePlayer::NewBag(200);
  const auto ours = Checked(bag, [&] {
    return Codec::UnmarshalMessage(Codec::MarshalMessage(1, bag, QuilletMsgType::JSON), QuilletMsgType::JSON);
  });
  const char* what = "protocol: write and read a bag of 200 items";
  bench::Compare(
      what, ours, "nlohmann-json",
      Checked(bag, [&] { return engine::Share(nlohmann::json::parse(nlohmann::json(bag).dump()).get<PlayerBag>()); }),
      bench::FasterBy(5));
  namespace json = boost::json;
  bench::Compare(
      what, ours, "Boost.JSON",
      Checked(bag,
              [&] {
                return engine::Share(json::value_to<PlayerBag>(json::parse(json::serialize(json::value_from(bag)))));
              }),
      bench::FasterBy(1.5));
}

BENCH(ProtocolPlayerRecord) {
  const PlayerInfo player = SamplePlayer::NewPlayer(2000);
  const std::string frame = Codec::MarshalMessage(1, player, QuilletMsgType::JSON), body = player.MarshalJson();
  bench::Compare("protocol: read a player record of 2,000 items",
                 Checked(player, [&] { return Codec::UnmarshalMessage(frame, QuilletMsgType::JSON); }), "nlohmann-json",
                 Checked(player, [&] { return engine::Share(nlohmann::json::parse(body).get<PlayerInfo>()); }),
                 bench::FasterBy(5));
}
