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

// The screens and templates in one folder: that of the game's assets, or of a downloaded content pack. The folder holds
// scenes/NAME.xml, templates/NAME.xml, and the styles in theme.xml. assets/scenes/README.md tells how these files are
// written.
class SceneFiles {
 public:
  explicit SceneFiles(std::string folder);
  ~SceneFiles();

  // Builds the objects of a scene as children of `root`. Mistakes in the file are skipped. The result lists them with
  // file and line.
  std::vector<std::string> BuildScene(const std::string& name, Object& root);
  // Builds an object from a template file and adds it to `parent`. The template file decides whether the object is
  // visible at first.
  std::vector<std::string> BuildTemplate(const std::string& name, Object& parent);
  // Builds all scenes and templates, and lists all mistakes.
  std::vector<std::string> CheckAll();
  // Lists the texts without a Persian translation in everything that was built, with file and line.
  const std::set<std::string>& Untranslated() const { return untranslated_; }

  // The scenes and templates that come with the game, and not with a downloaded content pack.
  static SceneFiles& Assets();

 private:
  friend class SceneReader;
  const scene::XmlFile& File(const std::string& kind, const std::string& name);
  const scene::XmlFile* Theme();

  std::string folder_;
  std::map<std::string, std::unique_ptr<scene::XmlFile>> files_;
  std::set<std::string> untranslated_;
  // The names of the scene files and templates that were read since this set was last cleared.
  std::set<std::string> read_;
};

// Makes a world load its scenes from the game's assets folder.
void UseSceneFiles(World& world);

// Makes a copy of a template from the game's assets folder. The template's file is read only once. After that, a hidden
// object serves as the original for all copies.
Object& Instantiate(const std::string& templateName, Object* parent);
// Builds an object from a template file and adds it to a scene that is already running. Unlike copies made by
// `Instantiate`, it may refer to other objects of the scene.
Object& BuildPart(const std::string& templateName, Object& parent);
// The hidden object from which all copies of a template are made. If this object is changed, copies that are made later
// have the change, too.
Object& Template(const std::string& templateName);

}  // namespace veloria
