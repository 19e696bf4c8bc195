#pragma once

#include <string>
#include <string_view>

namespace veloria {

// The folders in which downloaded packs are kept.
class AssetBundleConst {
 public:
  static std::string PathToSaveTo();          // the folder of the content packs, whose files are named after the pack
  static std::string StickersPathToSaveTo();  // the folder of the sticker packs, whose files are numbered

  // The path of a pack's file. Because names come from outside, anything but a plain file name throws Error.
  static std::string PackFile(std::string_view name);
  static std::string StickerFile(int packId);
};

}  // namespace veloria
