#include "services/packs/PackLoad.h"

#include <filesystem>

#include "base/Error.h"
#include "base/OutsideWork.h"
#include "engine/platform/Files.h"
#include "services/packs/PackRecord.h"

namespace veloria {

namespace {

// Templates are built from a folder, so those of a pack are laid out in one beside it.
std::shared_ptr<SceneFiles> LayOutTemplates(const packs::PackFile& pack, const std::string& folder) {
  constexpr std::string_view place = "templates/";
  std::shared_ptr<SceneFiles> scenes;
  std::filesystem::remove_all(folder);
  for (const auto& [name, bytes] : pack.files) {
    if (!name.starts_with(place)) continue;
    if (!IsPlainFileName(name.substr(place.size()))) throw Error("\"" + name + "\" is no name of a template");
    std::filesystem::create_directories(folder + "/templates");
    WriteFile(folder + "/" + name, bytes);
    if (!scenes) scenes = std::make_shared<SceneFiles>(folder);
  }
  return scenes;
}

std::vector<AssetBundlePack> Open(const std::string& path) {
  const std::optional<std::string> bytes = ReadFile(path);
  if (!bytes) throw Error("Cannot read " + path);
  const packs::PackFile pack = packs::PackFile::Read(*bytes);
  const std::shared_ptr<SceneFiles> scenes = LayOutTemplates(pack, path + ".files");
  std::vector<AssetBundlePack> packs;
  PackRecord(pack.record, pack, scenes).ReadAll(packs);
  return packs;
}

}  // namespace

PackLoad::PackLoad(std::string path)
    : packs_(std::async(std::launch::async,
                        [path = std::move(path), awaited = std::make_shared<OutsideWork>()] { return Open(path); })) {}

}  // namespace veloria
