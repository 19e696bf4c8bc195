/*
 * Looks up single values in links by their names, with and without a question mark before the
 * pairs.
 */
#include <gtest/gtest.h>

#include "app/links/ReferralUtil.h"

namespace veloria {
namespace {

TEST(IntentUtil, ReadsLinks) {
  struct Case {
    const char* link;
    const char* name;
    const char* value;
  };
  // %20 becomes a space, broken escapes such as %zz and %4 stay as they are, and a missing name
  // gives an empty text.
  for (const Case& c : {Case{"veloria:?gift_code=a%20b&x=1", "gift_code", "a b"},
                        {"veloria:x=1&referral_id=c7", "referral_id", "c7"},
                        {"veloria:?gift_code=", "gift_code", ""},
                        {"short", "gift_code", ""},
                        {"veloria:?%zz=%4", "%zz", "%4"}}) {
    EXPECT_EQ(IntentUtil::ValueOf(c.link, c.name), c.value) << c.link;
  }
}

}  // namespace
}  // namespace veloria
