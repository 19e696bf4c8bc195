#pragma once

#include <string>
#include <string_view>

namespace veloria {

// Where downloaded packs lie on the device.
class AssetBundleConst {
 public:
  static std::string PathToSaveTo();          // content packs, by name
  static std::string StickersPathToSaveTo();  // sticker packs, by number

  // The file of a pack. Names come from outside: anything but a plain file name throws Error.
  static std::string PackFile(std::string_view name);
  static std::string StickerFile(int packId);
};

}  // namespace veloria
