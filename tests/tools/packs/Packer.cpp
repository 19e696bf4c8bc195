/*
 * Makes content packs from folders of files and reads them back through the game's own loader, so
 * the tool and the loader are tested against each other. Lay writes the source files; Make adds
 * pack.json, packs the folder and returns the first pack, after which leftOut names the files that
 * weren't taken. Records that can't be packed end in an Error, whose text the last test compares.
 */
#include "tools/packs/Packer.h"

#include <fstream>

#include "base/Json.h"
#include "engine/draw/Image.h"
#include "engine/platform/Files.h"
#include "models/packs/PackFile.h"
#include "services/packs/PackLoad.h"
#include "tests/Device.h"

namespace veloria {
namespace {

constexpr const char* dot = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><circle r="4"/></svg>)";

// Tests of the tool that makes content packs. Each test writes the files of a pack into a folder, as a designer would
// do.
class PackerTest : public Device {
 protected:
  // The folders have to be made first, because a file stream doesn't create them. A file that
  // already has this name is replaced.
  void Lay(const std::string& name, const std::string& content) const {
    const std::filesystem::path file = source / name;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << content;
  }
  // Makes a content pack from the test's folder, and reads it as the game would do.
  AssetBundlePack Make(Json record) {
    record.Set("file", "season.pack");
    Lay("pack.json", record.Write());
    // The pack is written to the folder above source, so it doesn't become one of its own source
    // files.
    const MadePack made = MakePack(source, Application::AssetsFolder(), folder);
    leftOut = made.leftOut;
    PackLoad load(made.file);
    return load.Packs().at(0);
  }

