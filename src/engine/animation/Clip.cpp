/*
 * Turns animation files into clips that are shared by name. A clip that isn't known yet is read
 * from the assets folder, its XML is checked node by node, and each curve is read by the overload
 * of ReadField for curves. Mistakes become errors that carry the source and line.
 */
#include "engine/animation/Clip.h"

#include <pugixml.hpp>

#include "engine/platform/Application.h"
#include "engine/platform/Files.h"

namespace veloria {

namespace {

// These names must stand in the same order as the values of Clip::Property, because ReadProperty
// casts the index: "turn" is at index 6, and so is Property::Turn.
constexpr const char* properties[] = {"x",    "y",    "z",     "scale",  "scaleX",  "scaleY", "turn",
                                      "flip", "tilt", "width", "height", "opacity", "active"};

Clip::Property ReadProperty(const FieldContext& context, const std::string& name) {
  const auto found = std::find(std::begin(properties), std::end(properties), name);
  if (found == std::end(properties)) context.Fail("there is no property \"" + name + "\"");
  return static_cast<Clip::Property>(found - std::begin(properties));
}

}  // namespace

std::shared_ptr<const Clip> Clip::Named(const std::string& name) {
  static std::unordered_map<std::string, std::shared_ptr<const Clip>> known;
  // If reading throws, the entry stays null, so the next call with this name tries again.
  auto& clip = known[name];
  if (!clip) {
    const std::string file = "animations/" + name + ".xml";
    const auto text = ReadFile(Application::AssetsFolder() + "/" + file);
    if (!text) throw Error("there is no animation " + name);
    clip = Read(*text, name, file);
  }
  return clip;
}

std::shared_ptr<const Clip> Clip::Read(const std::string& xml, const std::string& name, const std::string& place) {
  pugi::xml_document document;
  const pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
  const auto placeOf = [&](std::ptrdiff_t offset) {
    const auto end = xml.begin() + std::clamp<std::ptrdiff_t>(offset, 0, static_cast<std::ptrdiff_t>(xml.size()));
    return place + ":" + std::to_string(1 + std::count(xml.begin(), end, '\n'));
  };
  if (!result) throw Error(placeOf(result.offset) + ": " + result.description());
  auto clip = std::make_shared<Clip>();
  clip->name = name;
  const pugi::xml_node root = document.child("clip");
  clip->length = root.attribute("length").as_float();
  FieldContext context;
  for (const pugi::xml_node node : root.children()) {
    context.place = placeOf(node.offset_debug());
    context.fieldName = node.name();
    if (std::string_view(node.name()) == "track") {
      Track track{
          node.attribute("object").as_string(), ReadProperty(context, node.attribute("property").as_string()), {}};
      // A missing attribute gives an empty text, which ReadField rejects because it has no keys.
      const std::string curve = node.attribute("curve").as_string();
      ReadField(context, &curve, track.curve);
      clip->tracks.push_back(std::move(track));
    } else if (std::string_view(node.name()) == "event") {
      clip->events.push_back({node.attribute("at").as_float(), node.attribute("call").as_string(), context.place});
    } else {
      context.Fail("a clip has tracks and events only");
    }
  }
  // This also catches a text without a root named "clip": pugixml then gives a null node, whose
  // length reads as 0.
  if (clip->length <= 0) throw Error(place + ": a clip needs a length");
  return clip;
}

// Without a text the value stays as it was. An error from the clip is reported again through the
// context, so that the field which names the clip is known, too.
void ReadField(const FieldContext& context, const std::string* text, std::shared_ptr<const Clip>& value) {
  if (!text) return;
  try {
    value = Clip::Named(*text);
  } catch (const Error& error) {
    context.Fail(error.what());
  }
}

}  // namespace veloria
