/*
 * Fills a target folder with packs, pictures, songs and films made from a source tree. The steps
 * run one after another, and the first exception ends the run with code 1, leaving what was
 * already written. Wrong arguments give code 2 before any work starts.
 */
#include <filesystem>
#include <iostream>

#include "server/configuration/Records.h"
#include "tools/packs/Drawings.h"
#include "tools/packs/Packer.h"

using namespace veloria;

namespace {

void DrawPicture(const std::filesystem::path& drawing, const std::filesystem::path& target) {
  const std::string svg = configuration::ReadText(drawing);
  // The inner Draw, given 0, serves only to learn a width; the outer one draws at twice that, so
  // 100 becomes 200.
  WritePng(Draw(svg, Draw(svg, 0)->w * 2), target / drawing.filename().replace_extension("png"));
}

}  // namespace

// The program make-packs. It makes all content packs, pictures, films and songs that the game downloads from its
// server, from the folders below `server`.
//
// Usage: make-packs SOURCE_TREE TARGET.
int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "make-packs SOURCE_TREE TARGET\n";
    return 2;
  }
  const std::filesystem::path tree = arguments[1], target = arguments[2], pictures = target / "pictures";
  try {
    // Each entry here is taken for a pack, in no fixed order.
    for (const auto& folder : std::filesystem::directory_iterator(tree / "server/packs")) {
      const MadePack pack = MakePack(folder.path(), tree / "assets", target);
      std::cout << pack.file.string() << ": " << std::filesystem::file_size(pack.file) << " bytes\n";
      for (const std::string& name : pack.leftOut) {
        std::cout << "  without " << name << ", which neither its pack.json nor a template names\n";
      }
    }
    for (const auto& drawing : std::filesystem::directory_iterator(tree / "server/pictures")) {
      DrawPicture(drawing.path(), pictures);
    }
    DrawCovers(tree, pictures);
    for (const char* const folder : {"songs", "films"}) {
      // Replaces a copy only if its source is newer; files since removed from the source stay in
      // the target.
      std::filesystem::copy(tree / "server" / folder, target / folder,
                            std::filesystem::copy_options::recursive | std::filesystem::copy_options::update_existing);
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
