#include "server/AccountFile.h"

#include <sys/syscall.h>
#include <unistd.h>

#include "support/EngineTest.h"

static bool knowsNoLocks = false;

// Stands before the system's own, which is that of a drive with locks.
extern "C" int flock(int file, int operation) {
  if (!knowsNoLocks) return static_cast<int>(syscall(SYS_flock, file, operation));
  errno = ENOLCK;
  return -1;
}

TEST(AccountFileTest, ADriveWithoutLocksIsPlayedOnAfterAWarning) {
  const TemporaryFolder folder;
  LogCapture logged;
  knowsNoLocks = true;
  const Server::AccountFile file(folder.Path(), "local");
  knowsNoLocks = false;
  EXPECT_THAT(logged.TakeWarnings(), testing::ElementsAre(testing::HasSubstr("No locks available")));
  file.Write("saved");
  EXPECT_EQ(file.Read(), "saved");
}
