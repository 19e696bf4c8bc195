#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/scene/Element.h"

namespace veloria {

class SceneFiles;

// Builds the objects of one scene or template. Fields are read when the whole tree stands, so that they may refer to
// anything in it. What is wrong is noted and left out, and the reading goes on.
class SceneReader {
 public:
  explicit SceneReader(SceneFiles& files) : files_(files) {}

  // Makes the children of the file's topmost element, and its components, on an object that is there.
  void ReadInto(const scene::XmlFile& file, Object& root);
  // Makes the file's topmost element itself. Nothing of it wakes before all is finished.
  void ReadBelow(const scene::XmlFile& file, Object& parent);
  // Reads the fields; then the objects are ready.
  std::vector<std::string> Finish();

 private:
  // A component whose fields are still to be read from the attributes of its element.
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
  // Adds the attributes and children of a node, and those of the styles and the template that it names.
  void Gather(scene::Element& element, const scene::XmlFile& file, pugi::xml_node node, const scene::Element* outer,
              int depth);
  scene::Element& NewElement(const scene::XmlFile& file, pugi::xml_node node);
  void PlaceObject(Object& object, const scene::Element& element, const Surroundings& around);
  void AddWidgets(Object& object, const scene::Element& element);
  void AddComponent(Object& object, const std::string& type, const scene::Element& element);
  void ReadFields(const Unread& unread);
  // Notes what goes wrong and goes on.
  template <typename Function>
  void Try(Function&& step);

  SceneFiles& files_;
  Object* top_ = nullptr;  // all is made on it and below it
  bool wakesTop_ = false;  // when all is finished
  std::deque<scene::Element> elements_;
  std::vector<Unread> unread_;
  std::vector<std::string> errors_;
};

}  // namespace veloria
