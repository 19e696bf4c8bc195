/*
 * Checks what MapCatalogue makes of the game's configuration: which categories and maps it keeps,
 * and which names, pictures, colours, prices and switches they get. A test describes the lists
 * briefly, and Serve writes them in the stored form into the preference appConfig.
 * GameSettings::Read and then MapCatalogue::Read turn that into the static lists which the test
 * inspects. As these lists are shared, another call of Serve replaces what the one before it had
 * set up.
 */
#include "base/Log.h"
#include "games/maps/MapCatalogue.h"
#include "games/maps/ServerUtil.h"
#include "services/settings/GameSettings.h"
#include "tests/Device.h"

namespace veloria {
namespace {

using testing::ElementsAre;

class OnlineMaps : public Device {
 protected:
  // Gives the game a configuration for a test. `records` names each list of the configuration and its entries. The
  // `name` and the `price` of an entry are stored under these names, and its other values in the entry's list of
  // conditions.
  static void Serve(const Json::Record& records) {
    // An entry such as name "a" with category_type "1" becomes a step with the name "a", the price
    // "0" and one condition, whose item is "category_type" and whose item_count is "1".
    Json::List list;
    for (const auto& [name, steps] : records) {
      Json::List written;
      for (const Json& step : steps.Entries()) written.push_back(Write(step));
      list.push_back(Json::Record{{"name", name}, {"steps", written}});
    }
    // The value of game_data is a string that holds JSON itself. The list is therefore written to
    // text first, and the record around it is written once more.
    Preferences::SetString("appConfig", Json(Json::Record{{"data", "{}"}, {"game_data", Json(list).Write()}}).Write());
    GameSettings::Read();
    MapCatalogue::Read();
  }

  // at throws if the catalogue has dropped an entry, so a test fails there instead of reading past
  // the end of the list.
  static const OnlineGameModeInfo& Map(std::size_t index) { return *MapCatalogue::onlineGameModeInfo.at(index); }

