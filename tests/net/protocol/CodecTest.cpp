/*
 * Pins down the wire format: how messages become JSON or binary frames, how long frames are cut
 * into chunks and joined again, and how a byte stream is split into frames. Most checks compare
 * exact bytes or texts, since the server has to agree with them. A second group feeds in damaged
 * or oversized input and expects a particular error code. The end of the file covers the login
 * handshake and the log level.
 */
#include "engine/base/system/Clock.h"
#include "engine/base/types/Describe.h"
#include "net/protocol/ProtocolTest.h"
#include "net/protocol/QuilletLog.h"
#include "net/protocol/codec/QuilletScanner.h"
#include "net/protocol/codec/TagUtil.h"
#include "net/protocol/codec/Utilities.h"

namespace protocol_test {

// Has no message id until a test registers one.
struct Unlisted : QuilletSerializable {
  ListOf<bool> Bits;

  DESCRIBED(Unlisted)
};
DESCRIBE(Unlisted) { type.Inherits<QuilletSerializable>().Fields<&Unlisted::Bits>(); }

namespace {

constexpr QuilletMsgType JSON = QuilletMsgType::JSON, BINARY = QuilletMsgType::BINARY;

using ProtocolCodec = EngineTest;
using ProtocolLog = GameTest;

TEST_F(ProtocolCodec, ErrorsAreFoundByCodeAndKeepTheirKind) {
  // The code selects the kind that is thrown: a positive one for the server, -1001 for the
  // network, -802 for the client itself.
  EXPECT_THROW(GetError(1001)->Throw(), QuilletServerError);
  EXPECT_THROW(GetError(-1001)->Throw(), QuilletNetworkError);
  EXPECT_THROW(GetError(-802)->Throw(), QuilletInnerError);
  EXPECT_EQ(GetError(-1008)->Message, "服务器繁忙");
  EXPECT_TRUE(*GetError(-1008) == ERR_CONNECTION_TIMEOUT);
  // An unknown code falls back to -1000 instead of failing the lookup.
  EXPECT_EQ(GetError(77)->Code, -1000);

  NewServerErrorMsg(1201, "other");
  EXPECT_EQ(GetError(1201)->Message, "other");
  // The new text above changes what GetError finds, while the named error keeps its own.
  EXPECT_EQ(ERR_AUTH_FAILED.Marshal(JSON), R"({"code":1201,"message":"验证失败"})");
  EXPECT_EQ(ERR_AUTH_FAILED.Marshal(BINARY), "");
  EXPECT_EQ(CodeOf([] { Ping().Marshal(QuilletMsgType{2}); }), -1204);
}

TEST_F(ProtocolCodec, ASecondIdLeavesTheFirstReadable) {
  EXPECT_THROW(Unlisted().MsgId(), KeyNotFound);
  EXPECT_EQ(CodeOf([] { Unlisted().MarshalBinary(); }), -802);
  QuilletSerializable::RegisterType(Unlisted(), 100);
  QuilletSerializable::RegisterType(Unlisted(), 101);
  EXPECT_EQ(Unlisted().MsgId(), 101);
  // The old id still leads to the type, which then reports its newest id. Frames under either id
  // can be read, but new ones go out under 101.
  EXPECT_EQ(QuilletSerializable::GetTypeInterface(100)->MsgId(), 101);
}

TEST_F(ProtocolCodec, JsonFramesAreExact) {
  // The length comes first, low byte first, and counts the whole frame: 8 bytes of header and 13
  // of body make 21, or 0x15. The transaction id and the message id 0x2D follow.
  EXPECT_EQ(Codec::MarshalMessage(1, HandShake(), JSON), FromHex("15 00 01 00 00 00 2D 00") + R"({"Data":null})");
  EXPECT_EQ(Assortment::Filled().MarshalJson(),
            R"({"Id":9007199254740993,"Flag":true,"Rate":0.1,"Slot":1,"When":"2026-03-01T08:30:00.25","Name":"鹭\"\n",)"
            R"("Blob":"qrs=","Bits":[true,false,true],"Ids":[],"Words":["a",""],"Notes":[{"Number":1,"Text":"one"}],)"
            R"("Rates":{"ARM":1.0,"HEAD":0.25},"NotesById":{"9":{"Number":2,"Text":""},"-3":null},)"
            R"("Inner":{"Number":3,"Text":""}})");
}

TEST_F(ProtocolCodec, BothEncodingsCarryEveryKind) {
  for (const QuilletMsgType encoding : {JSON, BINARY}) {
    const std::string frame = Codec::MarshalMessage(7, Assortment::Filled(), encoding);
    EXPECT_EQ(Codec::UnmarshalHeader(frame).Len, frame.size());
    // Compared as JSON, so a value that the binary form loses shows up as text.
    EXPECT_EQ(Codec::UnmarshalMessage(frame, encoding)->MarshalJson(), Assortment::Filled().MarshalJson());
  }
}

TEST_F(ProtocolCodec, AnEnvelopeIsTheFrameOfItsBody) {
  const std::string frame = Codec::MarshalMessage(7, Assortment::Filled(), BINARY);
  BinaryMessage envelope;
  envelope.UnmarshalBinary(frame);
  EXPECT_EQ(envelope.Len, frame.size());
  // The envelope's own binary form is the frame including its header, so reading and writing it
  // must not add a second one.
  EXPECT_EQ(envelope.MarshalBinary(), frame);
}

TEST_F(ProtocolCodec, TheHelpersCutBytesAndLookThroughHolders) {
  const Bytes bytes = MergeBytes({10, 255}, {0, 7});
  EXPECT_EQ(StringUtil::ByteArrayToHexString(SplitBytes(bytes, 0, 3)), "[A,FF,0]");
  // The last argument is an end, not a count: 4 to 4 is an empty cut at the very end, while an end
  // of 5 lies past the four bytes and throws.
  EXPECT_EQ(StringUtil::ByteArrayToHexString(SplitBytes(bytes, 4, 4)), "[]");
  EXPECT_THROW(SplitBytes(bytes, 2, 5), std::out_of_range);

  const engine::TypeInfo& message = engine::TypeOf<Assortment>();
  EXPECT_EQ(&ReflectionUtility::ElementType(*message.FindField("Bits")->Type), &engine::TypeOf<bool>());
  EXPECT_EQ(&ReflectionUtility::KeyType(*message.FindField("Rates")->Type), &engine::TypeOf<SampleSlot>());
  EXPECT_THROW(ReflectionUtility::ValueType(*message.FindField("Bits")->Type), std::invalid_argument);
}

TEST_F(ProtocolCodec, JsonIsReadLenientlyButNeverNarrowed) {
  Assortment read;
  // An unknown field is skipped, names match in any case, and an enum may come as a name or a
  // number, also as a key.
  read.UnmarshalJson(R"({"extra":{"a":[1]},"iD":5,"Slot":"ARM","Rates":{"1":2,"head":3}})");
  EXPECT_EQ(read.Id, 5);
  EXPECT_EQ(read.Slot, SampleSlot::ARM);
  EXPECT_THAT(read.Rates->Keys(), ElementsAre(SampleSlot::ARM, SampleSlot::HEAD));
  EXPECT_FALSE(read.Notes || read.Name || read.Inner);
  // What stays an error: no object at all, null for a date, an int one above the 32-bit maximum,
  // and an object in place of a list.
  for (const char* body :
       {"", "null", "[]", R"({"When":null})", R"({"Inner":{"Number":2147483648}})", R"({"Ids":{}})"}) {
    EXPECT_THROW(read.UnmarshalJson(body), JsonError) << body;
  }
}

TEST_F(ProtocolCodec, BinaryFramesAreExact) {
  EXPECT_EQ(QuilletPackSerializer(BINARY).LongPacketCreator("\xAA\xBB", 1),
            FromHex("19 00 00 00 00 00 2A 00 02 06 00 01 00 00 00 0D 00 02 00 00 00 AA BB 00 00"));

  QuilletSerializable::RegisterType(Unlisted(), 100);
  Unlisted flags;
  // Ten flags are packed into two bytes, lowest bit first, so the first flag gives 01 and the
  // tenth, bit 1 of the second byte, gives 02.
  flags.Bits = Share(std::vector<bool>(10));
  flags.Bits->front() = flags.Bits->back() = true;
  EXPECT_EQ(flags.MarshalBinary(), FromHex("64 00 01 0C 00 0A 00 00 00 01 02 00 00"));

  // The time is local, so the offset has to be fixed for exact bytes: 8:00 at eight hours ahead is
  // midnight UTC, which leaves 1 ms since 1970.
  Clock::SetUtcOffset(8h);
  Ping ping;
  ping.Time = DateTime(1970, 1, 1, 8, 0, 0) + 1ms;
  EXPECT_EQ(ping.MarshalBinary(), FromHex("2B 00 01 19 00 01 00 00 00 00 00 00 00 00 00"));
}

TEST_F(ProtocolCodec, BinaryWriterRefusesWhatItCannotCarry) {
  // An absent value has no binary form, though JSON writes it as null.
  EXPECT_EQ(CodeOf([] { HandShake().MarshalBinary(); }), -802);
  EXPECT_EQ(CodeOf([] { Note(1, std::string(65535, 'x')).MarshalBinary(); }), 0);
  // A text's length must fit in 16 bits: 65535 is the last that does, and one more is refused
  // rather than cut off.
  EXPECT_EQ(CodeOf([] { Note(1, std::string(65536, 'x')).MarshalBinary(); }), -1203);
}

TEST_F(ProtocolCodec, BinaryReaderTrustsNothing) {
  std::string deep = "02 F0";
  // Each step opens a list whose item is another message, 5000 deep. The reader must give up with
  // a code before the recursion exhausts the stack.
  for (int i = 0; i < 5000; ++i) deep += " 01 16 00 02 F0 01 00 00 00";
  // A length or count that promises more bytes than are left gives -901, so it must be checked
  // against the rest of the frame before it is used.
  const std::pair<std::string, int32_t> cases[] = {
      {"01 F0 02 05 00 07 00 00 00 00 00", 0},                           // ends early
      {"01 F0 02 05 00 07 00 00 00 0B 00 00 00 01 00 01 00 00", -1203},  // a value too many
      {"01 F0 02 07 00 07 00 00 00 00 00 00 00 00 00", -801},            // a long for an int
      {"01 F0 02 1C 00", -802},
      {"01 F0 02 05 00 07 00 00 00 0B 00 FF FF 41", -901},
      {"2D 00 01 0D 00 FF FF FF FF 01", -901},
      {"02 F0 01 16 00 02 F0 FF FF FF FF 00 00 00", -901},
      {"02 F0 01 16 00 05 00 00 00 00 00 00 00", -802},  // ints are no items of a List
      {deep, -1203},
  };
  for (const auto& [hex, code] : cases) {
    // Six zero bytes take the place of length and transaction id; each case begins with its
    // message id.
    const std::string frame = FromHex("00 00 00 00 00 00 " + hex);
    EXPECT_EQ(CodeOf([&] { Codec::UnmarshalMessage(frame, BINARY); }), code) << hex.substr(0, 60);
  }
  EXPECT_THROW(TimeUtil::FromUnixMilliseconds(INT64_MAX), std::out_of_range);
}

TEST_F(ProtocolCodec, OnlyLongFramesAreChunked) {
  const QuilletPackSerializer serializer(JSON);
  const auto chunksOf = [&](size_t size) {
    std::vector<std::pair<uint32_t, size_t>> chunks;
    // A frame that was not cut yields no chunk in the picker, so an empty result means it was sent
    // whole.
    for (const std::string& piece : serializer.Pieces(std::string(size, 'x'))) {
      if (const auto chunk = serializer.LongPacketPicker(piece)) chunks.emplace_back(chunk->Idx, chunk->Data->size());
    }
    return chunks;
  };
  EXPECT_THAT(chunksOf(20480), IsEmpty());
  // 20480 bytes still go out in one piece. One byte more gives 8192 + 8192 + 4097, and index 0
  // marks the last chunk. An exact multiple, as below, ends on a full chunk without an empty one
  // behind it.
  EXPECT_THAT(chunksOf(20481), ElementsAre(Pair(1, 8192), Pair(2, 8192), Pair(0, 4097)));
  EXPECT_THAT(chunksOf(24576), ElementsAre(Pair(1, 8192), Pair(2, 8192), Pair(0, 8192)));
}

TEST_F(ProtocolCodec, TheTailOfAnOverlongFrameIsDiscarded) {
  const QuilletPackSerializer serializer(JSON);
  const std::string plain = Codec::MarshalMessage(0, Note(1), JSON);
  const std::string filler = serializer.LongPacketCreator(std::string(8192, 'x'), 1);
  LongPacketReader reader(JSON);
  for (int i = 0; i < 515; ++i) ASSERT_FALSE(reader.ReadLongPacket(filler));
  // One error for the whole run of chunks, not one for each chunk beyond the limit.
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(EndsWith("protect too long")));
  // The closing chunk ends the discarded frame and gives nothing back; after it the reader can
  // gather a new one.
  EXPECT_FALSE(reader.ReadLongPacket(serializer.LongPacketCreator("tail", 0)));

