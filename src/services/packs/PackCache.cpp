/*
 * Derives every pack path from the application's data folder, with stickers in a folder of their
 * own.
 */
#include "services/packs/PackCache.h"

#include "base/Error.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"

namespace veloria {

std::string AssetBundleConst::PathToSaveTo() { return Application::DataFolder() + "/DLC"; }
std::string AssetBundleConst::StickersPathToSaveTo() { return Application::DataFolder() + "/StickerDLC"; }

std::string AssetBundleConst::PackFile(std::string_view name) {
  // The name is checked before it is joined to the folder, since one containing folders could lead
  // elsewhere.
  if (!IsPlainFileName(name)) throw Error("\"" + std::string(name) + "\" is no name of a pack");
  return PathToSaveTo() + "/" + std::string(name) + ".asset";
}

std::string AssetBundleConst::StickerFile(int packId) {
  return StickersPathToSaveTo() + "/" + std::to_string(packId) + ".asset";
}

}  // namespace veloria
