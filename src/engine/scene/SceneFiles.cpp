#include "engine/scene/SceneFiles.h"

#include <filesystem>

#include "base/Log.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/XmlFile.h"
#include "engine/ui/Language.h"
#include "engine/ui/Layout.h"

namespace veloria {

SceneFiles::SceneFiles(std::string folder) : folder_(std::move(folder)) {}
SceneFiles::~SceneFiles() = default;

SceneFiles& SceneFiles::Assets() {
  static std::unique_ptr<SceneFiles> files;
  const std::string& folder = Application::AssetsFolder();
  if (!files || files->folder_ != folder) files = std::make_unique<SceneFiles>(folder);
  return *files;
}

const scene::XmlFile& SceneFiles::File(const std::string& kind, const std::string& name) {
  // Names may come with a downloaded pack: none leads out of the folder.
  for (std::size_t begin = 0; begin <= name.size();) {
    const std::size_t end = std::min(name.find('/', begin), name.size());
    if (!IsPlainFileName(std::string_view(name).substr(begin, end - begin))) {
      throw Error("\"" + name + "\" is no plain name");
    }
    begin = end + 1;
  }
  const std::string path = kind + "/" + name + ".xml";
  std::unique_ptr<scene::XmlFile>& file = files_[path];
  if (!file) file = std::make_unique<scene::XmlFile>(folder_ + "/" + path, path);
  return *file;
}

const scene::XmlFile* SceneFiles::Theme() {
  std::unique_ptr<scene::XmlFile>& theme = files_["theme.xml"];
  const std::string path = folder_ + "/theme.xml";
  if (!theme && std::filesystem::exists(path)) theme = std::make_unique<scene::XmlFile>(path, "theme.xml");
  // A content pack may use the styles of the game.
  return theme || this == &Assets() ? theme.get() : Assets().Theme();
}

std::vector<std::string> SceneFiles::BuildScene(const std::string& name, Object& root) {
  SceneReader reader(*this);
  reader.ReadInto(File("scenes", name), root);
  std::vector<std::string> errors = reader.Finish();
  ApplyLanguage(root);
  return errors;
}

std::vector<std::string> SceneFiles::BuildTemplate(const std::string& name, Object& parent) {
  SceneReader reader(*this);
  reader.ReadBelow(File("templates", name), parent);
  std::vector<std::string> errors = reader.Finish();
  if (!parent.Children().empty()) ApplyLanguage(*parent.Children().back());
  return errors;
}

std::vector<std::string> SceneFiles::CheckAll() {
  std::vector<std::string> errors;
  for (const std::string kind : {"scenes", "templates"}) {
    const std::filesystem::path folder = folder_ + "/" + kind;
    if (!std::filesystem::exists(folder)) continue;
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      const std::filesystem::path name = entry.path().lexically_relative(folder);
      // Templates in folders are parts of one scene, and reach for its other parts: they are checked with it.
      if (kind == "templates" && name.has_parent_path()) continue;
      if (name.extension() == ".xml") names.push_back(name.parent_path() / name.stem());
    }
    std::sort(names.begin(), names.end());
    for (const std::string& name : names) {
      const std::unique_ptr<Object> root = Object::Make(name);
      try {
        const auto found = kind == "scenes" ? BuildScene(name, *root) : BuildTemplate(name, *root);
        errors.insert(errors.end(), found.begin(), found.end());
      } catch (const Error& error) {
        errors.push_back(error.what());
      }
    }
  }
  return errors;
}

void UseSceneFiles(World& world) {
  world.sceneBuilder = [](const std::string& name, Object& root) {
    for (const std::string& error : SceneFiles::Assets().BuildScene(name, root)) log::Error(error);
  };
  UseLayouts(world);
}

Object& Template(const std::string& templateName) {
  World& world = World::Get();
  // They live among the objects that survive loads, so that a change of language reaches them too.
  static constexpr const char* shelfName = "(templates)";
  Object& kept = *world.Scenes().back();
  Object* shelf = kept.Find(shelfName);
  if (!shelf) {
    shelf = &Object::Create(shelfName, &kept);
    shelf->SetActive(false);
  }
  for (const Object* child : shelf->Children()) {
    if (child->name == templateName && child->FirstChild()) return *child->FirstChild();
  }
  Object& place = Object::Create(templateName, shelf);
  for (const std::string& error : SceneFiles::Assets().BuildTemplate(templateName, place)) log::Error(error);
  if (!place.FirstChild()) throw Error("the template " + templateName + " can't be built");
  return *place.FirstChild();
}

Object& Instantiate(const std::string& templateName, Object* parent) {
  return Object::Copy(Template(templateName), parent);
}

}  // namespace veloria
