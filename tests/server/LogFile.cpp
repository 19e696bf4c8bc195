/*
 * Points standard error at a temporary file and checks that KeepLogSmall moves an overgrown log to
 * a second file ending in .old.
 */
#include "server/core/LogFile.h"

#include "tests/server/Fixture.h"

namespace veloria::server {

TEST(LogFile, ALogThatHasBecomeTooLargeBeginsAnew) {
  char file[] = "/tmp/veloria-log-XXXXXX";
  const int log = mkstemp(file), terminal = dup(STDERR_FILENO);
  dup2(log, STDERR_FILENO);
  const std::string before(10'000'000, 'x');
  // The first 10,000,000 bytes stay, the second make 20,000,000 and are moved away, so "new"
  // stands alone.
  for (const std::string& text : {before, before, std::string("new")}) {
    EXPECT_EQ(write(STDERR_FILENO, text.data(), text.size()), std::ssize(text));
    KeepLogSmall();
  }
  dup2(terminal, STDERR_FILENO);
  close(terminal);
  close(log);
  const std::string old = std::string(file) + ".old";
  EXPECT_EQ(ReadText(file), "new");
  EXPECT_EQ(std::filesystem::file_size(old), 2 * before.size());
  for (const std::string& one : {std::string(file), old}) std::filesystem::remove(one);
}

}  // namespace veloria::server
