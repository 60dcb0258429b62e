#include "engine/base/system/Files.h"

#include <sys/fsuid.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>

#include "support/Sandbox.h"

using namespace engine;
using testing::HasSubstr;
using testing::SizeIs;
using testing::UnorderedElementsAre;

namespace {

struct FilesTest : testing::Test {
  std::vector<std::string> Names() const {
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(Folder)) names.push_back(entry.path().filename());
    return names;
  }

  const TemporaryFolder Temporary;
  const std::filesystem::path& Folder = Temporary.Path();
};

TEST_F(FilesTest, ALinkStaysAndTheFileThatItNamesIsWritten) {
  Files::Write(Folder / "kept/save", "old");
  create_symlink("kept/save", Folder / "save");
  create_symlink(Folder / "save", Folder / "kept/second");
  create_symlink("kept/new", Folder / "new");
  for (const char* name : {"save", "kept/second", "new"}) {
    Files::Write(Folder / name, name);
    EXPECT_TRUE(is_symlink(Folder / name));
    EXPECT_EQ(Files::Read(Folder / name), name);
  }
  EXPECT_EQ(Files::Read(Folder / "kept/save"), "kept/second");
}

TEST_F(FilesTest, WhatAKilledWriteHasLeftCanBeRemovedAndNothingElse) {
  const auto writeAndDie = [&] {
    constexpr rlimit Little{.rlim_cur = 100, .rlim_max = 100};
    setrlimit(RLIMIT_FSIZE, &Little);
    Files::Write(Folder / "link", std::string(1000, ' '));
  };
  create_symlink("save", Folder / "link");
  for (const char* name : {"save", "save.backup", "save.a1B2c3", "other.unfinished-a1B2c3"})
    Files::Write(Folder / name, "");
  EXPECT_EXIT(writeAndDie(), testing::KilledBySignal(SIGXFSZ), "");
  EXPECT_THAT(Names(), SizeIs(6));
  Files::RemoveUnfinished(Folder / "link");
  EXPECT_THAT(Names(), UnorderedElementsAre("link", "save", "save.backup", "save.a1B2c3", "other.unfinished-a1B2c3"));
}

TEST_F(FilesTest, AFileIsAsOpenAsTheUserWantsThem) {
  const auto rightsAfter = [&](const char* name, Files::Readers readers) {
    Files::Write(Folder / name, "", readers);
    return static_cast<int>(status(Folder / name).permissions());
  };
  const mode_t usual = umask(0027);
  EXPECT_EQ(rightsAfter("shared", Files::Readers::Anyone), 0640);
  EXPECT_EQ(rightsAfter("private", Files::Readers::OwnerOnly), 0600);
  for (const int rights : {0600, 0664}) {
    permissions(Folder / "shared", std::filesystem::perms(rights));
    EXPECT_EQ(rightsAfter("shared", Files::Readers::Anyone), rights);
    permissions(Folder / "private", std::filesystem::perms(rights));
    EXPECT_EQ(rightsAfter("private", Files::Readers::OwnerOnly), 0600);
  }
  umask(usual);
}

TEST_F(FilesTest, AFolderThatCannotBeMadeIsToldWithItsReason) {
  constexpr uid_t Nobody = 65534;
  permissions(Folder, std::filesystem::perms(0555));
  const int self = setfsuid(Nobody);  // since root may write everywhere
  EXPECT_THAT([&] { Files::Write(Folder / "sub/file", ""); },
              testing::ThrowsMessage<FileError>(HasSubstr("Permission denied")));
  setfsuid(self);
  permissions(Folder, std::filesystem::perms::owner_all);
}

}  // namespace
