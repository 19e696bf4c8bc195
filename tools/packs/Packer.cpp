#include "tools/packs/Packer.h"

#include <algorithm>
#include <fstream>
#include <set>

#include "base/Replace.h"
#include "models/packs/PackFile.h"
#include "server/configuration/Records.h"
#include "services/packs/PackRecord.h"

namespace veloria {

namespace {

namespace files = std::filesystem;
using configuration::ReadText;

// Whether a text in a template, a file that describes a part of the game's screen, can mean the file `name`. The text
// may contain a variable such as "$word", which the game replaces later.
bool MayBecome(std::string_view text, std::string_view name) {
  const std::size_t dollar = text.find('$');
  if (dollar == text.npos) return text == name;
  if (!name.starts_with(text.substr(0, dollar))) return false;
  std::size_t end = dollar + 1;
  while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
  for (std::size_t begin = dollar; begin <= name.size(); ++begin) {
    if (MayBecome(text.substr(end), name.substr(begin))) return true;
  }
  return false;
}

// Lists all texts between quotation marks in a template, except for those that consist only of a variable such as
// "$word".
std::set<std::string> TextsIn(const std::string& xml) {
  std::set<std::string> texts;
  for (std::size_t begin = 0; begin < xml.size();) {
    const std::size_t end = std::min(xml.find_first_of("\"'", begin), xml.size());
    const std::string text = xml.substr(begin, end - begin);
    const bool isMereWord = text.starts_with('$') &&
                            std::all_of(text.begin() + 1, text.end(), [](unsigned char c) { return std::isalnum(c); });
    if (!isMereWord) texts.insert(text);
    begin = end + 1;
  }
  return texts;
}

// Checks that a content pack is complete. Throws Error if a picture or the music is missing or can't be read.
void ExpectContent(const AssetBundlePack& pack) {
  // Loads the music, to check its file; this throws an Error if the file is damaged.
  if (pack.mainGameMusic) pack.mainGameMusic.Clip();
  const auto expect = [](const auto& isThere, const char* kind, int id) {
    if (!isThere) throw Error(std::string(kind) + " " + std::to_string(id) + " lacks pictures");
  };
  constexpr std::size_t deckSize = 52;
  for (const auto& one : pack.avatars) expect(one.sprite, "avatar", one.id);
  for (const auto& one : pack.backCards) expect(one.sprite, "card back", one.id);
  for (const auto& one : pack.souvenirs) expect(one.sprite, "souvenir", one.id);
  for (const auto& one : pack.cups) expect(one.sprite, "cup", one.id);
  for (const auto& one : pack.unoCards) expect(one.faces.size() >= deckSize, "Uno deck", one.id);
  for (const auto* decks : {&pack.frontCards, &pack.fourStonesCards, &pack.shelemCards}) {
    for (const auto& one : *decks) expect(one.faces.size() >= deckSize, "deck", one.id);
  }
}

class Packer {
 public:
  Packer(files::path source, files::path assets) : source_(std::move(source)), assets_(std::move(assets)) {}

  MadePack Pack(const files::path& target) {
    pack_.record = Json::Parse(ReadText(source_ / "pack.json"));
    const files::path file = target / pack_.record["file"].As<std::string>();
    pack_.record.Remove("file");
    if (pack_.record.Has("frontCards")) {
      Json cards = pack_.record["frontCards"];
      pack_.record.Set("frontCards", Json::List());
      for (Json card : cards.Entries()) {
        pack_.record.FindOrAdd("frontCards").Add(card.Has("skin") ? PaintFaces(std::move(card)) : std::move(card));
      }
    }
    AddTemplates();
    AddNamedFiles(pack_.record);
    std::vector<AssetBundlePack> opened;
    PackRecord(pack_.record, pack_, nullptr, true).ReadAll(opened);
    for (const AssetBundlePack& pack : opened) ExpectContent(pack);
    files::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << pack_.Write();
    return {file, LeftOut()};
  }

 private:
  // Makes the pictures for a set of 52 playing cards, in the order of the deck. The pack can describe the set as a
  // variant of one that is part of the game, for example in other colours.
  Json PaintFaces(Json card) {
    const Json skin = card["skin"];
    card.Remove("skin");
    Json faces = Json::List();
    for (const char* suit : {"heart", "spade", "club", "diamond"}) {
      for (int value = 2; value <= 14; ++value) {
        const std::string name = std::string(suit) + (value < 10 ? "-0" : "-") + std::to_string(value) + ".svg";
        std::string face = ReadText(assets_ / "pictures/cards/faces" / name);
        face = ReplaceAll(std::move(face), "<!--ornament-->", skin.GetChecked("ornament", ""));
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

  // Adds the templates from the pack's folder to the pack, and those pictures in the folder that the templates use.
  void AddTemplates() {
    std::vector<files::path> pictures;
    std::set<std::string> texts;
    for (const auto& entry : files::recursive_directory_iterator(source_)) {
      const files::path name = entry.path().lexically_relative(source_), kind = name.extension();
      if (kind == ".svg" || kind == ".png" || kind == ".jpg") pictures.push_back(name);
      if (*name.begin() == "templates" && kind == ".xml") {
        texts.merge(TextsIn(pack_.files[name] = ReadText(entry.path())));
      }
    }
    for (const files::path& name : pictures) {
      // In a template, a picture can be named without its folder and its ending: "lantern" can mean the file
      // icons/lantern.svg.
      const std::string names[] = {name, files::path(name).replace_extension(), name.stem()};
      const bool isNamed = std::ranges::any_of(texts, [&](const std::string& text) {
        return std::ranges::any_of(names, [&](const std::string& called) { return MayBecome(text, called); });
      });
      if (isNamed) pack_.files[name] = ReadText(source_ / name);
    }
  }

  std::vector<std::string> LeftOut() const {
    std::vector<std::string> names;
    for (const auto& entry : files::recursive_directory_iterator(source_)) {
      const std::string name = entry.path().lexically_relative(source_);
      if (entry.is_regular_file() && name != "pack.json" && !pack_.files.contains(name)) names.push_back(name);
    }
    std::ranges::sort(names);
    return names;
  }

  // Searches a JSON value for file names, and adds these files to the pack. They can lie in the pack's own folder or
  // among the game's assets.
  void AddNamedFiles(const Json& value) {
    if (value.IsList()) {
      for (const Json& entry : value.Entries()) AddNamedFiles(entry);
    } else if (value.IsRecord()) {
      for (const auto& [key, member] : value.Members()) AddNamedFiles(member);
    } else if (value.IsText()) {
      const std::string name = value.As<std::string>();
      for (const files::path& folder : {source_, assets_}) {
        // Any text in the pack may be a file name. If it is something else, such as a long description, looking for the
        // file may fail; this variable receives the error, which is ignored.
        std::error_code unreadable;
        const bool isNew = !pack_.files.contains(name) && files::is_regular_file(folder / name, unreadable);
        if (isNew) pack_.files[name] = ReadText(folder / name);
      }
    }
  }

  const files::path source_;
  const files::path assets_;
  packs::PackFile pack_;
};

}  // namespace

MadePack MakePack(const files::path& folder, const files::path& assets, const files::path& target) {
  try {
    return Packer(folder, assets).Pack(target);
  } catch (const std::exception& error) {
    throw Error((folder / "pack.json").string() + ": " + error.what());
  }
}

}  // namespace veloria
