#include "engine/scene/SceneReader.h"

#include "engine/scene/Placement.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Language.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Mirror.h"

namespace veloria {

using scene::Element;
using scene::XmlFile;

namespace {

// For each kind of element in scene files, such as "button", the components that its object gets.
const std::map<std::string, std::vector<const char*>> widgets{
    {"group", {}},
    {"box", {"Box"}},
    {"picture", {"Image"}},
    {"raw", {"RawImage"}},
    {"text", {"RtlText"}},
    {"classic", {"Text"}},
    {"button", {"Button", "Box"}},
    {"toggle", {"Toggle"}},
    {"bar", {"Bar"}},
    {"slider", {"Slider"}},
    {"input", {"InputField", "Box"}},
    {"scroll", {"Mask", "TouchArea", "ScrollRect"}},
    {"list", {"Mask", "TouchArea", "ListView"}},
    {"row", {"Row"}},
    {"column", {"Column"}},
    {"grid", {"Grid"}},
};

// A component that an object gets because its element in the scene file has a certain attribute. If `neededField` is
// given, the object only gets it if another of its components has a field of that name.
struct Companion {
  const char* type;
  const char* neededField;
};
const std::map<std::string, Companion> companions{
    {"fa", {"Translation", "text"}}, {"en", {"Translation", "text"}},   {"mirrors", {"Mirror", nullptr}},
    {"tap", {"Button", nullptr}},    {"grow", {"LayoutItem", nullptr}},
};

bool IsComponent(pugi::xml_node node) { return std::isupper(static_cast<unsigned char>(node.name()[0])); }

std::vector<std::string> SplitAtSpaces(const std::string& text) {
  std::vector<std::string> words;
  for (std::size_t begin = 0; begin < text.size();) {
    const std::size_t end = std::min(text.find(' ', begin), text.size());
    if (end > begin) words.push_back(text.substr(begin, end - begin));
    begin = end + 1;
  }
  return words;
}

// An element with the attribute `if` may be left out of a scene. Placeholders such as `$title` in it are then marked as
// used, so that they aren't reported as mistakes.
void MarkNames(pugi::xml_node node, const Element& outer) {
  for (const pugi::xml_attribute attribute : node.attributes()) outer.Fill(attribute.value());
  for (const pugi::xml_node child : node.children()) MarkNames(child, outer);
}

bool HasField(const Type& type, const std::string& name) {
  return std::any_of(type.fields.begin(), type.fields.end(), [&](const auto& field) { return field.name == name; });
}

}  // namespace

template <typename Function>
void SceneReader::Try(Function&& step) {
  try {
    step();
  } catch (const std::exception& error) {
    errors_.push_back(error.what());
  }
}

void SceneReader::ReadInto(const XmlFile& file, Object& root) {
  top_ = &root;
  Element& element = NewElement(file, file.Root());
  Try([&] {
    Gather(element, file, file.Root(), nullptr, 0);
    ReadChildren(element, root, {});
  });
}

void SceneReader::ReadBelow(const XmlFile& file, Object& parent) { Read(file, file.Root(), nullptr, parent, {}); }

Element& SceneReader::NewElement(const XmlFile& file, pugi::xml_node node) {
  Element& element = elements_.emplace_back();
  element.place = file.Place(node);
  element.tag = node.name();
  return element;
}

void SceneReader::Gather(Element& element, const XmlFile& file, pugi::xml_node node, const Element* outer, int depth) {
  if (depth > 20) throw Error(element.place + ": styles or templates that contain themselves");
  element.Take(file, node, outer);
  if (const pugi::xml_attribute names = node.attribute("style")) {
    std::string filled = names.value();
    if (outer) filled = outer->Fill(filled).value_or("");
    for (const std::string& name : SplitAtSpaces(filled)) {
      const XmlFile* theme = files_.Theme();
      const pugi::xml_node style =
          theme ? theme->Root().find_child_by_attribute("style", "name", name.c_str()) : pugi::xml_node();
      if (!style) throw Error(file.Place(node) + ": there is no style \"" + name + "\"");
      Gather(element, *theme, style, &element, depth + 1);
    }
  }
  if (element.tag == "use") {
    const pugi::xml_attribute name = node.attribute("template");
    if (!name) throw Error(element.place + ": <use> needs a template");
    std::string filled = name.value();
    if (outer) filled = outer->Fill(filled).value_or("");
    const XmlFile* source = nullptr;
    try {
      source = &files_.File("templates", filled);
    } catch (const Error& error) {
      throw Error(element.place + ": " + error.what());
    }
    element.tag = source->Root().name();
    Gather(element, *source, source->Root(), &element, depth + 1);
  }
  element.layers.push_back({&file, node, outer});
}

void SceneReader::CompleteText(Element& element) {
  const auto english = element.attributes.find("en");
  const bool isPersian = element.attributes.contains("fa");
  if (english == element.attributes.end()) {
    if (isPersian) errors_.push_back(element.place + ": <" + element.tag + "> has a text in Persian alone");
  } else if (!isPersian) {
    const std::string text = english->second.value;
    element.attributes["fa"] = {.value = text, .place = element.place, .isUsed = true};
    files_.untranslated_.insert(element.place + ": \"" + text + "\"");
  }
}

void SceneReader::Read(const XmlFile& file, pugi::xml_node node, const Element* outer, Object& parent,
                       Surroundings around) {
  Element& element = NewElement(file, node);
  Try([&] {
    if (++around.depth > 100) throw Error(element.place + ": templates that contain themselves");
    Gather(element, file, node, outer, 0);
    CompleteText(element);

    const Element::Attribute* name = element.Find("name");
    Object& object = Object::Create(name ? name->value : element.tag, &parent);
    const auto flag = [&](const char* attribute, bool value) {
      if (const auto* given = element.Find(attribute)) {
        ReadField(FieldContext{nullptr, attribute, given->place}, &given->value, value);
      }
      return value;
    };
    const bool isSeen = !flag("hidden", false);
    object.SetActive(isSeen && top_);
    if (!top_) {
      top_ = &object;
      wakesTop_ = isSeen;
    }
    AddWidgets(object, element);
    PlaceObject(object, element, around);
    around.mirrors = flag("mirrored", around.mirrors);
    if (Layout* layout = object.Find<Layout>()) layout->isMirrored = around.mirrors;
    ReadChildren(element, object, around);
  });
}

void SceneReader::PlaceObject(Object& object, const Element& element, const Surroundings& around) {
  const auto has = [&](const char* attribute) { return element.attributes.contains(attribute); };
  // A row or column arranges its child objects itself, except those that have a position of their own.
  const bool isLaidOut = object.Parent()->Find<Layout>() && !has("at") && !has("dock") && !has("margin");
  const bool isOneSided = scene::Place(object, element, isLaidOut);
  if (object.Parent()->Find<Layout>()) {
    LayoutItem* known = object.Find<LayoutItem>();
    LayoutItem& item = known ? *known : object.Add<LayoutItem>();
    item.isFree = !isLaidOut;
    item.fitsWidth = !has("size") && !has("width");
    item.fitsHeight = !has("size") && !has("height");
  }
  if (around.mirrors && ((isOneSided && !isLaidOut) || has("align"))) {
    Mirror* mirror = object.Find<Mirror>();
    (mirror ? *mirror : object.Add<Mirror>()).turnsPlace = isOneSided && !isLaidOut;
  }
}

void SceneReader::ReadChildren(const Element& element, Object& object, Surroundings inside) {
  for (const Element::Layer& layer : element.layers) {
    for (const pugi::xml_node child : layer.node.children()) {
      if (child.type() != pugi::node_element) continue;
      // The attribute `if="$name"` leaves an element out when `name` has no value.
      if (const pugi::xml_attribute condition = child.attribute("if"); condition && layer.outer) {
        if (!layer.outer->Fill(condition.value())) {
          MarkNames(child, *layer.outer);
          continue;
        }
      }
      if (IsComponent(child)) {
        Element& added = NewElement(*layer.file, child);
        Try([&] {
          added.Take(*layer.file, child, layer.outer);
          AddComponent(object, added.tag, added);
        });
      } else {
        Read(*layer.file, child, layer.outer, object, inside);
      }
    }
  }
}

void SceneReader::AddWidgets(Object& object, const Element& element) {
  const auto widget = widgets.find(element.tag);
  if (widget == widgets.end()) throw Error(element.place + ": there is no element <" + element.tag + ">");
  std::vector<const char*> types = widget->second;
  for (const auto& [name, attribute] : element.attributes) {
    const auto companion = companions.find(name);
    if (companion == companions.end()) continue;
    const auto& [added, neededField] = companion->second;
    const auto anyHas = [&](const char* field) {
      return std::any_of(types.begin(), types.end(),
                         [&](const char* type) { return HasField(Type::Named(type), field); });
    };
    if (neededField && !anyHas(neededField)) continue;
    const bool isThere = anyHas(name.c_str());
    // The new component is put before the others. For example, a button must be added to its object before the
    // components that move when the button is pressed.
    if (!isThere) types.insert(types.begin(), added);
  }
  for (const char* type : types) AddComponent(object, type, element);
}

void SceneReader::AddComponent(Object& object, const std::string& type, const Element& element) {
  try {
    unread_.push_back({object.AddComponent(Type::Named(type)), &element});
  } catch (const Error& error) {
    throw Error(element.place + ": " + error.what());
  }
}

void SceneReader::ReadFields(const Unread& unread) {
  Component& component = *unread.component;
  for (const Type::FieldInfo& field : component.GetType().fields) {
    const Element::Attribute* given = unread.element->Find(field.name);
    const FieldContext context{&component.GetObject(), field.name, given ? given->place : unread.element->place,
                               field.isOptional};
    Try([&] { field.read(context, given ? &given->value : nullptr, component); });
  }
}

std::vector<std::string> SceneReader::Finish() {
  for (const Unread& unread : unread_) ReadFields(unread);
  for (const Element& element : elements_) {
    for (const auto& [name, attribute] : element.attributes) {
      if (attribute.isUsed) continue;
      const std::string user = attribute.place == element.place ? "" : " (used at " + element.place + ")";
      errors_.push_back(attribute.place + ": <" + element.tag + "> has no attribute " + name + user);
    }
  }
  if (top_) {
    ApplyLanguage(*top_);
    if (wakesTop_) top_->SetActive(true);
  }
  return std::move(errors_);
}

}  // namespace veloria
