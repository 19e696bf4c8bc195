/*
 * Turns a pack's file into AssetBundlePack objects on another thread. Open reads the bytes, splits
 * them into a PackFile, lays out the templates on the device and only then reads the record,
 * because object templates in it refer to the folder laid out before.
 */
#include "services/packs/PackLoad.h"

#include <filesystem>

#include "base/Error.h"
#include "base/Threads.h"
#include "engine/platform/Files.h"
#include "services/packs/PackRecord.h"

namespace veloria {

namespace {

// Writes the templates of a content pack, and the pictures that they use, into a folder beside the pack's file, because
// the engine can build templates only from a folder.
std::shared_ptr<SceneFiles> LayOutTemplates(const packs::PackFile& pack, const std::string& folder) {
  constexpr const char* place = "templates/";
  std::string templates;
  for (const auto& [name, bytes] : pack.files) {
    if (name.starts_with(place)) templates += bytes;
  }
  // Cleared even if the pack has no templates, so that files of an earlier opening don't linger.
  std::filesystem::remove_all(folder);
  if (templates.empty()) return nullptr;
  for (const auto& [name, bytes] : pack.files) {
    const std::filesystem::path file = name;
    const std::string called = std::filesystem::path(file).replace_extension();
    // A plain text search: "pics/cup.png" is written if "pics/cup" occurs anywhere in the
    // templates.
    if (!name.starts_with(place) && templates.find(called) == templates.npos) continue;
    const auto isPlain = [](const std::filesystem::path& part) { return IsPlainFileName(part.string()); };
    if (!std::ranges::all_of(file, isPlain)) throw Error("\"" + name + "\" is no name of a file");
    std::filesystem::create_directories((folder / file).parent_path());
    WriteFile(folder / file, bytes);
  }
  return std::make_shared<SceneFiles>(folder);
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

// `awaited_` is declared before `packs_`, so it exists before the work starts.
PackLoad::PackLoad(std::string path) : packs_(DoInBackground([path = std::move(path)] { return Open(path); })) {}

bool PackLoad::IsDone() const {
  // Waiting for zero seconds only asks for the state and doesn't block the caller.
  const bool isDone = packs_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  if (isDone) awaited_.reset();
  return isDone;
}

}  // namespace veloria
