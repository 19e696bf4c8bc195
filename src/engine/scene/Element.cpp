#include "engine/scene/Element.h"

namespace veloria::scene {

const Element::Attribute* Element::Find(const std::string& name) const {
  const auto found = attributes.find(name);
  if (found == attributes.end()) return nullptr;
  found->second.isUsed = true;
  return &found->second;
}

void Element::Take(const XmlFile& file, pugi::xml_node node, const Element* outer) {
  // The attributes `style`, `template` and `if` of a scene file's element tell how the object is built. All others set
  // properties of the object.
  static constexpr std::string_view own[] = {"style", "template", "if"};
  // An element and its styles may give an object contradictory positions or sizes. The element's own attributes are
  // read first, and later ones that contradict them are ignored.
  const auto isAnyGiven = [this](std::initializer_list<const char*> names) {
    return std::any_of(names.begin(), names.end(), [this](const char* name) { return attributes.contains(name); });
  };
  const bool hasSize = attributes.contains("size");
  const bool hasMargin = attributes.contains("margin");
  const bool hasPlace = isAnyGiven({"at", "dock", "size", "width", "height"});
  const auto isDecided = [&](std::string_view name) {
    const bool isLength = name == "width" || name == "height";
    if (name == "margin") return hasPlace;
    return (isLength && (hasSize || hasMargin)) || (hasMargin && (name == "at" || name == "dock" || name == "size"));
  };
  for (const pugi::xml_attribute attribute : node.attributes()) {
    if (std::find(std::begin(own), std::end(own), attribute.name()) != std::end(own)) continue;
    if (isDecided(attribute.name())) continue;
    // In a `<style>` element of a scene file, the attribute `name` names the style itself. So objects that use the
    // style don't take over this attribute.
    if (std::string_view(attribute.name()) == "name" && std::string_view(node.name()) == "style") continue;
    std::optional<std::string> value = outer ? outer->Fill(attribute.value()) : attribute.value();
    if (value) attributes.try_emplace(attribute.name(), Attribute{std::move(*value), file.Place(node)});
  }
}

std::optional<std::string> Element::Fill(const std::string& text) const {
  std::string filled;
  std::size_t at = 0;
  while (at < text.size()) {
    const std::size_t dollar = std::min(text.find('$', at), text.size());
    filled += text.substr(at, dollar - at);
    std::size_t end = dollar + 1;
    while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
    if (end > dollar + 1) {
      const Attribute* given = Find(text.substr(dollar + 1, end - dollar - 1));
      if (!given) return std::nullopt;
      filled += given->value;
    } else if (dollar < text.size()) {
      filled += '$';
    }
    at = end;
  }
  return filled;
}

}  // namespace veloria::scene
