/*
 * Tests how the game downloads, stores and opens content packs, with a server that builds the
 * packs it is asked for. Configure writes the list of packs into the setting `appConfig`, RunPass
 * lets the helper load them and returns the avatars in their order, and TakePaths tells what was
 * downloaded for it. The packs meet in the shared AssetBundlePack, from which AssetBundleManager
 * extends the catalogues. Downloaded files stay between the passes of a test, so each pass builds
 * on the ones before. Further tests cover songs, stickers, progress and pictures that come late.
 */
#include "Fixture.h"
#include "base/FindBy.h"
#include "engine/draw/Textures.h"
#include "engine/platform/Files.h"
#include "models/packs/PackFile.h"
#include "services/packs/AssetBundleManager.h"
#include "services/packs/AssetBundleStorageHelper.h"
#include "services/packs/PackCache.h"
#include "services/packs/PackLoad.h"

namespace veloria {
namespace {

constexpr const char* dot = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><circle r="4"/></svg>)";

class PacksTest : public ServicesTest {
 protected:
  void SetUp() override {
    ServicesTest::SetUp();
    // The catalogues are shared by the whole program, so what an earlier test has added must go.
    Catalogues::Get() = {};
    helper = &Object::Create("storage").Add<AssetBundleStorageHelper>();
  }
  // Makes a content pack that contains avatars with these ids. Their pictures have the pack's name, so that a test can
  // see from which pack an avatar comes.
  static std::string Pack(const std::string& name, const std::vector<int>& avatars) {
    // The name serves as version, as splash screen and as the name of the only picture file.
    // Pack("c", {7, 99}) gives the avatars 7 and 99, both drawn with the file "c".
    packs::PackFile pack{.record = Json::Record{{"version", name}, {"splashScreen", name}}, .files = {{name, dot}}};
    for (const int id : avatars) {
      pack.record.FindOrAdd("avatars").Add(
          Json::Record{{"avatarId", id}, {"avatarType", "Rar"}, {"avatarSprite", name}});
    }
    return pack.Write();
  }
  // Makes a configuration that lists these content packs with their addresses. `end` is the date on which their season
  // ends; only the pack `lasting` has no end.
  void Configure(const std::vector<std::string>& names, const std::string& end = "", const std::string& lasting = "") {
    Json steps = Json::List();
    for (const std::string& name : names) {
      const Json address = Json::Record{{"item", "android_url"}, {"item_count", server->Url("/" + name)}};
      const Json season = Json::Record{{"item", "splash_end"}, {"item_count", name == lasting ? "" : end}};
      steps.Add(Json::Record{{"name", name}, {"win_conditions", Json::List{address, season}}});
    }
    // `game_data` is a string that itself contains JSON, so the records are written once by
    // themselves and once more as part of the whole.
    const Json records = Json::List{Json::Record{{"name", "asset_bundles"}, {"steps", steps}}};
    Preferences::SetString("appConfig", Json(Json::Record{{"game_data", records.Write()}}).Write());
  }
  // Loads the content packs, as the game does when it starts. Returns the avatars that the game has then, each with the
  // name of its pack, such as "7:c".
  std::string RunPass() {
    // A counter instead of a flag: the three further steps give a wrong second call the chance to
    // happen before the count is checked.
    int done = 0;
    helper->AssetConfig([&] { ++done; });
    StepUntil([&] { return done > 0; });
    Step(3);
    EXPECT_EQ(done, 1);
    std::string avatars;
    for (const auto& avatar : AssetBundlePack::Shared().avatars) {
      avatars += std::to_string(avatar.id) + ":" + avatar.sprite.Name() + " ";
    }
    return avatars;
  }
  // Returns the paths requested since the last call. `seen` then moves to the end, so a pass that
  // downloads nothing adds nothing to the next result.
  std::vector<std::string> TakePaths() {
    std::vector<std::string> paths;
    for (std::size_t i = seen; i < server->Requests().size(); ++i) paths.push_back(server->Requests()[i].path);
    seen = server->Requests().size();
    return paths;
  }

