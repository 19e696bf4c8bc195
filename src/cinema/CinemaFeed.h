#pragma once

#include "models/backend/Cinema.h"

namespace veloria {

// What the cinema shows, in the order of its page. Which items the carousel has and which rows there are is settled by
// the first reply after the start; later ones renew what is known of them, and the running games.
class CinemaFeed {
 public:
  using Item = models::VelorCinemaContent;
  using Map = models::VelorCinemaGameModeData;

  // A row of items under a title, or maps of one game on which somebody plays.
  struct Row {
    models::VelorCinemaContentScroller shown;
    models::MapType game = models::MapType::None;  // of running games
    std::vector<Map> maps;
    int namesakes = 0;  // how many rows with its English title came before it

    bool IsLive() const { return game != models::MapType::None; }
    bool IsSingle() const { return maps.size() == 1; }
    bool IsNews() const;
  };

  // Throws Error when this is no feed; all stays as it was then.
  void Take(const std::string& reply);

  bool HasCome() const { return hasCome_; }
  const std::vector<Item>& Carousel() const { return carousel_; }
  const std::vector<Row>& Rows() const { return rows_; }
  // In the latest reply, whether it is shown or not.
  int ItemCount() const { return itemCount_; }
  // The tour of the game; null when no reply had it.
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
