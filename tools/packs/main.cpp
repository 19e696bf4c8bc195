/*
 * Builds a folder of downloadable contents from a source tree: pack files, PNG pictures, covers,
 * songs and films. For each pack, a Packer gathers a JSON record and the files it needs in
 * `pack_`, then writes both as one file. Everything runs in one try block, so the first error
 * stops the work, while files already written stay in the target.
 */
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>

#include "base/Error.h"
#include "base/Replace.h"
#include "packs/PackFile.h"
#include "tools/packs/Drawings.h"

namespace veloria {

namespace {

namespace files = std::filesystem;

std::string ReadFile(const files::path& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) throw Error("Cannot read " + file.string());
  return {std::istreambuf_iterator<char>(stream), {}};
}

// Makes one pack from the folder that holds its pack.json.
class Packer {
 public:
  // `pack_` collects files throughout Pack, so each folder needs a Packer of its own.
  Packer(files::path source, files::path assets) : source_(std::move(source)), assets_(std::move(assets)) {}

  void Pack(const files::path& target) {
    pack_.record = Json::Parse(ReadFile(source_ / "pack.json"));
    const files::path file = target / pack_.record["file"].As<std::string>();
    // The name only says where the result goes, so it leaves the record before the search for
    // named files.
    pack_.record.Remove("file");
    if (pack_.record.Has("frontCards")) {
      Json cards = pack_.record["frontCards"];
      // The record gets an empty list while `cards` keeps the old entries, so the loop never adds
      // to the list it is reading.
      pack_.record.Set("frontCards", Json::List());
      for (Json card : cards.Entries()) pack_.record.At("frontCards").Add(PaintFaces(std::move(card)));
    }
    // This comes after the painting: the names of painted faces are in the record by now, and the
    // search skips them because `pack_.files` already holds them.
    AddNamedFiles(pack_.record);
    // Templates are optional and needn't be named in the record. Only the top level of their
    // folder is read.
    if (files::is_directory(source_ / "templates")) {
      for (const auto& file : files::directory_iterator(source_ / "templates")) {
        pack_.files["templates/" + file.path().filename().string()] = ReadFile(file.path());
      }
    }
    files::create_directories(file.parent_path());
    // The temporary stream is closed at the end of this statement, so the size printed below is
    // that of the complete file.
    std::ofstream(file, std::ios::binary) << pack_.Write();
    std::cout << file.string() << ": " << pack_.files.size() << " files, " << files::file_size(file) << " bytes\n";
  }

 private:
  // A set of card faces is written as a skin of the game's own faces; the pack carries all 52 in the deck's order.
  Json PaintFaces(Json card) {
    const Json skin = card["skin"];
    card.Remove("skin");
    Json faces = Json::List();
    // The loops fix the deck's order: heart-02.svg has index 0, spade-02.svg 13 and diamond-14.svg
    // 51.
    for (const char* suit : {"heart", "spade", "club", "diamond"}) {
      for (int value = 2; value <= 14; ++value) {
        const std::string name = std::string(suit) + (value < 10 ? "-0" : "-") + std::to_string(value) + ".svg";
        std::string face = ReadFile(assets_ / "pictures/cards/faces" / name);
        // The ornament goes in first, so the colour changes below apply to it too. They run one
        // after another, so a later one can also change what an earlier one put in.
        face = ReplaceAll(std::move(face), "<!--ornament-->", skin["ornament"].As<std::string>());
        for (const auto& [colour, other] : skin["colours"].Members()) {
          face = ReplaceAll(std::move(face), colour, other.As<std::string>());
        }
        // The card's id keeps the sets apart, as in "faces-7/heart-02.svg" for id 7.
        const std::string packed = "faces-" + card["frontCardId"].As<std::string>() + "/" + name;
        pack_.files[packed] = std::move(face);
        faces.Add(packed);
      }
    }
    card.Set("frontCardSprites", std::move(faces));
    return card;
  }

  // Every text that names a file of the folder or of the game's assets brings that file along.
  void AddNamedFiles(const Json& value) {
    if (value.IsList()) {
      for (const Json& entry : value.Entries()) AddNamedFiles(entry);
    } else if (value.IsRecord()) {
      for (const auto& [key, member] : value.Members()) AddNamedFiles(member);
    } else if (value.IsText()) {
      const std::string name = value.As<std::string>();
      // The pack's own folder comes first, so its file wins over an asset of the same name. An
      // empty text leads to the folder itself, which isn't a regular file.
      for (const files::path& folder : {source_, assets_}) {
        if (!pack_.files.contains(name) && files::is_regular_file(folder / name)) {
          pack_.files[name] = ReadFile(folder / name);
        }
      }
    }
  }

  const files::path source_;
  const files::path assets_;
  packs::PackFile pack_;
};

void DrawPicture(const files::path& drawing, const files::path& target) {
  const std::string svg = ReadFile(drawing);
  // The first drawing only measures the image's own width. The second starts from the SVG again at
  // twice that width, 240 pixels for 120, which stays sharper than enlarging pixels.
  WritePng(Draw(svg, Draw(svg, 0)->w * 2), target / drawing.filename().replace_extension("png"));
}

}  // namespace

}  // namespace veloria

// make-packs SOURCE_TREE TARGET: makes every content pack of server/packs, the pictures of server/pictures, the films
// of server/films, and the songs of server/songs with their covers.
int main(int count, char** arguments) {
  // `count` includes the program's name. A wrong call returns 2, failed work returns 1.
  if (count != 3) {
    std::cerr << "make-packs SOURCE_TREE TARGET\n";
    return 2;
  }
  const std::filesystem::path tree = arguments[1], target = arguments[2], pictures = target / "pictures";
  try {
    for (const auto& folder : std::filesystem::directory_iterator(tree / "server/packs")) {
      veloria::Packer(folder.path(), tree / "assets").Pack(target);
    }
    for (const auto& drawing : std::filesystem::directory_iterator(tree / "server/pictures")) {
      veloria::DrawPicture(drawing.path(), pictures);
    }
    veloria::DrawCovers(tree, pictures);
    // Existing files are replaced only if the source is newer. Files deleted from the source tree
    // stay in the target.
    for (const char* const folder : {"songs", "films"}) {
      std::filesystem::copy(tree / "server" / folder, target / folder,
                            std::filesystem::copy_options::recursive | std::filesystem::copy_options::update_existing);
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