  EXPECT_FALSE(reader.ReadLongPacket(serializer.LongPacketCreator("ab", 1)));
  // A plain frame between two chunks passes straight through and leaves the half-gathered one
  // alone, which is completed next.
  EXPECT_EQ(reader.ReadLongPacket(plain), plain);
  EXPECT_EQ(reader.ReadLongPacket(serializer.LongPacketCreator("c", 0)), "abc");
}

TEST_F(ProtocolCodec, AStreamIsCutByItsLengths) {
  QuilletScanner scanner;
  // The length 0x0A counts its own two bytes, so with six of ten bytes there is nothing to cut
  // yet.
  scanner.Feed(FromHex("0A 00 01 02 03 04"));
  EXPECT_FALSE(scanner.Scan());
  // Brings the rest of the first frame, a whole second one and the start of a third whose length
  // is 0x5001, or 20481.
  scanner.Feed(FromHex("05 06 07 08 06 00 01 02 03 04 01 50"));
  EXPECT_EQ(scanner.Scan(), FromHex("0A 00 01 02 03 04 05 06 07 08"));
  EXPECT_EQ(scanner.Scan(), FromHex("06 00 01 02 03 04"));
  // Two bytes of the third frame do not raise an error yet; its length is refused once more bytes
  // have come.
  EXPECT_FALSE(scanner.Scan());
  scanner.Feed("four");
  EXPECT_EQ(CodeOf([&] { scanner.Scan(); }), -1203);
}

