#include "net/protocol/ProtocolTest.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

namespace protocol_test {

Assortment Assortment::Filled() {
  Assortment all;
  all.Id = 9007199254740993;
  all.Flag = true;
  all.Rate = 0.1f;
  all.Slot = SampleSlot::ARM;
  all.When = DateTime(2026, 3, 1, 8, 30, 0) + 250ms;
  all.Name = "鹭\"\n";
  all.Blob = Share(Bytes{0xAA, 0xBB});
  all.Bits = Share(std::vector{true, false, true});
  all.Ids = Share(std::vector<int64_t>{});
  all.Words = Share(std::vector<std::string>{"a", ""});
  all.Notes = Share(std::vector{Share(Note(1, "one"))});
  all.Rates = Share(Dictionary<SampleSlot, float>{{SampleSlot::ARM, 1}, {SampleSlot::HEAD, 0.25f}});
  all.NotesById = Share(Dictionary<int64_t, Shared<Note>>{{9, Share(Note(2))}, {-3, nullptr}});
  all.Inner = Share(Note(3));
  return all;
}

std::string FromHex(std::string_view hex) {
  std::string bytes;
  for (const std::string& pair : Text::Split(hex, " ", Text::EmptyParts::Drop))
    bytes += static_cast<char>(std::stoi(pair, nullptr, 16));
  return bytes;
}

int32_t CodeOf(const std::function<void()>& call) {
  try {
    call();
    return 0;
  } catch (const QuilletError& error) {
    return error.Code;
  }
}

ProtocolTest::ProtocolTest(StandInServer::Settings settings) : Server(settings), Subject(Server.Builder().Build()) {
  NetClock::Hold();
  Server.On<Note>(std::identity());
  Subject->DefaultErrorHandler = [this](::Client::Client&, const QuilletError& error) { Dispatched.push_back(error); };
  Subject->OnDisconnect = [this] { ++Disconnects; };
  Subject->RegisterHandler(Note().MsgId(), [this](::Client::Client&, const MessagePtr& push) {
    PushedNotes.push_back(dynamic_cast<const Note&>(*push).Number);
  });
  // The binary encoding cannot carry an empty handshake.
  Subject->HandshakeCreator = [] {
    HandShake greeting;
    greeting.Data = Share(Bytes{1});
    return greeting;
  };
}

void ProtocolTest::Establish() {
  ASSERT_FALSE(Await(Subject->Connect()).Errored());
  Settle();
}

void ProtocolTest::Settle() {
  ComposeTest probe;
  probe.Data.Ensure();
  probe.Name = "";
  Await(Subject->Request<ComposeTest>(probe));
}

void ProtocolTest::Pass(Milliseconds span) {
  NetClock::Advance(span);
  Step(2);
}

std::vector<std::string> ProtocolTest::TakeErrors() {
  std::vector<std::string> errors = Logged.TakeErrors();
  for (std::string& error : errors) error = Text::Replace(error, "<b>[Quillet]</b>", "");
  return errors;
}

DESCRIBE(Note) { type.Inherits<QuilletSerializable>().Message(0xF001).Fields<&Note::Number, &Note::Text>(); }
DESCRIBE(Nest) { type.Inherits<QuilletSerializable>().Message(0xF002).Fields<&Nest::Children>(); }
DESCRIBE(Assortment) {
  using A = Assortment;
  type.Inherits<QuilletSerializable>()
      .Message(0xF003)
      .Fields<&A::Id, &A::Flag, &A::Rate, &A::Slot, &A::When, &A::Name, &A::Blob, &A::Bits, &A::Ids, &A::Words,
              &A::Notes, &A::Rates, &A::NotesById, &A::Inner>();
}

}  // namespace protocol_test
