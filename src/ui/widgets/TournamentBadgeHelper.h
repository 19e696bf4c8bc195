#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class Image;
class Translation;

// The kinds of offers and tables that can have a badge with the tournament points they bring. Scene files store these
// values as numbers, so their order must not change.
enum class TournamentBadgeType {
  None,
  ShopTicket,
  ShopDonateTicket,
  ShopCoin,
  ShopDonateCoin,
  NormalTable,
  PreviewTable,
  FreeTable,
  VelorOffer,
  LegendaryBorder
};

// A badge on a table or on an offer of the shop. It shows how many tournament points the player gets for playing or
// buying there, and is only visible while a tournament runs. `Init` sets the number of points.
class TournamentBadgeHelper : public Component {
 public:
  Ref<Object> tournamentIconObj;
  Ref<Image> tournamentIconImg;  // the tournament's picture on the badge; missing where there is no room for it
  Ref<Translation> tournamentIconText;
  std::string accent;  // the colour in which the badge shows the number of tournament points

  void Init(TournamentBadgeType type, int score);

  static void Describe(Type& type);

 private:
  void Show();

  TournamentBadgeType type_ = TournamentBadgeType::None;
  int score_ = 0;
  bool isListening_ = false;
};

}  // namespace veloria
