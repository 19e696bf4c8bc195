#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "base/Words.h"

namespace veloria::server::residents {

// What residents say where people talk, and what they understand, as `server/data/residents.json` has it.
class Phrases {
 public:
  struct Line {
    std::size_t by = 0;  // the speaker's place among those who talk
    Words words;
  };

  // `lines` are said in turn. Of the `topics`, the first one answers whose words are in a text.
  Phrases(const Json& lines, const Json& topics);

  // In the language of the question. Nothing for words that nobody understands.
  const std::vector<std::string>* AnswersTo(std::string_view text) const;

  std::vector<Line> lines;

 private:
  // A few words that are all in a text, in any order. One that ends with "*" may go on.
  using Sign = std::vector<std::u32string>;
  struct Topic {
    std::vector<Sign> signs;
    std::vector<std::string> answers;
  };
  std::vector<Topic> topics_;
};

}  // namespace veloria::server::residents
