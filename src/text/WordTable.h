#pragma once

#include <string>
#include <utility>
#include <vector>

namespace veloria {

// Words and what stands for them, in the order of their table, for games with letters.
using WordTable = std::vector<std::pair<std::string, std::string>>;

// Reads <Table><Row><string>word</string><string>meaning</string></Row>...</Table>. The first row of a word counts.
// Throws Error when a row lacks one of the two.
WordTable XML_Parse(const std::string& xml);

// Keeps the words of so many letters, both limits included.
WordTable RemoveUselessWords(std::size_t most, std::size_t least, const WordTable& words);
// Leaves out every word that contains this text.
WordTable RemoveWordsWith(const std::string& letters, const WordTable& words);
// Writes one text for another in all words. Of those that become equal the first one stays.
WordTable ReplaceWordsAlphabet(const std::string& old, const std::string& present, const WordTable& words);

}  // namespace veloria
