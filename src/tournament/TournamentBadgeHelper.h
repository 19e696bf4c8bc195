#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class Image;
class Translation;

// The kinds of things that can have a badge with tournament points. Scene files contain these numbers.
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

// Tells how many tournament points a game or a purchase brings. The badge appears and disappears with the tournament by
// itself; `Init` is called once, when the points are known.
class TournamentBadgeHelper : public Component {
 public:
  Ref<Object> tournamentIconObj;
  Ref<Image> tournamentIconImg;  // the tournament's picture on the badge; missing where there is no room for it
  Ref<Translation> tournamentIconText;
  std::string accent;  // the colour in which the number of points is written

  void Init(TournamentBadgeType type, int score);

  static void Describe(Type& type);

 private:
  void Show();

  TournamentBadgeType type_ = TournamentBadgeType::None;
  int score_ = 0;
  bool isListening_ = false;
};

}  // namespace veloria
