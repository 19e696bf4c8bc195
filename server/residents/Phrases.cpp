/*
 * Finds the answers that fit what a player writes. The constructor turns each topic into lists of
 * words, and `AnswersTo` splits the player's text with the same `WordsIn`, so both sides are
 * folded alike before they are compared. Topics are tried in the order of the file, so an earlier
 * one wins.
 */
#include "server/residents/Phrases.h"

#include <algorithm>

#include "base/Folded.h"
#include "base/Unicode.h"
#include "server/Limits.h"

namespace veloria::server::residents {

namespace {

// Splits a text into words for comparison, without spaces and punctuation. A question mark becomes the last word; in a
// text with Persian letters it is always the Persian one.
std::vector<std::u32string> WordsIn(std::string_view text) {
  constexpr std::u32string_view between = U" .,:;!?()[]\"'/-…«»،؛؟";
  std::vector<std::u32string> words(1);
  bool isQuestion = false, isPersian = false;
  for (const char32_t sign : ToUtf32(text)) {
    const char32_t folded = Folded(sign);
    isQuestion |= folded == U'?' || folded == U'؟';
    isPersian |= folded >= U'؀' && folded <= U'ۿ';
    if (between.find(folded) == between.npos) {
      // A sign that folds to zero is dropped without ending the word around it.
      if (folded != 0) words.back() += folded;
    } else if (!words.back().empty()) {
      words.emplace_back();
    }
  }
  if (words.back().empty()) words.pop_back();
  if (isQuestion) words.emplace_back(isPersian ? U"؟" : U"?");
  return words;
}

// With "play*", both "play" and "playing" fit; without the star, only the whole word does.
bool Fits(std::u32string_view expected, std::u32string_view word) {
  if (!expected.ends_with(U'*')) return word == expected;
  return word.starts_with(expected.substr(0, expected.size() - 1));
}

}  // namespace

Phrases::Phrases(const Json& said, const Json& topics) {
  for (const Json& line : said.Entries()) {
    // Without "by", the line's own index counts: the third line gets 2.
    lines.push_back({.by = line.GetChecked("by", lines.size()),
                     .words = {.fa = line["fa"].As<std::string>(), .en = line["en"].As<std::string>()}});
  }
  for (const Json& topic : topics.Entries()) {
    // Each language becomes a topic of its own, so the answer comes in the language whose words
    // matched.
    for (const char* language : {"fa", "en"}) {
      Topic& known = topics_.emplace_back();
      for (const Json& words : topic[language]["words"].Entries()) {
        known.signs.push_back(WordsIn(words.As<std::string>()));
      }
      for (const Json& answer : topic[language]["answers"].Entries()) {
        known.answers.texts.push_back(answer.As<std::string>());
      }
      known.answers.isRare = topic.GetChecked("isRare", false);
    }
  }
}

const Phrases::Answers* Phrases::AnswersTo(std::string_view text) const {
  const std::vector<std::u32string> said = WordsIn(text.substr(0, limits::heard));
  const auto isSaid = [&](const std::u32string& expected) {
    return std::ranges::any_of(said, [&](const std::u32string& word) { return Fits(expected, word); });
  };
  // A sign without words would fit every text, since `all_of` is true for an empty list.
  const auto isMeant = [&](const Sign& sign) { return std::ranges::all_of(sign, isSaid); };
  const auto topic =
      std::ranges::find_if(topics_, [&](const Topic& known) { return std::ranges::any_of(known.signs, isMeant); });
  // Points into `topics_`, so the result must not outlive this object.
  return topic == topics_.end() ? nullptr : &topic->answers;
}

}  // namespace veloria::server::residents
