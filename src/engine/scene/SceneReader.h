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

  // Builds the children and components of the file's topmost element on an object that already exists.
  void ReadInto(const scene::XmlFile& file, Object& root);
  // Builds the file's topmost element as a new object. None of its components is woken before everything is finished.
  void ReadBelow(const scene::XmlFile& file, Object& parent);
  // Reads the fields of all components. After this the objects are ready. Gives the mistakes that were found in the
  // file.
  std::vector<std::string> Finish();

 private:
  // A component whose fields haven't been read yet.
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
  // A text without Persian words is shown in English in both languages, until somebody translates it.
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
  Object* top_ = nullptr;  // the topmost object, below which everything in the file is built
  bool wakesTop_ = false;  // whether the topmost object is woken when everything is finished
  std::deque<scene::Element> elements_;
  std::vector<Unread> unread_;
  std::vector<std::string> errors_;
};

}  // namespace veloria
