#include "engine/scene/SceneFiles.h"

#include <filesystem>

#include "base/Log.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/scene/SceneReader.h"
#include "engine/scene/XmlFile.h"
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
  // The names of scene files may come from a downloaded content pack, so none may lead out of the folder.
  for (std::size_t begin = 0; begin <= name.size();) {
    const std::size_t end = std::min(name.find('/', begin), name.size());
    if (!IsPlainFileName(std::string_view(name).substr(begin, end - begin))) {
      throw Error("\"" + name + "\" is no plain name");
    }
    begin = end + 1;
  }
  const std::string path = kind + "/" + name + ".xml";
  read_.insert(path);
  std::unique_ptr<scene::XmlFile>& file = files_[path];
  // Templates of a downloaded content pack are named by their whole path, because this path also leads to the pack's
  // pictures.
  const std::string whole = folder_ + "/" + path;
  if (!file) file = std::make_unique<scene::XmlFile>(whole, this == &Assets() ? path : whole);
  return *file;
}

const scene::XmlFile* SceneFiles::Theme() {
  std::unique_ptr<scene::XmlFile>& theme = files_["theme.xml"];
  const std::string path = folder_ + "/theme.xml";
  if (!theme && std::filesystem::exists(path)) theme = std::make_unique<scene::XmlFile>(path, "theme.xml");
  // A content pack without a theme.xml of its own uses the styles of the game's own scenes.
  return theme || this == &Assets() ? theme.get() : Assets().Theme();
}

std::vector<std::string> SceneFiles::BuildScene(const std::string& name, Object& root) {
  SceneReader reader(*this);
  reader.ReadInto(File("scenes", name), root);
  return reader.Finish();
}

std::vector<std::string> SceneFiles::BuildTemplate(const std::string& name, Object& parent) {
  SceneReader reader(*this);
  reader.ReadBelow(File("templates", name), parent);
  return reader.Finish();
}

std::vector<std::string> SceneFiles::CheckAll() {
  const auto check = [](const std::function<std::vector<std::string>()>& build) {
    try {
      return build();
    } catch (const Error& error) {
      return std::vector<std::string>{error.what()};
    }
  };
  std::vector<std::string> errors;
  std::vector<std::string> parts;
  std::vector<std::unique_ptr<Object>> roots;
  for (const std::string kind : {"scenes", "templates"}) {
    const std::filesystem::path folder = folder_ + "/" + kind;
    if (!std::filesystem::exists(folder)) continue;
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      const std::filesystem::path name = entry.path().lexically_relative(folder);
      if (name.extension() != ".xml") continue;
      // A template in a subfolder is a part of one scene and refers to other objects of that scene. So it can't be
      // checked alone, but only within the scene.
      const bool isPart = kind == "templates" && name.has_parent_path();
      (isPart ? parts : names).push_back(name.parent_path() / name.stem());
    }
    std::sort(names.begin(), names.end());
    for (const std::string& name : names) {
      roots.push_back(Object::Make(name));
      const auto found = check(
          [&] { return kind == "scenes" ? BuildScene(name, *roots.back()) : BuildTemplate(name, *roots.back()); });
      errors.insert(errors.end(), found.begin(), found.end());
    }
  }
  // Some templates are added to a scene only while the game runs, so building the scenes hasn't checked them yet. Each
  // of them must fit into at least one scene.
  std::set<std::string> used = std::exchange(read_, {});
  std::map<std::string, std::vector<std::string>> wrong;
  for (const std::string& part : parts) {
    const std::string path = "templates/" + part + ".xml";
    if (used.contains(path)) continue;
    for (const std::unique_ptr<Object>& root : roots) {
      auto found = check([&] { return BuildTemplate(part, *root); });
      if (root == roots.front() || found.size() < wrong[path].size()) wrong[path] = std::move(found);
    }
    read_.erase(path);
    used.merge(std::exchange(read_, {}));
  }
  for (const auto& [path, found] : wrong) {
    if (!used.contains(path)) errors.insert(errors.end(), found.begin(), found.end());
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
  // The hidden objects from which templates are copied belong to the scene that stays when another one is loaded. When
  // the player changes the language, these objects change theirs, too.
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

Object& BuildPart(const std::string& templateName, Object& parent) {
  const std::size_t count = parent.Children().size();
  for (const std::string& error : SceneFiles::Assets().BuildTemplate(templateName, parent)) log::Error(error);
  if (parent.Children().size() == count) throw Error("the template " + templateName + " can't be built");
  return *parent.Children().back();
}

Object& Instantiate(const std::string& templateName, Object* parent) {
  return Object::Copy(Template(templateName), parent);
}

}  // namespace veloria