  Ref<AssetBundleStorageHelper> helper;
  std::size_t seen = 0;
};

TEST_F(PacksTest, OnlyMissingPacksAreFetchedAndNewOnesAreOpenedLast) {
  std::atomic<bool> isBroken = true;
  Serve([&](const Received& received, Line& line) {
    if (received.path == "/b" && isBroken) return line.Answer(404, "");
    line.Answer(200, Pack(received.path.substr(1), {7, received.path[1]}));
  });
  Configure({"a", "b", "c", "builtin"});
  helper->assetBundleVersions = {"builtin"};
  // Each pack has avatar 7 and one whose ID is the code of its letter, 97 for "a". Pack "a" brings
  // 7 and 97; "c" is opened later, takes over 7 in its old place and appends 99. "b" fails, and
  // "builtin" isn't requested, as the helper already has that version.
  EXPECT_EQ(RunPass(), "7:c 97:a 99:c ");
  EXPECT_THAT(TakePaths(), testing::ElementsAre("/a", "/b", "/c"));

  isBroken = false;
  // "b" stands second in the configuration but is opened after "c" because it has just arrived. So
  // it wins avatar 7, and its own avatar 98 comes last.
  EXPECT_EQ(RunPass(), "7:b 97:a 99:c 98:b ");
  EXPECT_THAT(TakePaths(), testing::ElementsAre("/b"));

  // If the file of a content pack is damaged, the game starts without that pack, deletes the file, and downloads it
  // again at the next start.
  WriteFile(AssetBundleConst::PackFile("a"), "damaged");
  EXPECT_EQ(RunPass(), "7:c 98:b 99:c ");
  EXPECT_EQ(RunPass(), "7:a 98:b 99:c 97:a ");
  EXPECT_THAT(TakePaths(), testing::ElementsAre("/a"));
}

TEST_F(PacksTest, APackThatTakesLongIsOpenedAfterTheStart) {
  // While this is true, the server holds back the answer for "/slow", so the first pass has to end
  // without it.
  std::atomic<bool> isSlow = true;
  Serve([&](const Received& received, Line& line) {
    while (isSlow && received.path == "/slow") line.Wait(10);
    line.Answer(200, Pack(received.path.substr(1), {received.path[1]}));
  });
  Configure({"a", "slow"});
  AssetBundleManager& manager = Object::Create("manager").Add<AssetBundleManager>();
  EXPECT_EQ(RunPass(), "97:a ");
  manager.Init();
  isSlow = false;
  // No second pass has run yet: the late pack reaches the catalogues by itself, with the code of
  // "s", 115, as its avatar's ID.
  StepUntil([] { return FindBy(Catalogues::Get().avatars, &CosmeticInfo::id, 's'); });
  EXPECT_EQ(RunPass(), "97:a 115:slow ");
  EXPECT_THAT(TakePaths(), testing::ElementsAre("/a", "/slow"));
}

TEST_F(PacksTest, TheFormerVersionOfAPackServesUntilTheNewOneIsHere) {
  // The server may still be answering when this function has ended.
  static std::atomic<bool> isSlow;
  isSlow = false;
  Serve([](const Received& received, Line& line) {
    while (isSlow && received.path == "/a-2") line.Wait(10);
    // "/a" and "/a-2" both give the ID 97, since only the first letter counts. The picture's name
    // tells which version was opened.
    line.Answer(200, Pack(received.path.substr(1), {received.path[1]}));
  });
  Configure({"b", "a"});
  EXPECT_EQ(RunPass(), "98:b 97:a ");
  isSlow = true;
  Configure({"a-2", "b"});
  EXPECT_EQ(RunPass(), "97:a 98:b ");
  // Removes the setting `whole_packs`, as if an older version of the game had run before, which didn't have this
  // setting yet.
  Preferences::Delete("whole_packs");
  Preferences::SetString("splash_dlc", "a");
  EXPECT_EQ(RunPass(), "97:a 98:b ");
  isSlow = false;
  // Waits for the file, not for an avatar: this test has no AssetBundleManager to extend the
  // catalogues, and the next pass opens what is on the disk.
  StepUntil([] { return std::filesystem::exists(AssetBundleConst::PackFile("a-2")); });
  EXPECT_EQ(RunPass(), "97:a-2 98:b ");
  Configure({"b"});
  EXPECT_EQ(RunPass(), "98:b ") << "what is only retired stays closed";
}

TEST_F(PacksTest, TheStartsPictureIsThatOfAPresentSeason) {
  constexpr const char* over = "01/05/2020 00:00:00";
  Serve([](const Received& received, Line& line) { line.Answer(200, Pack(received.path.substr(1), {7})); });
  // Both packs have a splash screen, but only "a" has no end. It must win although "b" comes later
  // in the list.
  Configure({"a", "b"}, over, "a");
  RunPass();
  EXPECT_EQ(Preferences::GetString("splash_dlc"), "a");
  Configure({"b"}, over);
  RunPass();
  EXPECT_EQ(Preferences::GetString("splash_dlc"), "");
}

TEST_F(PacksTest, APackThatWasOpenedForTheStartsPictureIsntOpenedAgain) {
  Serve([](const Received& received, Line& line) { line.Answer(200, Pack(received.path.substr(1), {97})); });
  Configure({"a"});
  RunPass();
  const auto load = std::make_shared<PackLoad>(AssetBundleConst::PackFile("a"));
  load->Packs();
  AssetBundleStorageHelper::opened = {"a", load};
  // The file can no longer be read, so avatar 97 can only come from the load that is kept in
  // `opened`.
  WriteFile(AssetBundleConst::PackFile("a"), "unreadable");
  EXPECT_EQ(RunPass(), "97:a ");
}

TEST_F(PacksTest, ThePassEndsWhateverTheConfigurationSays) {
  Serve([](const Received&, Line& line) { line.Answer(200, Pack("x", {1})); });
  EXPECT_EQ(RunPass(), "");  // the configuration lists no content pack, so none is loaded
  Preferences::SetString("appConfig", R"({"game_data":"[broken"})");
  EXPECT_EQ(RunPass(), "");
  // The first name would lead out of the folder for packs. The pass skips it without a request and
  // still loads the next one.
  Configure({"../../outside", "good"});
  EXPECT_EQ(RunPass(), "1:x ");
  EXPECT_THAT(TakePaths(), testing::ElementsAre("/good"));
  Application::SetReachable(false);
  EXPECT_EQ(RunPass(), "1:x ");
  // The setting belongs to the whole application, so it has to be put back for the tests that
  // follow.
  Application::SetReachable(true);
}

TEST_F(PacksTest, ASongIsDecodedWhenItIsFirstPlayedAndEndsWithItsSeason) {
  const std::string song = *ReadFile(Application::AssetsFolder() + "/sounds/buttonClick.wav");
  packs::PackFile pack{.record = Json::Record{{"mainGameMusic", "song"}}, .files = {{"song", song}}};
  Serve([&](const Received&, Line& line) { line.Answer(200, pack.Write()); });
  Configure({"a"});
  RunPass();
  const Sound found = AssetBundlePack::Shared().mainGameMusic;
  // This must be checked before Clip(), which decodes the song.
  EXPECT_FALSE(found.IsDecoded()) << "the start would wait for it";
  ASSERT_TRUE(found.Clip());
  EXPECT_GT(found.Clip()->Frames(), 0u);
  for (const auto& [end, isHeard] : {std::pair("01/05/2999 00:00:00", true), {"01/05/2020 00:00:00", false}}) {
    Configure({"a"}, end);
    RunPass();
    EXPECT_EQ(static_cast<bool>(AssetBundlePack::Shared().mainGameMusic), isHeard) << end;
  }
}

TEST_F(PacksTest, TheGameTellsHowFarItIsWithAllPacksOfAPhase) {
  Serve([](const Received& received, Line& line) { line.Answer(200, Pack(received.path.substr(1), {7})); });
  Configure({"a", "b"});
  std::vector<std::string> told;
  AssetBundleStorageHelper::progressed.Add(*helper, [&](const AssetBundleStorageHelper::Progress& now) {
    told.push_back(now.title.en + std::to_string(std::lround(100 * now.part)));
  });
  RunPass();
  EXPECT_EQ(told.at(0), "Downloading0");
  told.clear();
  RunPass();
  // The files are there already, so nothing is downloaded. After the first message, each of the
  // two packs reports its beginning and its end as parts of the whole: 0 and 50 for the first, 50
  // and 100 for the second.
  EXPECT_THAT(told, testing::ElementsAre("Loading0", "Loading 0", "Loading 50", "Loading 50", "Loading 100"));
}

TEST_F(PacksTest, StickersAreFetchedByNumberAndKept) {
  packs::PackFile sticker{.record = Json::Record{{"stickerPacks", Json::List{Json::Record{{"id", 12}}}}}, .files = {}};
  Serve([&](const Received& received, Line& line) {
    line.Answer(200, received.path == "/stickers/android/12" ? sticker.Write() : "damaged");
  });
  // The downloaded pack says nothing about having been bought, so "12 bought" shows that this is
  // taken over from the catalogue.
  Catalogues::Get().stickerPacks = {{.id = 12, .bought = true}};
  std::string heard;
  const auto fetch = [&](int id) {
    heard.clear();
    helper->StartRoutine(AssetBundleStorageHelper::DownloadStickerBundle(
        server->Url("/stickers"), id, {},
        [&](const auto& pack) { heard = std::to_string(pack.id) + (pack.bought ? " bought" : ""); },
        [&](const std::string& error) { heard = error; }));
    StepUntil([&] { return !heard.empty(); });
    return heard;
  };
  EXPECT_EQ(fetch(12), "12 bought");
  EXPECT_TRUE(AssetBundleStorageHelper::IsStickerPackDownloaded(12));
  EXPECT_EQ(fetch(13), "Load Error");
  EXPECT_FALSE(AssetBundleStorageHelper::IsStickerPackDownloaded(13));
}

TEST_F(PacksTest, APictureThatComesLateIsSeenByWhoeverHasItsStandIn) {
  const Picture shown = Picture::NamedOr("places/far-away", "missing/map-icon");
  const Picture other = Picture::NamedOr("places/nowhere", "missing/map-icon");
  Textures textures;
  const Textures::Place before = textures.Find(shown, 20, 20);
  const Picture come = Picture::FromPixels(1, 1, std::array<std::uint8_t, 4>{0, 255, 0, 255}, "come");
  for (int start = 0; start < 3; ++start) Picture::Provide("places/far-away", come);
  EXPECT_EQ(shown.Name(), "come");
  EXPECT_EQ(shown.Pixels(), come.Pixels());
  EXPECT_NE(textures.Find(shown, 20, 20).left, before.left);
  EXPECT_EQ(other.Name(), "missing/map-icon");
}

TEST_F(PacksTest, PacksExtendTheCataloguesAndReplaceKnownItems) {
  const auto picture = [](int number) { return Picture::Decode(dot, std::to_string(number)); };
  AssetBundlePack& pack = AssetBundlePack::Shared();
  pack.Reset();
  for (const int id : {5, 2, 9}) pack.frontCards.push_back({{.id = id}});
  for (int i = 0; i < 52; ++i) pack.frontCards[0].faces.push_back(picture(i));
  Catalogues& all = Catalogues::Get();
  all.Cards(CardSet::Hokm) = {{{.id = 1}}, {{.id = 9, .price = 100, .bought = true}}, {{.id = 3}}};
  Object::Create("manager").Add<AssetBundleManager>().Init();

  std::string ids;
  for (const CosmeticInfo& card : all.Cards(CardSet::Hokm)) ids += std::to_string(card.id) + " ";
  // The known items 1, 9 and 3 keep their places, with 9 replaced where it stands. The new ones
  // follow as 2 and 5, not in the pack's order.
  EXPECT_EQ(ids, "1 9 3 2 5 ");
  EXPECT_EQ(all.Cards(CardSet::Hokm)[1].price, 0);
  EXPECT_TRUE(all.Cards(CardSet::Hokm)[1].bought) << "newcomers begin with it, redrawn or not";
  std::string preview;
  for (const Picture& face : all.Cards(CardSet::Hokm)[4].frontSprites) preview += face.Name() + " ";
  // The faces are named by their index from 0 to 51. The preview starts at 9 and goes on in steps
  // of 14, which is one group of 13 and one card further, so it shows four different ranks, one
  // from each group.
  EXPECT_EQ(preview, "9 23 37 51 ");
  EXPECT_EQ(all.Cards(CardSet::Hokm)[4].faces.size(), 52u);
}

}  // namespace
}  // namespace veloria
