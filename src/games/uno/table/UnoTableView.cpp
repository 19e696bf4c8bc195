/*
 * Draws what is special to Uno on the shared table. Cards arrive as places in the unshuffled deck,
 * and Card::At turns them into color and value.
 */
#include "games/uno/table/UnoTableView.h"

#include "engine/draw/Image.h"
#include "games/uno/rules/Card.h"

namespace veloria {

using namespace rules::uno;

VELORIA_COMPONENT(UnoTableView)

namespace {

// The order must be that of the Color enum, whose values are used as indices here. The first four
// also name the buttons in hokmChoice.
constexpr std::array colors = {"yellow", "red", "green", "blue", "black"};

// Builds the picture's name with a value of two digits: index 16 is the red 4, so
// "colours/red-04", and index 25 gives "colours/black-13".
Picture UnoFace(int index, int skin) {
  const rules::uno::Card card = rules::uno::Card::At(index);
  return CardInSkin(std::string("colours/") + colors[static_cast<std::size_t>(card.color)] +
                        (card.value < 10 ? "-0" : "-") + std::to_string(card.value),
                    skin);
}

Picture MarkOf(const CardDeck& deck, int color, bool isForChooser) {
  constexpr int first = static_cast<int>(models::UnoColorType::Yellow);
  return deck.UnoColor(static_cast<models::UnoColorType>(first + color), isForChooser);
}

}  // namespace

void UnoTableView::Clear() {
  SheddingTableView::Clear();
  // The deck must be set before the loop, because MarkOf takes the pictures of the color buttons
  // from it.
  deck = WornDeck(CardSet::Uno, &UnoFace);
  for (int i = 0; i < static_cast<int>(rules::uno::Color::Black); ++i) {
    hokmChoice->Get(colors[static_cast<std::size_t>(i)]).FindBelow<Image>()->picture = MarkOf(deck, i, true);
  }
}

int UnoTableView::SuitOf(int card) const { return static_cast<int>(rules::uno::Card::At(card).color); }

SheddingTableView::Sign UnoTableView::SignOf(int card) const {
  const int value = rules::uno::Card::At(card).value;
  if (value == plusTwo) return {"two", 2, 2};
  if (value == plusFour) return {"four", 4, 4};
  return {};
}

Picture UnoTableView::SuitPicture(int suit) const {
  // Black has no mark of its own, so it gets an empty picture, as does a negative suit.
  if (suit < 0 || suit >= static_cast<int>(rules::uno::Color::Black)) return {};
  return MarkOf(deck, suit, false);
}

}  // namespace veloria
