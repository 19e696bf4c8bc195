/*
 * Parses an XML file that is first read into memory whole. Its line breaks are noted before the
 * parsing, because a parse error already needs its line.
 */
#include "engine/scene/XmlFile.h"

#include "base/Error.h"
#include "engine/platform/Files.h"

namespace veloria::scene {

XmlFile::XmlFile(const std::string& path, std::string shownName) : shownName_(std::move(shownName)) {
  const std::optional<std::string> text = ReadFile(path);
  if (!text) throw Error("there is no file " + path);
  for (std::size_t at = text->find('\n'); at != std::string::npos; at = text->find('\n', at + 1)) {
    lineEnds_.push_back(static_cast<std::ptrdiff_t>(at));
  }
  const pugi::xml_parse_result result = document_.load_buffer(text->data(), text->size());
  if (!result) throw Error(Place(result.offset) + ": " + result.description());
}

std::string XmlFile::Place(std::ptrdiff_t offset) const {
  const auto line = std::lower_bound(lineEnds_.begin(), lineEnds_.end(), offset) - lineEnds_.begin() + 1;
  return shownName_ + ":" + std::to_string(line);
}

}  // namespace veloria::scene
