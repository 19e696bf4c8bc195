/*
 * Turns the server's answers into the carousel, the rows and the featured film that the cinema's
 * page shows. Read parses an answer, then updates the carousel, the rows with running games, and
 * the rows of films and news, in this order. The carousel and the film rows are built while
 * hasCome_ is still false and only renewed afterwards, so Read sets it last.
 */
#include "cinema/CinemaFeed.h"

#include "base/Error.h"
#include "games/maps/MapCatalogue.h"
#include "services/settings/IOSFeatureManager.h"

namespace veloria {

using models::MapType;
using models::VelorCinemaContentType;

namespace {

constexpr MapType watchedGames[] = {MapType::Hokm, MapType::HokmThree, MapType::Shelem, MapType::FourBarg,
                                    MapType::Mench};
constexpr int featuredId = 12;

bool AreAll(const std::vector<CinemaFeed::Item>& items, VelorCinemaContentType type) {
  return std::ranges::all_of(items, [&](const CinemaFeed::Item& item) { return item.contentType == type; });
}

}  // namespace

bool CinemaFeed::Row::IsNews() const {
  return !IsLive() && !shown.contents.empty() && AreAll(shown.contents, VelorCinemaContentType::News);
}

void CinemaFeed::Read(const std::string& reply) {
  const auto page = models::FromJson<models::VelorCinemaMainPageResponse>(reply);
  // Thrown before any member is changed, so the old content stays whole.
  if (!page) throw Error("the cinema's feed is empty");
  if (page->previewScroller) ReadCarousel(page->previewScroller->contents);
  ReadRunningGames(*page);
  ReadRows(*page);
  itemCount_ = page->CountItems();
  hasCome_ = true;
}

// After the first answer the set and order of cards are fixed. If 4 and 9 are known and 9 and 5
// arrive, 9 is renewed, 4 stays as it was and 5 is ignored.
void CinemaFeed::ReadCarousel(const std::vector<Item>& items) {
  if (!hasCome_) carousel_ = items;
  for (Item& known : carousel_) {
    const auto renewed = std::ranges::find(items, known.id, &Item::id);
    if (renewed != items.end()) known = *renewed;
  }
}

void CinemaFeed::ReadRunningGames(const models::VelorCinemaMainPageResponse& page) {
  std::map<MapType, std::vector<Map>> running;
  for (const MapType game : watchedGames) {
    const auto found = page.visitorGameModesData.find(game);
    if (found == page.visitorGameModesData.end()) continue;
    std::vector<Map> maps = found->second;
    // Maps that the catalogue doesn't know are dropped; a game left without maps counts as not
    // running and loses its row.
    std::erase_if(maps, [](const Map& map) { return !MapCatalogue::FindOnlineMap(map.name); });
    if (!maps.empty()) running.emplace(game, std::move(maps));
  }
  std::erase_if(rows_, [&](const Row& row) { return row.IsLive() && !running.contains(row.game); });
  for (auto& [game, maps] : running) {
    auto row = std::ranges::find(rows_, game, &Row::game);
    // Rows with running games are inserted below the first row of the cinema's page, which holds the news.
    if (row == rows_.end()) row = rows_.insert(rows_.begin() + std::min<std::ptrdiff_t>(1, std::ssize(rows_)), Row{});
    row->game = game;
    row->maps = std::move(maps);
  }
  // If a game is being played on only one map, its row is short, and two such rows fit side by side on the cinema's
  // page. So these rows come before those of the other games.
  std::vector<Row> live;
  std::ranges::copy_if(rows_, std::back_inserter(live), &Row::IsLive);
  std::ranges::stable_partition(live, &Row::IsSingle);
  // The sorted rows go back into the places that live rows held, so other rows don't move. With A
  // on two maps, B and C on one, and a film row F, the order A F B C becomes B F C A.
  auto next = live.begin();
  for (Row& row : rows_) {
    if (row.IsLive()) row = std::move(*next++);
  }
}

void CinemaFeed::ReadRows(const models::VelorCinemaMainPageResponse& page) {
  // This search also covers rows that are left out below. If no row has the film, the one from an
  // earlier answer is kept.
  for (const models::VelorCinemaContentScroller& shown : page.contentsScroller) {
    const auto featured = std::ranges::find(shown.contents, featuredId, &Item::id);
    if (featured == shown.contents.end()) continue;
    featured_ = *featured;
    break;
  }
  std::map<std::string, int> titles;
  for (const models::VelorCinemaContentScroller& shown : page.contentsScroller) {
    // Counted before a row can be skipped, so that the same row gets the same number in later
    // answers. Two rows with one title get 0 and 1.
    const int namesakes = titles[shown.titleEn]++;
    if (hasCome_) {
      for (Row& row : rows_) {
        if (!row.IsLive() && row.shown.titleEn == shown.titleEn && row.namesakes == namesakes) row.shown = shown;
      }
      continue;
    }
    // AreAll is also true for an empty list, so with this flag set a row without contents is left
    // out, too.
    if (IOSFeatureManager::isCinemaGridDisableForIOS && AreAll(shown.contents, VelorCinemaContentType::Video)) continue;
    const Row row{.shown = shown, .namesakes = namesakes};
    rows_.insert(row.IsNews() ? rows_.begin() : rows_.end(), row);
  }
}

}  // namespace veloria