TEST_F(ProtocolCodec, TheHandshakeCarriesItsIdsAsTexts) {
  // 9007199254740993 is 2^53 + 1, which readers that keep numbers as doubles would round, so
  // userId and avatarId travel as strings while serverId stays a number.
  const Bytes bytes = LoginHandShake{"vq", "a-0.1", 2, 9007199254740993, 0, "t"}.Marshal();
  EXPECT_EQ(std::string(bytes.begin(), bytes.end()),
            R"({"gameId":"vq","version":"a-0.1","serverId":2,"userId":"9007199254740993","avatarId":"0","token":"t"})");
  LoginHandShake read;
  read.Unmarshal(bytes);
  EXPECT_EQ(read.Marshal(), bytes);
}

TEST_F(ProtocolLog, FollowsThePreferenceFromTheNextFrame) {
  Logged.TakeInfos();
  QuilletLog::SetLogLevel(QuilletLogLevel::Debug);
  // The new level holds from the next frame on, so this line must not appear.
  QuilletLog::Debug("early");
  Step();
  QuilletLog::Debug("{0}", 1);
  QuilletLog::Info("too fine");
  // Exactly one line remains: the early one came too soon, and Info is finer than Debug in this
  // log.
  EXPECT_THAT(Logged.TakeInfos(),
              AllOf(Contains("<b>[Quillet]</b><i>Debug</i>:1"), Contains(HasSubstr("[Quillet]")).Times(1)));
}

}  // namespace
}  // namespace protocol_test
