#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/Object.h"

namespace veloria {

class World;

namespace scene {
class XmlFile;
}

// The screens and templates of one folder, the game's assets or a downloaded content pack: scenes/NAME.xml,
// templates/NAME.xml, and the styles of theme.xml. assets/scenes/README.md tells how they are written.
class SceneFiles {
 public:
  explicit SceneFiles(std::string folder);
  ~SceneFiles();

  // Builds a scene below its root. What is wrong in the file is left out and told, each with its file and line.
  std::vector<std::string> BuildScene(const std::string& name, Object& root);
  // A new object after a template, hidden or shown as the template says, below a parent.
  std::vector<std::string> BuildTemplate(const std::string& name, Object& parent);
  // Builds everything there is and gives all that is wrong.
  std::vector<std::string> CheckAll();

  // The game's own files.
  static SceneFiles& Assets();

 private:
  friend class SceneReader;
  const scene::XmlFile& File(const std::string& kind, const std::string& name);
  const scene::XmlFile* Theme();

  std::string folder_;
  std::map<std::string, std::unique_ptr<scene::XmlFile>> files_;
  std::set<std::string> read_;  // what was asked for since somebody cleared this
};

// Lets a world load its scenes from the game's assets, and lay them out.
void UseSceneFiles(World& world);

// A copy of a template of the game's assets, which is read once and then kept as a hidden object.
Object& Instantiate(const std::string& templateName, Object* parent);
// Builds a part of a scene that is needed only now, below one of its objects. Unlike copies it may reach for other
// parts of the scene.
Object& BuildPart(const std::string& templateName, Object& parent);
// The kept object itself: what is changed on it shows in all later copies.
Object& Template(const std::string& templateName);

}  // namespace veloria
