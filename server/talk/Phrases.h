#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "base/Words.h"

namespace veloria::server::talk {

// What the residents say in chats, and which words they understand, from `server/data/residents.json`.
class Phrases {
 public:
  struct Line {
    std::size_t by = 0;  // which of the residents in this chat says the line, as a number
    Words words;
  };

  // `lines` are what residents say without being asked, one after the other. `town` holds their `topics`: answers, with
  // the words in a message that lead to them; if a message fits several topics, the first one counts. It also holds the
  // `forms` in which people write some of these words: each list begins with the form that the topics use.
  Phrases(const Json& lines, const Json& town);

  struct Answers {
    std::vector<std::string> texts;
    bool isRare = false;  // whether residents give these answers only now and then
  };
  // Finds the possible answers to what a person has written, in the language of the question; null when residents don't
  // understand any word of it. Only the beginning of a long text is read.
  const Answers* AnswersTo(std::string_view text) const;

  std::vector<Line> lines;

 private:
  struct Word {
    std::vector<std::u32string> forms;  // one with "*" at its end also stands for longer words
    bool mayErr = false;                // whether the word is also understood with a typing mistake
  };
  // Words by which a topic is recognised, as places in `words_`: a text must have all of them, in any order.
  using Sign = std::vector<std::size_t>;
  struct Topic {
    std::vector<Sign> signs;
    Answers answers;
  };

  std::vector<Word> words_;
  std::vector<Topic> topics_;
};

}  // namespace veloria::server::talk
