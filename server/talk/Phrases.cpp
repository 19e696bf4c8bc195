#include "server/talk/Phrases.h"

#include <algorithm>
#include <map>

#include "base/Folded.h"
#include "base/Unicode.h"
#include "server/configuration/Limits.h"

namespace veloria::server::talk {

namespace {

// Splits a text into words for comparison, without spaces and punctuation. A question mark becomes the last word; in a
// text with Persian letters it is always the Persian one. The Persian "می" and "نمی" become one word with the verb that
// follows, as many people write them.
std::vector<std::u32string> WordsIn(std::string_view text) {
  constexpr std::u32string_view between = U" .,:;!?()[]\"'’/-…«»،؛؟";
  std::vector<std::u32string> words(1);
  bool isQuestion = false, isPersian = false;
  for (const char32_t sign : ToUtf32(text)) {
    const char32_t folded = Folded(sign);
    isQuestion |= folded == U'?' || folded == U'؟';
    isPersian |= folded >= U'؀' && folded <= U'ۿ';
    if (between.find(folded) == between.npos) {
      if (folded != 0) words.back() += folded;
    } else if (!words.back().empty() && words.back() != U"می" && words.back() != U"نمی") {
      words.emplace_back();
    }
  }
  if (words.back().empty()) words.pop_back();
  if (isQuestion) words.emplace_back(isPersian ? U"؟" : U"?");
  return words;
}

// Whether somebody has written the expected word. If they may err, one letter of a long word can be wrong, missing, too
// much, or in the place of the next one.
bool Fits(std::u32string_view expected, std::u32string_view word, bool mayErr) {
  constexpr std::size_t isLong = 6;
  const bool isBeginning = expected.ends_with(U'*');
  if (isBeginning) expected.remove_suffix(1);
  mayErr &= expected.size() >= isLong;
  const auto same = static_cast<std::size_t>(std::ranges::mismatch(expected, word).in1 - expected.begin());
  expected.remove_prefix(same);
  word.remove_prefix(same);
  // Compares the rest of both words, without so many letters.
  const auto fits = [&](std::size_t ofExpected, std::size_t ofWord) {
    if (ofExpected > expected.size() || ofWord > word.size()) return false;
    const auto rest = word.substr(ofWord), wanted = expected.substr(ofExpected);
    return isBeginning ? rest.starts_with(wanted) : rest == wanted;
  };
  if (fits(0, 0)) return true;
  if (!mayErr || same < 2 || expected.empty()) return false;
  return fits(1, 1) || fits(1, 0) || fits(0, 1) || (fits(2, 2) && expected[0] == word[1] && expected[1] == word[0]);
}

}  // namespace

Phrases::Phrases(const Json& said, const Json& town) {
  for (const Json& line : said.Entries()) {
    lines.push_back({.by = line.GetChecked("by", lines.size()),
                     .words = {.fa = line["fa"].As<std::string>(), .en = line["en"].As<std::string>()}});
  }
  // The place of each word in `words_`, by its first form.
  std::map<std::u32string, std::size_t> places;
  for (const Json& list : town["forms"].Entries()) {
    std::vector<std::u32string> forms;
    for (const Json& text : list.Entries()) {
      const std::u32string form = WordsIn(text.As<std::string>()).at(0);
      const auto known = places.find(form);
      const std::vector<std::u32string> all = known == places.end() ? std::vector{form} : words_[known->second].forms;
      forms.insert(forms.end(), all.begin(), all.end());
    }
    places.emplace(forms.front(), words_.size());
    words_.push_back({.forms = std::move(forms), .mayErr = true});
  }
  const auto place = [&](const std::u32string& word) {
    const auto [known, isNew] = places.try_emplace(word, words_.size());
    if (isNew) words_.push_back({.forms = {word}});
    return known->second;
  };
  for (const Json& topic : town["topics"].Entries()) {
    for (const char* language : {"fa", "en"}) {
      Topic& known = topics_.emplace_back();
      for (const Json& words : topic[language]["words"].Entries()) {
        std::ranges::transform(WordsIn(words.As<std::string>()), std::back_inserter(known.signs.emplace_back()), place);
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
  std::vector<bool> isSaid;
  std::ranges::transform(words_, std::back_inserter(isSaid), [&](const Word& expected) {
    return std::ranges::any_of(expected.forms, [&](const std::u32string& form) {
      return std::ranges::any_of(said, [&](const auto& word) { return Fits(form, word, expected.mayErr); });
    });
  });
  const auto isMeant = [&](const Sign& sign) {
    return std::ranges::all_of(sign, [&](std::size_t word) { return isSaid[word]; });
  };
  const auto topic =
      std::ranges::find_if(topics_, [&](const Topic& known) { return std::ranges::any_of(known.signs, isMeant); });
  return topic == topics_.end() ? nullptr : &topic->answers;
}

}  // namespace veloria::server::talk
