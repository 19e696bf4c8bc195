#include "tools/packs/Packer.h"

#include <fstream>

#include "base/Replace.h"
#include "packs/PackFile.h"
#include "server/configuration/Records.h"
#include "services/packs/PackRecord.h"

namespace veloria {

namespace {

namespace files = std::filesystem;
using configuration::ReadText;

// Throws Error for what would be an empty place in the game, or silence.
void ExpectContent(const AssetBundlePack& pack) {
  if (pack.mainGameMusic) pack.mainGameMusic.Decode();
  const auto expect = [](const auto& isThere, const char* kind, int id) {
    if (!isThere) throw Error(std::string(kind) + " " + std::to_string(id) + " lacks pictures");
  };
  constexpr std::size_t deckSize = 52;
  for (const auto& one : pack.avatars) expect(one.avatarSprite, "avatar", one.avatarId);
  for (const auto& one : pack.backCards) expect(one.backCardSprite, "card back", one.backCardId);
  for (const auto& one : pack.souvenirs) expect(one.sprite, "souvenir", one.id);
  for (const auto& one : pack.cups) expect(one.sprite, "cup", one.id);
  for (const auto& one : pack.unoCards) expect(one.unoCardSprites.size() >= deckSize, "Uno deck", one.unoCardId);
  for (const auto* decks : {&pack.frontCards, &pack.fourStonesCards, &pack.shelemCards}) {
    for (const auto& one : *decks) expect(one.frontCardSprites.size() >= deckSize, "deck", one.frontCardId);
  }
}

class Packer {
 public:
  Packer(files::path source, files::path assets) : source_(std::move(source)), assets_(std::move(assets)) {}

  files::path Pack(const files::path& target) {
    pack_.record = Json::Parse(ReadText(source_ / "pack.json"));
    const files::path file = target / pack_.record["file"].As<std::string>();
    pack_.record.Remove("file");
    if (pack_.record.Has("frontCards")) {
      Json cards = pack_.record["frontCards"];
      pack_.record.Set("frontCards", Json::List());
      for (Json card : cards.Entries()) {
        pack_.record.At("frontCards").Add(card.Has("skin") ? PaintFaces(std::move(card)) : std::move(card));
      }
    }
    for (const auto& entry : files::recursive_directory_iterator(source_)) {
      const std::string name = entry.path().lexically_relative(source_);
      const bool isHidden = name.starts_with('.') || name.find("/.") != name.npos;
      if (entry.is_regular_file() && !isHidden && name != "pack.json") pack_.files[name] = ReadText(entry.path());
    }
    AddNamedAssets(pack_.record);
    std::vector<AssetBundlePack> opened;
    PackRecord(pack_.record, pack_, nullptr, true).ReadAll(opened);
    for (const AssetBundlePack& pack : opened) ExpectContent(pack);
    files::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << pack_.Write();
    return file;
  }

 private:
  // A set of card faces may be written as a skin of the game's own; the pack carries all 52 in the deck's order.
  Json PaintFaces(Json card) {
    const Json skin = card["skin"];
    card.Remove("skin");
    Json faces = Json::List();
    for (const char* suit : {"heart", "spade", "club", "diamond"}) {
      for (int value = 2; value <= 14; ++value) {
        const std::string name = std::string(suit) + (value < 10 ? "-0" : "-") + std::to_string(value) + ".svg";
        std::string face = ReadText(assets_ / "pictures/cards/faces" / name);
        face = ReplaceAll(std::move(face), "<!--ornament-->", skin.Get("ornament", ""));
        for (const auto& [colour, other] : skin["colours"].Members()) {
          face = ReplaceAll(std::move(face), colour, other.As<std::string>());
        }
        const std::string packed = "faces-" + card["frontCardId"].As<std::string>() + "/" + name;
        pack_.files[packed] = std::move(face);
        faces.Add(packed);
      }
    }
    card.Set("frontCardSprites", std::move(faces));
    return card;
  }

  void AddNamedAssets(const Json& value) {
    if (value.IsList()) {
      for (const Json& entry : value.Entries()) AddNamedAssets(entry);
    } else if (value.IsRecord()) {
      for (const auto& [key, member] : value.Members()) AddNamedAssets(member);
    } else if (value.IsText()) {
      const std::string name = value.As<std::string>();
      const files::path asset = assets_ / name;
      if (!pack_.files.contains(name) && files::is_regular_file(asset)) pack_.files[name] = ReadText(asset);
    }
  }

  const files::path source_;
  const files::path assets_;
  packs::PackFile pack_;
};

}  // namespace

files::path MakePack(const files::path& folder, const files::path& assets, const files::path& target) {
  try {
    return Packer(folder, assets).Pack(target);
  } catch (const std::exception& error) {
    throw Error((folder / "pack.json").string() + ": " + error.what());
  }
}

}  // namespace veloria
