/*
 * Checks the round trips of both encodings, and that damaged or oversized input ends in an Error.
 */
#include "base/Encoding.h"

#include <gtest/gtest.h>

#include "base/Error.h"

namespace veloria {
namespace {

TEST(Encoding, Base64) {
  // One byte left over needs two padding signs, two bytes need one, and three need none.
  for (const auto& [bytes, text] :
       {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xff\xfe!", "//4h"}}) {
    EXPECT_EQ(EncodeBase64(bytes), text);
    EXPECT_EQ(DecodeBase64(text), bytes);
  }
  for (const auto* text : {"Zg=", "Z===", "Z!==", "=Zg="}) EXPECT_THROW(DecodeBase64(text), Error) << text;
}

TEST(Encoding, GzipRefusesDamageAndBombs) {
  const std::string bytes(100000, 'x');
  const std::string packed = Gzip(bytes);
  EXPECT_EQ(Gunzip(packed, bytes.size()), bytes);
  // The limit is one byte below the true size of 100000, which is already too little.
  EXPECT_THROW(Gunzip(packed, bytes.size() - 1), Error);
  EXPECT_THROW(Gunzip(packed.substr(0, packed.size() / 2), bytes.size()), Error);
  EXPECT_THROW(Gunzip("abc", 10), Error);
}

}  // namespace
}  // namespace veloria