 private:
  static Json Write(const Json& step) {
    Json::List conditions;
    for (const auto& [key, value] : step.Members()) {
      if (key != "name" && key != "price") {
        conditions.push_back(Json::Record{{"item", key}, {"item_count", value.As<std::string>()}});
      }
    }
    return Json::Record{
        {"name", step["name"]}, {"price", step.GetChecked("price", "0")}, {"win_conditions", conditions}};
  }
};

TEST_F(OnlineMaps, TheShippedCatalogueIsWhole) {
  GameSettings::Read();
  MapCatalogue::Read();
  // These are lower bounds, so the catalogue can grow without a change to the test.
  EXPECT_GE(MapCatalogue::onlineCategories.size(), 8u);
  EXPECT_GE(MapCatalogue::onlineGameModeInfo.size(), 30u);
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    EXPECT_TRUE(map->isEnable && map->image.Name().starts_with("places/")) << map->id;
    // A map needs a category of its own type, and that category needs a serverId.
    EXPECT_TRUE(std::ranges::any_of(MapCatalogue::onlineCategories, [&](const CategoryModel& category) {
      return category.categoryType == map->mapType && !category.serverId.empty();
    })) << map->id;
  }
}

TEST_F(OnlineMaps, OneNameDoesForBothLanguagesAndAStandInForAnIcon) {
  // Hokm has a Persian name but names no picture, so the English name must take the Persian text
  // and each picture must still be set. Shelem names the icon "shelem", which becomes
  // "lobby/game-shelem".
  Serve({{"online_maps_categories",
          Json::List{Json::Record{{"name", "Hokm"}, {"category_type", "1"}, {"name_fa", "حکم"}, {"hot", "1"}},
                     Json::Record{{"name", "Shelem"}, {"category_type", "5"}, {"map_icon", "shelem"}}}},
         {"online_maps_data_v2",
          Json::List{Json::Record{{"name", "free"}, {"category_type", "1"}, {"name_fa", "آزاد"}}}}});
  const CategoryModel& category = MapCatalogue::onlineCategories.at(0);
  EXPECT_EQ(category.name.en, "حکم");
  EXPECT_EQ(Map(0).name.en, "آزاد");
  for (const Picture& picture : {category.iconEn, category.iconFa, category.hotIconFa, category.emptyTable}) {
    EXPECT_TRUE(picture);
  }
  EXPECT_EQ(MapCatalogue::onlineCategories.at(1).iconFa.Name(), "lobby/game-shelem");
}

TEST_F(OnlineMaps, NonsenseCostsNoOtherEntry) {
  // Each list mixes bad entries with a good one. An unreadable "enable" only switches its category
  // off, while the unknown type 4711 or the price "nothing" drops the whole entry. That leaves two
  // categories, with Ludo moved up to index 1, and one map.
  Serve(
      {{"online_maps_categories", Json::List{Json::Record{{"name", "Hokm"}, {"category_type", "1"}, {"enable", "yes"}},
                                             Json::Record{{"name", "Chess"}, {"category_type", "4711"}},
                                             Json::Record{{"name", "Ludo"}, {"category_type", "12"}, {"enable", "1"}}}},
       {"online_maps_data_v2",
        Json::List{Json::Record{{"name", "free"}, {"price", "nothing"}, {"category_type", "1"}},
                   Json::Record{{"name", "chess"}, {"category_type", "4711"}},
                   Json::Record{{"name", "Damavand_1"}, {"price", "50"}, {"category_type", "1"}, {"enable", "1"}}}}});
  ASSERT_EQ(MapCatalogue::onlineCategories.size(), 2u);
  EXPECT_FALSE(MapCatalogue::onlineCategories[0].isEnable);
  EXPECT_EQ(MapCatalogue::onlineCategories[1].id, "Ludo");
  ASSERT_EQ(MapCatalogue::onlineGameModeInfo.size(), 1u);
  // The map is found by its name without the ending "_1".
  EXPECT_EQ(MapCatalogue::FindOnlineMap("Damavand")->pay, 50);
}

TEST_F(OnlineMaps, ColoursHaveAllFormsOfTheWeb) {
  // Short forms double each digit: "#f80" is ff8800, and the last 3 of "#F803" becomes 33, which
  // is 51 of 255 or 0.2 opacity. "#ff80" has four digits, so its 0 is the opacity and not part of
  // the blue. Five digits or letters beyond f give the default colour.
  const std::pair<const char*, Color> forms[] = {{"#ff8000", Color::Hex(0xFF8000)},
                                                 {"#ff800033", Color::Hex(0xFF8000, 0.2f)},
                                                 {"#f80", Color::Hex(0xFF8800)},
                                                 {"#F803", Color::Hex(0xFF8800, 0.2f)},
                                                 {"orange", Color::Hex(0xFFA500)},
                                                 {"#ff80", Color::Hex(0xFFFF88, 0)},
                                                 {"#ff800", Color()},
                                                 {"#ggg", Color()}};
  for (const auto& [text, color] : forms) {
    Serve({{"online_maps_categories",
            Json::List{Json::Record{{"name", "Hokm"}, {"category_type", "1"}, {"map_color", text}}}}});
    EXPECT_EQ(MapCatalogue::onlineCategories.at(0).color, color) << text;
  }
}

TEST_F(OnlineMaps, KeysMeanWhatTheServerMeans) {
  Serve({{"online_maps_data_v2",
          Json::List{Json::Record{{"name", "a"}, {"category_type", "1"}, {"type", "1"}, {"players_count", "260"}},
                     Json::Record{{"name", "b"},
                                  {"category_type", "1"},
                                  {"type", "3"},
                                  {"payType", "ticket"},
                                  {"enable", "1"},
                                  {"enable_market", "cafebazaar-myket"},
                                  {"donation_steps", "5-10"}},
                     Json::Record{{"name", "c"},
                                  {"category_type", "1"},
                                  {"custom", "1"},
                                  {"enable", "1"},
                                  {"active", "1"},
                                  {"since_version", "999.0"}},
                     Json::Record{{"name", "d"}, {"category_type", "1"}, {"enable", "1"}, {"type", "0"}}}},
         {"c_Config", Json::List{Json::Record{{"name", "1"}, {"min_fee", "500"}},
                                 Json::Record{{"name", "2"}, {"min_fee", "100"}}}}});
  // Without a payType the fee is in coins, and a players_count of 260 has to come out as 4.
  EXPECT_TRUE(Map(0).isRevavIzodaroRoom && !Map(0).haveVisitor && Map(0).playersCount == 4 && Map(0).coinFee);
  EXPECT_TRUE(Map(1).startRoomManually && !Map(1).coinFee && !Map(1).isEnable) << "another market's";
  EXPECT_THAT(Map(1).donationSteps, ElementsAre(5, 10));
  // The least fee is the smaller one of the two entries in c_Config, the list named after the map.
  // The version 999.0 overrides both "enable" and "active".
  EXPECT_TRUE(Map(2).LeastFee() == 100 && !Map(2).isEnable && Map(2).active == 0) << "a later version's";
  EXPECT_FALSE(Map(3).isRevavIzodaroRoom);
  EXPECT_TRUE(ServerUtil::HasVelorNetRoom());
  Serve({{"online_maps_data_v2",
          Json::List{Json::Record{{"name", "a"}, {"category_type", "1"}, {"enable", "1"}, {"type", "1"}}}}});
  // The only map left is of type 1, an isRevavIzodaroRoom like the map a above, so the answer
  // changes.
  EXPECT_FALSE(ServerUtil::HasVelorNetRoom());
}

}  // namespace
}  // namespace veloria
