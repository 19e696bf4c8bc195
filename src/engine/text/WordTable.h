#pragma once

#include <string>
#include <utility>
#include <vector>

namespace veloria {

// A table of words with their meanings, for games with letters. The words keep their order.
using WordTable = std::vector<std::pair<std::string, std::string>>;

// Reads <Table><Row><string>word</string><string>meaning</string></Row>...</Table>. If a word comes twice, its first
// row counts. Throws Error if a row lacks its word or meaning.
WordTable XML_Parse(const std::string& xml);

// Keeps the words that have at least `least` and at most `most` letters.
WordTable RemoveUselessWords(std::size_t most, std::size_t least, const WordTable& words);
// Leaves out every word that contains `letters`.
WordTable RemoveWordsWith(const std::string& letters, const WordTable& words);
// Replaces one text by another in all words. Of words that become equal, the first one stays.
WordTable ReplaceWordsAlphabet(const std::string& old, const std::string& present, const WordTable& words);

}  // namespace veloria
