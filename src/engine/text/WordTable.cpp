#include "engine/text/WordTable.h"

#include <pugixml.hpp>

#include "base/Error.h"
#include "base/Replace.h"
#include "base/Trim.h"
#include "base/Unicode.h"

namespace veloria {

namespace {

void AddNew(WordTable& words, std::string word, std::string meaning) {
  const bool isKnown = std::ranges::any_of(words, [&](const auto& known) { return known.first == word; });
  if (!isKnown) words.emplace_back(std::move(word), std::move(meaning));
}

std::string TextOf(const pugi::xml_node& cell) { return std::string(Trim(cell.text().get())); }

}  // namespace

WordTable XML_Parse(const std::string& xml) {
  pugi::xml_document document;
  if (const auto result = document.load_string(xml.c_str()); !result) throw Error(result.description());
  WordTable words;
  for (const pugi::xml_node& row : document.child("Table").children("Row")) {
    const pugi::xml_node word = row.child("string");
    const pugi::xml_node meaning = word.next_sibling("string");
    if (!meaning) throw Error("a row of the word table lacks its meaning");
    AddNew(words, TextOf(word), TextOf(meaning));
  }
  return words;
}

WordTable RemoveUselessWords(std::size_t most, std::size_t least, const WordTable& words) {
  WordTable kept = words;
  std::erase_if(kept, [&](const auto& word) {
    const std::size_t length = ToUtf32(word.first).size();
    return length < least || length > most;
  });
  return kept;
}

WordTable RemoveWordsWith(const std::string& letters, const WordTable& words) {
  WordTable kept = words;
  std::erase_if(kept, [&](const auto& word) { return word.first.find(letters) != std::string::npos; });
  return kept;
}

WordTable ReplaceWordsAlphabet(const std::string& old, const std::string& present, const WordTable& words) {
  WordTable changed;
  for (const auto& [word, meaning] : words) AddNew(changed, ReplaceAll(word, old, present), meaning);
  return changed;
}

}  // namespace veloria
