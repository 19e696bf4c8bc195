#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/XmlFile.h"

namespace veloria::scene {

// One element of a scene file together with the styles and the template that stand behind it. Its own attributes win
// over those of its styles, and these over the styles' own styles.
class Element {
 public:
  struct Attribute {
    std::string value;
    std::string place;
    mutable bool isUsed = false;
  };
  // Children that a file, a style or a template gives; the deepest one comes first, so that later ones lie above.
  struct Layer {
    const XmlFile* file;
    pugi::xml_node node;
    const Element* outer;  // gives the values for `$names` in the children
  };

  std::string place;
  std::string tag;
  std::map<std::string, Attribute> attributes;
  std::vector<Layer> layers;

  // Null when nobody gave it. Asking counts as use.
  const Attribute* Find(const std::string& name) const;
  // Takes the attributes of a node, but for those already there.
  void Take(const XmlFile& file, pugi::xml_node node, const Element* outer);
  // Puts in the values of `$names`; nothing when one of them is not given.
  std::optional<std::string> Fill(const std::string& text) const;
};

}  // namespace veloria::scene
