#include <gmock/gmock.h>

#include "cinema/CinemaFeed.h"
#include "cinema/CinemaReactionUtil.h"
#include "engine/platform/Preferences.h"
#include "games/maps/MapCatalogue.h"
#include "services/settings/GameSettings.h"
#include "tests/Device.h"

namespace veloria {
namespace {

using testing::ElementsAre;

std::string Items(const std::string& type, int first, int count) {
  std::string items;
  for (int id = first; id < first + count; ++id) {
    items += (items.empty() ? "" : ",") + ("{\"id\":" + std::to_string(id)) + ",\"content_type\":" + type + "}";
  }
  return "[" + items + "]";
}
std::string Row(const std::string& title, const std::string& items) {
  return R"({"title_en":")" + title + R"(","contents":)" + items + "}";
}

class CinemaFeedTest : public Device {
 protected:
  // Describes the rows of the page "cinema" as short texts: for films and news their titles, and for running tables the
  // number of their game.
  std::vector<std::string> Rows() const {
    std::vector<std::string> rows;
    for (const CinemaFeed::Row& row : feed.Rows()) {
      rows.push_back(row.IsLive() ? std::to_string(static_cast<int>(row.game)) : std::string(row.shown.titleEn));
    }
    return rows;
  }
  void Take(const std::string& rows, const std::string& running = "{}", const std::string& preview = "null") {
    feed.Read(R"({"preview":)" + preview + R"(,"contents":[)" + rows + R"(],"new_visitors_game_modes":)" + running +
              "}");
  }
  CinemaFeed feed;
};

TEST_F(CinemaFeedTest, FirstReplySettlesTheRows) {
  const std::string preview = Row("", Items("2", 1, 3));
  Take(Row("Films", Items("2", 10, 4)) + "," + Row("News", Items("4", 20, 5)), "{}", preview);
  EXPECT_EQ(feed.ItemCount(), 12);
  EXPECT_THAT(Rows(), ElementsAre("News", "Films"));
  EXPECT_EQ(feed.Featured()->id, 12);

  Take(Row("Films", Items("2", 30, 1)) + "," + Row("Later", Items("2", 40, 1)), "{}",
       R"({"contents":[{"id":2,"content_url":"renewed"},{"id":9}]})");
  EXPECT_THAT(Rows(), ElementsAre("News", "Films"));
  EXPECT_EQ(feed.Rows()[1].shown.contents.at(0).id, 30);
  EXPECT_EQ(feed.Rows()[0].shown.contents.size(), 5u);
  ASSERT_EQ(feed.Carousel().size(), 3u);
  EXPECT_EQ(feed.Carousel()[1].contentURL, "renewed");
  EXPECT_EQ(feed.Featured()->id, 12);

  EXPECT_ANY_THROW(feed.Read("{\"contents\":5}"));
  EXPECT_THAT(Rows(), ElementsAre("News", "Films"));
}

TEST_F(CinemaFeedTest, RowsWithTheSameEnglishTitleKeepTheirOwnItems) {
  for (const int first : {10, 30}) {
    Take(Row("More", Items("2", first, 1)) + "," + Row("More", Items("2", first + 5, 1)));
    ASSERT_THAT(Rows(), ElementsAre("More", "More"));
    EXPECT_EQ(feed.Rows()[0].shown.contents.at(0).id, first);
    EXPECT_EQ(feed.Rows()[1].shown.contents.at(0).id, first + 5);
  }
}

TEST_F(CinemaFeedTest, RunningGamesComeAndGo) {
  const std::string rows = Row("News", Items("4", 1, 1)) + "," + Row("Films", Items("2", 2, 1));
  GameSettings::Read();
  MapCatalogue::Read();
  // The cinema lists running games that the player can watch. It leaves out duels, which nobody can watch, and games on
  // maps that the game doesn't know.
  Take(
      rows,
      R"({"1":[{"0":"NoSuchMap","1":4},{"0":"Damavand","1":4}],"2":[{"0":"Damavand","1":2}],"5":[{"0":"Nowhere","1":4}]})");
  EXPECT_THAT(Rows(), ElementsAre("News", "1", "Films"));
  ASSERT_EQ(feed.Rows()[1].maps.size(), 1u);
  EXPECT_EQ(feed.Rows()[1].maps[0].name, "Damavand");
  // The cinema lists the card and board games that are being played. Those played on only one map come before those
  // played on several.
  Take(rows, R"({"1":[{"0":"Damavand","1":4}],"12":[{"0":"OldTrafford","1":4},{"0":"CampNou","1":4}]})");
  EXPECT_THAT(Rows(), ElementsAre("News", "1", "12", "Films"));
  Take(rows);
  EXPECT_THAT(Rows(), ElementsAre("News", "Films"));
}

TEST_F(CinemaFeedTest, RemembersWhatThePlayerWasAsked) {
  using Util = CinemaReactionUtil;
  Util::SaveReactionInHistory(5);
  Util::SaveReactionInHistory(7);
  Util::RemoveReactionFromHistory(5);
  EXPECT_EQ(Preferences::GetString("cinema_reaction_history"), R"([{"id":7}])");
  EXPECT_TRUE(Util::IsSendReactionBefore(7));
  EXPECT_FALSE(Util::IsSendReactionBefore(5));
  // If the stored list of films and news to which the player has reacted is damaged, the game doesn't overwrite it.
  Preferences::SetString("cinema_reaction_history", "[");
  Util::SaveReactionInHistory(5);
  EXPECT_EQ(Preferences::GetString("cinema_reaction_history"), "[");
  EXPECT_FALSE(Util::IsSendReactionBefore(7));
}

}  // namespace
}  // namespace veloria
