#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/scene/Element.h"

namespace veloria {

class SceneFiles;

// Builds the objects of a scene or template. Fields are read once the whole tree of objects is built, so that they can
// refer to any part of it. Mistakes in the file are noted and skipped.
class SceneReader {
 public:
  explicit SceneReader(SceneFiles& files) : files_(files) {}

  // Reads a scene file into an object that already exists: the object gets the children and components of the file's
  // topmost element.
  void ReadInto(const scene::XmlFile& file, Object& root);
  // Reads a template file and adds its topmost element to `parent` as a new object. The object stays inactive until
  // `Finish` has read the fields of all components.
  void ReadBelow(const scene::XmlFile& file, Object& parent);
  // Sets the fields of all components as the scene file says. After this the objects can be used. Returns the mistakes
  // that were found in the file.
  std::vector<std::string> Finish();

 private:
  // A component whose fields haven't been read from the scene file yet.
  struct Unread {
    Ref<Component> component;
    const scene::Element* element;
  };
  struct Surroundings {
    bool mirrors = true;
    int depth = 0;
  };

  void Read(const scene::XmlFile& file, pugi::xml_node node, const scene::Element* outer, Object& parent,
            Surroundings around);
  void ReadChildren(const scene::Element& element, Object& object, Surroundings inside);
  // Adds the attributes and children of an XML node to an element, together with those of the node's styles and
  // template.
  void Gather(scene::Element& element, const scene::XmlFile& file, pugi::xml_node node, const scene::Element* outer,
              int depth);
  // If a text of a scene file has no Persian translation yet, players see the English words in both languages.
  void CompleteText(scene::Element& element);
  scene::Element& NewElement(const scene::XmlFile& file, pugi::xml_node node);
  void PlaceObject(Object& object, const scene::Element& element, const Surroundings& around);
  void AddWidgets(Object& object, const scene::Element& element);
  void AddComponent(Object& object, const std::string& type, const scene::Element& element);
  void ReadFields(const Unread& unread);
  // Runs a step of reading the scene file. If the step throws, the mistake is noted, and the reading goes on.
  template <typename Function>
  void Try(Function&& step);

  SceneFiles& files_;
  Object* top_ = nullptr;  // the object that contains everything that is built from the scene file
  bool wakesTop_ = false;  // whether the topmost object becomes active once the whole scene file has been read
  std::deque<scene::Element> elements_;
  std::vector<Unread> unread_;
  std::vector<std::string> errors_;
};

}  // namespace veloria
