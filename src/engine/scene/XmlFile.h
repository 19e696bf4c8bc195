#pragma once

#include <pugixml.hpp>

#include <string>
#include <vector>

namespace veloria::scene {

// An XML file that can tell on which line an element stands.
class XmlFile {
 public:
  // Reads an XML file. Throws Error if the file is missing or is no XML. Error messages call the file `shownName`.
  XmlFile(const std::string& path, std::string shownName);

  pugi::xml_node Root() const { return document_.document_element(); }
  std::string Place(pugi::xml_node node) const { return Place(node.offset_debug()); }

 private:
  std::string Place(std::ptrdiff_t offset) const;

  std::string shownName_;
  std::vector<std::ptrdiff_t> lineEnds_;
  pugi::xml_document document_;
};

}  // namespace veloria::scene