  const std::filesystem::path source = folder + "/season";
  std::vector<std::string> leftOut;
};

TEST_F(PackerTest, ADeckMayHaveFacesOfItsOwnOrASkinOfTheGames) {
  Json faces = Json::List();
  for (int i = 0; i < 52; ++i) {
    faces.Add("faces/" + std::to_string(i) + ".svg");
    Lay(faces[i].As<std::string>(), dot);
  }
  const Json skin = Json::Record{{"colours", Json::Record{{"#FFFFFB", "#3F2C8C"}}}};
  const AssetBundlePack pack =
      Make(Json::Record{{"frontCards", Json::List{Json::Record{{"frontCardId", 201}, {"frontCardSprites", faces}},
                                                  Json::Record{{"frontCardId", 202}, {"skin", skin}}}}});
  EXPECT_EQ(pack.frontCards[0].faces.at(51).Name(), "faces/51.svg");
  // A skin brings no files of its own: its faces are named after the deck's id, and the last of
  // the 52, at index 51, is diamond-14. The other deck keeps the order of its list.
  EXPECT_EQ(pack.frontCards[1].faces.at(51).Name(), "faces-202/diamond-14.svg");
}

TEST_F(PackerTest, ATemplateShowsThePicturesThatLieBesideIt) {
  Lay("lantern.svg", dot);
  Lay("lantern.xcf", "its source");
  // One of these pictures lies in the test's folder, and the other, icons/coin, doesn't. Both have
  // to appear when the template is instantiated.
  Lay("templates/garland.xml", R"(<row><picture picture="lantern"/><picture picture="icons/coin"/></row>)");
  const Json garland = Json::Record{{"key", "menu-garland"}, {"value", "garland"}};
  const AssetBundlePack pack =
      Make(Json::Record{{"themeModel", Json::Record{{"instantiatableObjectPool", Json::List{garland}}}}});
  const packs::PackFile packed = packs::PackFile::Read(ReadFile(folder + "/season.pack").value());
  EXPECT_EQ(packed.files.size(), 2u) << "what nobody names stays with its maker";
  Object& menu = Object::Create("menu");
  EXPECT_TRUE(pack.themeModel->instantiatableObjectPool[0].value.Instantiate(menu));
  std::string shown;
  for (const Image* image : menu.AllBelow<Image>()) shown += image->picture.Name() + " ";
  EXPECT_EQ(shown, "lantern icons/coin ");
}

TEST_F(PackerTest, PicturesThatATemplateNamesInPartComeAlongAndTheRestIsTold) {
  for (const char* const name : {"lamp.svg", "signs/moon-new.svg", "icons/star.svg", "sun.svg"}) Lay(name, dot);
  // Names pictures in three ways: in single quotes, through a value handed to another template,
  // and by the short name "star" for icons/star.svg.
  Lay("templates/sky.xml",
      R"(<row><picture picture='lamp'/><use template="moon" phase="new"/><box icon="star"/></row>)");
  // With the phase "new" from sky.xml this becomes signs/moon-new. No value is given for $colour,
  // and that must not stop the packing.
  Lay("templates/moon.xml", R"(<picture picture="signs/moon-$phase" color="$colour"/>)");
  // The record itself names nothing, so the lamp, the moon and the star come along through the
  // templates alone.
  Make(Json::Record());
  EXPECT_THAT(leftOut, testing::ElementsAre("sun.svg"));
}

TEST_F(PackerTest, APackMayHaveMembersThatNobodyReads) {
  Lay("face.svg", dot);
  const std::string about(300, '.');
  // Nothing is compared here: the test passes if Make doesn't throw. The member gifPath may even
  // name a file that isn't in the folder, whereas a misspelt member such as avatarSprit is refused
  // in the next test.
  Make(Json::Parse(R"({"about": ")" + about + R"(", "gifPath": "spring.gif",
    "stickerPacks": [{"id": 201, "stickerItems": [{"id": 1, "sprite": "face.svg", "stickerEnumType": "Hello"}]}],
    "frontCards": [{"about": "Faces", "frontCardId": 201, "isAvailableForNewPackage": true, "skin": {"colours": {}}}]})"));
}

TEST_F(PackerTest, WhatTheGameCouldntOpenIsToldWithItsPlace) {
  Lay("face.svg", dot);
  // Puts one thing into one list. The complaints count places from 1, hence their "no. 1".
  const auto first = [](const char* list, Json::Record thing) {
    return Json(Json::Record{{list, Json::List{std::move(thing)}}});
  };
  // Names and words must match exactly: "frontcards" is unknown although "frontCards" is read, and
  // "Rare" is refused because the accepted word is Rar.
  const std::pair<Json, const char*> cases[] = {
      {first("avatars", {{"avatarId", 201}, {"avatarSprite", "fase.svg"}}),
       "avatars: no. 1: avatarSprite: the pack has no file \"fase.svg\""},
      {first("avatars", {{"avatarType", "Rare"}}),
       "avatars: no. 1: avatarType: \"Rare\" is none of: Normal Rar Legendary"},
      {Json::Record{{"mainGameMusic", "face.svg"}}, "MP3 sound is damaged"},
      {first("avatars", {{"avatarId", 201}, {"avatarSprit", "face.svg"}}),
       "avatars: no. 1: nobody reads \"avatarSprit\""},
      {first("frontcards", {{"frontCardId", 201}}), "nobody reads \"frontcards\""},
      {first("avatars", {{"avatarId", 201}}), "avatar 201 lacks pictures"},
      {first("dices", {{"id", 201}, {"textures", Json::List{"face.svg"}}}), "dices: no. 1: \"sprites\""}};
  for (const auto& [record, complaint] : cases) {
    try {
      Make(record);
      // Reached when Make accepts the record. Writing the record out tells which case it was.
      ADD_FAILURE() << record.Write();
    } catch (const Error& error) {
      // The complaint has to follow the path of pack.json directly, so the whole way from the file
      // through list and number to the member is compared.
      EXPECT_THAT(error.what(), testing::HasSubstr("season/pack.json: " + std::string(complaint)));
    }
  }
}

}  // namespace
}  // namespace veloria
