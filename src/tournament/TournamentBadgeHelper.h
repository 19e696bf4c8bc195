#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class Image;
class Translation;

// What a badge lies on; the numbers are those of the scenes.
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

// Tells how many tournament points a game or a purchase brings. It comes and goes with the tournament by itself: `Init`
// is called once, when the points are known.
class TournamentBadgeHelper : public Component {
 public:
  Ref<Object> tournamentIconObj;
  Ref<Image> tournamentIconImg;  // may be missing where there is no room
  Ref<Translation> tournamentIconText;
  std::string accent;  // the number's own colour, in a text that has tags

  void Init(TournamentBadgeType type, int score);

  static void Describe(Type& type);

 private:
  void Show();

  TournamentBadgeType type_ = TournamentBadgeType::None;
  int score_ = 0;
  bool isListening_ = false;
};

}  // namespace veloria
