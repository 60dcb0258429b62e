#pragma once
#include "net/protocol/codec/Codec.h"
#include "support/EngineTest.h"
#include "support/server/StandInServer.h"

namespace protocol_test {

using namespace engine;
using namespace Quillet;
using namespace Quillet::QuilletGlobal;
using namespace std::chrono_literals;
using namespace testing;
using engine::Optional;
using engine::Ref;

template <class T>
using ListOf = Shared<std::vector<T>>;
template <class K, class V>
using MapOf = Shared<Dictionary<K, V>>;

DESCRIBED_ENUM(SampleSlot, HEAD, ARM);

struct Note : QuilletSerializable {
  Note() = default;
  explicit Note(int32_t number, std::string text = "") : Number(number), Text(std::move(text)) {}

  int32_t Number = 0;
  Optional<std::string> Text;

  DESCRIBED(Note)
};

// One field of every kind that the game's messages use.
struct Assortment : QuilletSerializable {
  int64_t Id = 0;
  bool Flag = false;
  float Rate = 0;
  SampleSlot Slot = SampleSlot::HEAD;
  DateTime When;
  Optional<std::string> Name;
  Shared<Bytes> Blob;
  ListOf<bool> Bits;
  ListOf<int64_t> Ids;
  ListOf<std::string> Words;
  ListOf<Shared<Note>> Notes;
  MapOf<SampleSlot, float> Rates;
  MapOf<int64_t, Shared<Note>> NotesById;
  Shared<Note> Inner;

  static Assortment Filled();

  DESCRIBED(Assortment)
};

struct Nest : QuilletSerializable {
  ListOf<Shared<Nest>> Children;

  DESCRIBED(Nest)
};

// "19 00 2A" as bytes.
std::string FromHex(std::string_view hex);

// The code of the QuilletError that `call` throws, or 0.
int32_t CodeOf(const std::function<void()>& call);

// A client of the stand-in server. The network's clock stands still, so nothing times out unless the test moves it.
class ProtocolTest : public EngineTest {
 protected:
  explicit ProtocolTest(StandInServer::Settings settings = {});

  // Connects, and waits until the first ping has had its answer.
  void Establish();
  void Until(const std::function<bool()>& done) { ASSERT_TRUE(Sandbox::StepUntil(done)); }
  // Returns when the client has dealt with all that the server has sent so far, and the server likewise.
  void Settle();
  void Pass(Milliseconds span);
  // Takes the logged errors; without the library's prefix.
  std::vector<std::string> TakeErrors();

  template <class T>
  static int32_t FailureOf(const Task<T>& task) {
    return CodeOf([&] { Await(task); });
  }

  StandInServer Server;
  Ref<QuilletClient> Subject;
  std::vector<QuilletError> Dispatched;
  std::vector<int32_t> PushedNotes;
  int Disconnects = 0;
};

}  // namespace protocol_test
