/*
 * Writes a small pack to bytes and reads it back, then expects an Error for half of those bytes,
 * for one flipped bit and for text of another kind.
 */
#include "models/packs/PackFile.h"

#include <gtest/gtest.h>

#include "base/Error.h"

namespace veloria::packs {

TEST(PackFile, ADamagedOneDoesNotOpen) {
  // The explicit length 8 keeps the leading zero byte.
  const PackFile pack{.record = Json::Record{{"version", "1"}}, .files = {{"a.svg", std::string("\0\xff<svg/>", 8)}}};
  const std::string bytes = pack.Write();
  const PackFile read = PackFile::Read(bytes);
  EXPECT_EQ(read.record, pack.record);
  EXPECT_EQ(read.files, pack.files);

  EXPECT_THROW(PackFile::Read(bytes.substr(0, bytes.size() / 2)), Error);
  std::string changed = bytes;
  changed[bytes.size() / 2] ^= 1;
  EXPECT_THROW(PackFile::Read(changed), Error);
  EXPECT_THROW(PackFile::Read("<html>Not found</html>"), Error);
}

}  // namespace veloria::packs
