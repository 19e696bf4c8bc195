#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/XmlFile.h"

namespace veloria::scene {

// An element of a scene file, together with its styles and its template. The element's own attributes take precedence
// over those of its styles, and these over the attributes of the styles' own styles.
class Element {
 public:
  struct Attribute {
    std::string value;
    std::string place;
    mutable bool isUsed = false;
  };
  // An element's children may come from several places: the scene file, a style and a template. Each of these places is
  // a layer. The children of later layers are drawn above those of earlier ones.
  struct Layer {
    const XmlFile* file;
    pugi::xml_node node;
    const Element* outer;  // the element whose attributes replace placeholders such as `$title` in the children
  };

  std::string place;
  std::string tag;
  std::map<std::string, Attribute> attributes;
  std::vector<Layer> layers;

  // Finds an attribute, or gives null. Attributes that nobody has looked for are reported as mistakes in the scene
  // file.
  const Attribute* Find(const std::string& name) const;
  // Copies the attributes of an XML node to this element, except those that the element already has.
  void Take(const XmlFile& file, pugi::xml_node node, const Element* outer);
  // Replaces each placeholder in a text, such as `$title`, by the value of this element's attribute with the same name.
  // Gives nothing if the element lacks one of these attributes.
  std::optional<std::string> Fill(const std::string& text) const;
};

}  // namespace veloria::scene
