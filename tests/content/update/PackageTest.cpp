/*
 * Checks script packages from the cipher up to the list of scripts. A text goes through
 * OvarinCryptor, which spreads it over buckets, adds an encrypted header and compresses the whole;
 * Open writes the result to a file, and ScriptReader decrypts it and cuts the text at its markers.
 * One test builds a container by hand to fix the layout, and the last one damages each layer in
 * turn and accepts a readable result or an ordinary exception.
 */
#include "content/update/AES.h"
#include "content/update/OvarinCryptor.h"
#include "content/update/ScriptReader.h"
#include "data/kelvo/document/bytes/GzipUtilities.h"
#include "engine/base/system/Files.h"
#include "engine/base/system/Random.h"
#include "engine/base/text/Text.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace Ovarin::Cryption;
using namespace Torvane::Support::IO::ScriptPackage;
using namespace testing;
using namespace std::string_literals;
namespace Gzip = Torvane::IO::Kelvo::Utilities::GzipUtilities;

namespace {

class ScriptPackages : public EngineTest {
 protected:
  ScriptReader Open(std::string_view bytes) const {
    Files::Write(App.UserFolder() / "Lua.pack", bytes);
    return ScriptReader(App.UserFolder() / "Lua.pack");
  }
  ScriptReader OpenText(std::string_view text) const { return Open(OvarinCryptor().Encrypt(text)); }
};

std::string LongText() {
  std::string text;
  // Each line holds a character of three bytes, so cuts at fixed byte counts can fall inside one.
  for (int i = 0; i < 400; ++i) text += Format("local 鹭{0} = {1}\n", i, i * i);
  return text;
}

TEST_F(ScriptPackages, AesIsTheStandardOne) {
  // The s suffix keeps the leading zero byte, at which a plain C string would end. Key and text
  // are the AES-128 example of FIPS 197.
  const std::string key = "\0\1\2\3\4\5\6\7\x08\x09\x0a\x0b\x0c\x0d\x0e\x0f"s;
  const std::string cipher = AES::Encrypt("\x00\x11\x22\x33\x44\x55\x66\x77\x88\x99\xaa\xbb\xcc\xdd\xee\xff"s, key);
  // The input fills a block of 16 bytes, so the padding adds a whole second one and just the first
  // 16 bytes are the known result.
  EXPECT_THAT(cipher,
              AllOf(SizeIs(32), StartsWith("\x69\xc4\xe0\xd8\x6a\x7b\x04\x30\xd8\xcd\xb7\x80\x70\xb4\xc5\x5a")));
}

TEST_F(ScriptPackages, AContainerHasItsLayoutByteForByte) {
  const CryptorKeys keys = CryptorKeys::Current();
  const int keyBucket = keys.KEY_NUM[3];
  // The header names the bucket of each piece of eight bytes with three digits: the key bucket,
  // bucket 0, then the key bucket again. Those nine digits pad to one AES block, which is the
  // length 16 written after the thirty zeros. The cipher key is also 16 characters, f and 15 from
  // PadText.
  const std::string header = AES::Encrypt(Format("{0:D3}000{0:D3}", keyBucket), "f" + keys.PadText.substr(0, 15));
  std::string inner = std::string(30, '0') + "16" + header;
  for (int bucket = 0; bucket < 256; ++bucket) {
    // Two bell bytes close each bucket, even an empty one. Reading in header order gives
    // "first___", "second\f_" and "end" with five backspaces; the backspaces are filler and drop
    // out, and the form feed becomes a line feed.
    inner += (bucket == 0 ? "second\f_"s : bucket == keyBucket ? "first___end\b\b\b\b\b"s : ""s) + "\7\7";
  }
  const std::string small = Gzip::Compress(inner);
  ASSERT_LT(small.size(), 256u);
  // One extra byte sits at index size % 256, which is the end for a container under 256 bytes.
  // Decrypt ignores its value, while ToBytes below writes it from the size.
  EXPECT_EQ(OvarinCryptor().Decrypt(small + '?'), "first___second\n_end");

  OvarinCryptor cryptor;
  cryptor.FromBytes(small + '?');
  EXPECT_EQ(cryptor.ToBytes(), small + static_cast<char>(keys.GetClosestKeyNumber(small.size())));

  std::string large = Gzip::Store(inner);
  // Stored without compression, the 584 bytes of inner exceed 256, so here the extra byte falls
  // inside the data.
  EXPECT_EQ(cryptor.Decrypt(large.insert(large.size() % 256, "?")), "first___second\n_end");
  EXPECT_EQ(keys.GetClosestKeyNumber(keyBucket), 3);
  EXPECT_EQ(keys.GetClosestKeyNumber(0), keys.KEY_NUM[0]);
}

TEST_F(ScriptPackages, TextsReadBackNormalised) {
  OvarinCryptor cryptor;
  // Line ends become \n, a lone \r stays, a form feed turns into \n and a backspace is dropped.
  // Sixteen bytes make two full pieces without filler, and leading zero bytes must survive.
  const std::pair<std::string, std::string> cases[] = {{"a\r\nb\rc\fd\be", "a\nb\rc\nde"},
                                                       {"exactly 16 bytes", "exactly 16 bytes"},
                                                       {"\0\0zero"s, "\0\0zero"s},
                                                       {LongText(), LongText()}};
  for (const auto& [written, read] : cases) EXPECT_EQ(cryptor.Decrypt(cryptor.Encrypt(written)), read);
  EXPECT_THAT([&] { cryptor.Encrypt(""); }, ThrowsMessage<std::invalid_argument>(HasSubstr("plainData")));
  // A bell byte closes a bucket, so a text that contains one cannot be stored.
  EXPECT_THROW(cryptor.Encrypt("bell\7"), std::invalid_argument);
}

TEST_F(ScriptPackages, AContainerCannotUnpackWithoutBound) {
  OvarinCryptor cryptor;
  // Eighty mebibytes of one character compress to very little, so the size shows itself during
  // unpacking, and that has to stop with an error.
  const std::string bomb = cryptor.Compress(std::string(80 << 20, '0'));
  EXPECT_THROW(cryptor.Decrypt(bomb), Torvane::IO::Kelvo::Utilities::GzipError);
}

TEST_F(ScriptPackages, ScriptsAreCutByTheirMarkers) {
  // Names and contents are trimmed, and a marker must close on its own line, so "->>no\nmarker<<-"
  // stays content. For ui/a.b.lua the second field cuts at the first dot and the third at the
  // last.
  const ScriptReader reader =
      OpenText(" \n->> ui/main.lua <<-\nprint(1)\n->>empty<<-\n->>ui/a.b.lua<<-x = 2 ->>no\nmarker<<-\n->>last<<-");
  EXPECT_THAT(*reader["ui/main.lua"], FieldsAre("ui/main.lua", "ui/main", "main", "print(1)"));
  EXPECT_THAT(*reader["ui/a.b.lua"], FieldsAre("ui/a.b.lua", "ui/a", "a.b", "x = 2 ->>no\nmarker<<-"));
  EXPECT_EQ(reader["empty"]->Content, "");
  EXPECT_EQ(reader["last"]->Content, "");
  EXPECT_FALSE(reader.TryGetScript("ui/Main.lua"));
  EXPECT_THAT([&] { reader["x"]; }, ThrowsMessage<std::out_of_range>("Script x not found"));

  EXPECT_THROW(OpenText("->>a<<-1->>a<<-2"), DuplicateKey);
  // Blanks before the first marker are allowed, as above, but other text there belongs to no
  // script.
  EXPECT_THROW(OpenText("stray ->>a<<-1"), FormatError);
  EXPECT_THAT([] { ScriptReader("absent"); }, ThrowsMessage<FileError>(HasSubstr("Src File Not Found")));
}

TEST_F(ScriptPackages, TheWriterRefusesWhatWouldNotReadBack) {
  // Half a marker is harmless in a content: the ->> that ends a.lua does not swallow the marker of
  // b.lua.
  EXPECT_EQ(Open(WritePackage({{"a.lua", "x = y >> 1 -- ->>"}, {"b.lua", "<<- 2"}}))["b.lua"]->Content, "<<- 2");
  EXPECT_FALSE(Open(WritePackage({})).TryGetScript("a.lua"));
  // A whole marker inside a content would read back as another script, and a name with a line
  // break would not read as a marker.
  EXPECT_THROW(WritePackage({{"a.lua", "-- ->>b.lua<<-"}}), FormatError);
  EXPECT_THROW(WritePackage({{"a\nb.lua", "x = 1"}}), FormatError);
}

// Each layer is damaged by itself, since the checksum of the outer one would hide the others.
TEST_F(ScriptPackages, MutatedPackagesAreReadOrRefused) {
  RandomSource random(14);
  const auto mutated = [&](std::string bytes) {
    for (int edits = random.Range(1, 4); edits > 0 && !bytes.empty(); --edits) {
      const int size = static_cast<int>(bytes.size());
      // About one edit in three aims at the first 48 bytes, where the unpacked container keeps its
      // length field and the start of its header. One in twelve cuts off all that follows.
      const size_t at = random.Range(0, random.Range(0, 3) == 0 ? std::min(size, 48) : size);
      const std::string pieces[] = {"", "\7\7", "9", "-", "->>", "<<-", std::string(1, char(random.Range(0, 256)))};
      bytes.replace(at, random.Range(0, 12) == 0 ? bytes.npos : random.Range(0, 3), pieces[random.Range(0, 7)]);
    }
    return bytes;
  };
  OvarinCryptor cryptor;
  const std::string text = "->>a.lua<<-\n" + LongText().substr(0, 600) + "\n->>b.lua<<-\n->>c/d.lua<<-\nreturn 1";
  const std::string container = cryptor.Encrypt(text), inner = OvarinCryptor::Decompress(container);
  ScriptReader reader = Open(container);

  int read = 0, refused = 0;
  for (int round = 0; round < 1800; ++round) {
    try {
      // Of three rounds, the first damages the container, where anything not refused must equal
      // the text. The second damages the unpacked inside and compresses it again, and the third
      // gives damaged text straight to the parser; both may read as something else.
      if (round % 3 == 0) {
        const std::string damaged = cryptor.Decrypt(mutated(container));
        EXPECT_EQ(damaged, text);
      } else {
        reader.ParseLine(round % 3 == 1 ? cryptor.Decrypt(cryptor.Compress(mutated(inner))) : mutated(text));
      }
      ++read;
    } catch (const std::exception& error) {
      // Running out of memory does not count as a refusal: a damaged length must be rejected
      // before it leads to a huge allocation.
      EXPECT_FALSE(dynamic_cast<const std::bad_alloc*>(&error));
      ++refused;
    }
  }
  // The floors show that many rounds took each way, so the test cannot pass by refusing or reading
  // everything.
  EXPECT_GT(read, 300);
  EXPECT_GT(refused, 600);
}

}  // namespace
