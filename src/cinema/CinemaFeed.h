#pragma once

#include "models/backend/Cinema.h"

namespace veloria {

// The content of the cinema, the game's page for films and news, as the server has sent it. The first answer after the
// game's start decides which rows the page has. Later answers only update these rows and the list of running games.
class CinemaFeed {
 public:
  using Item = models::VelorCinemaContent;
  using Map = models::VelorCinemaGameModeData;

  // A row on the cinema's page. It shows either films and news, or the maps on which a certain game is being played
  // now.
  struct Row {
    models::VelorCinemaContentScroller shown;
    // The game whose running tables the row shows; None for a row of films or news.
    models::MapType game = models::MapType::None;
    std::vector<Map> maps;
    // How many rows above this one on the cinema's page have the same English title; tells such rows apart.
    int namesakes = 0;

    bool IsLive() const { return game != models::MapType::None; }
    bool IsSingle() const { return maps.size() == 1; }
    bool IsNews() const;
  };

  // Reads the cinema's content from an answer of the server. If the answer can't be read, throws Error and keeps the
  // old content.
  void Read(const std::string& reply);

  bool HasCome() const { return hasCome_; }
  const std::vector<Item>& Carousel() const { return carousel_; }
  const std::vector<Row>& Rows() const { return rows_; }
  // The number of films and news items in the server's latest answer, including those that aren't shown.
  int ItemCount() const { return itemCount_; }
  // The film that explains the game, or null if no reply has contained it.
  const Item* Featured() const { return featured_ ? &*featured_ : nullptr; }

 private:
  void ReadCarousel(const std::vector<Item>& items);
  void ReadRows(const models::VelorCinemaMainPageResponse& page);
  void ReadRunningGames(const models::VelorCinemaMainPageResponse& page);

  bool hasCome_ = false;
  std::vector<Item> carousel_;
  std::vector<Row> rows_;
  std::optional<Item> featured_;
  int itemCount_ = 0;
};

}  // namespace veloria
