#pragma once

#include "models/backend/Cinema.h"

namespace veloria {

// The content of the cinema, which is the game's page for films and news, in the order of the page. The first reply of
// the services after the start decides which items the carousel has, and which rows there are. Later replies only
// update the known items and the running games.
class CinemaFeed {
 public:
  using Item = models::VelorCinemaContent;
  using Map = models::VelorCinemaGameModeData;

  // A row of items with a title, or a row of maps on which one game is being played.
  struct Row {
    models::VelorCinemaContentScroller shown;
    // The game whose running tables the row shows; None for a row of films or news.
    models::MapType game = models::MapType::None;
    std::vector<Map> maps;
    int namesakes = 0;  // how many earlier rows of the page have the same English title

    bool IsLive() const { return game != models::MapType::None; }
    bool IsSingle() const { return maps.size() == 1; }
    bool IsNews() const;
  };

  // Reads a reply of the services. If it can't be read, throws Error and changes nothing.
  void Take(const std::string& reply);

  bool HasCome() const { return hasCome_; }
  const std::vector<Item>& Carousel() const { return carousel_; }
  const std::vector<Row>& Rows() const { return rows_; }
  // The number of items in the services' latest reply, whether they are shown or not.
  int ItemCount() const { return itemCount_; }
  // The film that explains the game, or null if no reply has contained it.
  const Item* Featured() const { return featured_ ? &*featured_ : nullptr; }

 private:
  void TakeCarousel(const std::vector<Item>& items);
  void TakeRows(const models::VelorCinemaMainPageResponse& page);
  void TakeRunningGames(const models::VelorCinemaMainPageResponse& page);

  bool hasCome_ = false;
  std::vector<Item> carousel_;
  std::vector<Row> rows_;
  std::optional<Item> featured_;
  int itemCount_ = 0;
};

}  // namespace veloria
