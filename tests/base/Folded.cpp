/*
 * Two texts count as the same when their folded forms are equal, so spaces, invisible signs,
 * letter case and variants of letters and digits must vanish in the folding.
 */
#include "base/Folded.h"

#include <gtest/gtest.h>

namespace veloria {
namespace {

TEST(Folded, TextsThatLookAlikeAreTheSame) {
  const std::pair<const char*, const char*> same[] = {
      {"گل سرخ ", "گلسرخ"}, {"می\u200Cخوام", "می خوام"}, {"ايراني", "ایرانی"}, {"كتاب", "کتاب"},
      {"لطفاً", "لطفا"},     {"سـلام", "سلام"},           {"مؤسسهٔ", "موسسه"},   {"رمز ۱۲٣", "رمز 123"},
      {"Gol\u00A0", "gol"}, {"شیر\u200F\u202E", "شیر"},  {"❤️", "❤"},
  };
  for (const auto& [one, other] : same) EXPECT_EQ(Folded(one), Folded(other)) << one;
  // The folding must not go too far: آ and ا, or a hyphen, still tell texts apart.
  const std::pair<const char*, const char*> different[] = {
      {"آشغال", "اشغال"}, {"Gol-1", "Gol1"}, {"سیب", "سیپ"}, {"👍", "👎"}};
  for (const auto& [one, other] : different) EXPECT_NE(Folded(one), Folded(other)) << one;
  EXPECT_EQ(Folded(" \u200C\u3164\u2800\u00AD\n"), "");
}

}  // namespace
}  // namespace veloria
