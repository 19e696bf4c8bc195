/*
 * Fills and plays the panel with the result of a round. Show lays out both halves while their rows
 * are still hidden, activates the panel, and runs the counting alongside its own wait. Close ends
 * that wait early, because the wait watches whether the panel is still active. The three numbers
 * from InitEndRound stand in the same order as `rows`, and CountUp relies on this when it adds a
 * part to the total as its row appears.
 */
#include "games/fourstones/table/FourStoneEndRound.h"

#include <numeric>

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "games/rules/Pauses.h"
#include "ui/language/LanguageManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::fourstones;

VELORIA_COMPONENT(FourStoneEndRound)

namespace {

// The pause before each row. With three rows, the last one appears 1.5 seconds after the counting
// starts, so the panel has to stay open longer than that.
constexpr float rowSeconds = 0.5f;
constexpr std::array rows = {"cardRow", "rubyRow", "sweepRow"};

// Arranges the won cards from left to right in rows, so that each covers the edge of its left neighbour.
void LayRow(Object& row, std::vector<Picture> pictures, float apart) {
  row.DestroyChildren();
  float place = 0;
  if (LanguageManager::IsFarsi()) {
    std::ranges::reverse(pictures);
    // In Farsi the row ends at the anchor instead of starting there. Three cards 46 apart lie at
    // -92, -46 and 0, and the reversal puts the first picture at 0, on the right.
    place = apart * (1 - static_cast<float>(pictures.size()));
  }
  for (const Picture& shown : pictures) {
    Object& picture = Instantiate("tables/stones-won", &row);
    picture.Get<Image>().picture = shown;
    picture.SetAnchoredPosition({place, 0});
    place += apart;
  }
}

}  // namespace

void FourStoneEndRound::Describe(Type& type) {
  VELORIA_FIELDS(FourStoneEndRound, ours, theirs);
  VELORIA_OPERATIONS(FourStoneEndRound, Close);
}

Routine FourStoneEndRound::Show(CardDeck deck, Won own, Won other) {
  const Points ownPoints = InitEndRound(*ours, deck, own);
  const Points otherPoints = InitEndRound(*theirs, deck, other);
  GetObject().SetActive(true);
  StartRoutine(CountUp(ownPoints, otherPoints));
  co_await SecondsOr(rules::pauses::stonesAreCounted, [this] { return !GetObject().IsActive(); });
  Close();
}

Routine FourStoneEndRound::CountUp(Points own, Points other) {
  const auto show = [](Object& half, const Points& points, std::size_t row) {
    half.Get(rows[row]).SetActive(true);
    // A row without points still appears, but the total neither changes nor moves.
    if (points[row] == 0) return;
    Text& total = half.Get("total").Get<Text>();
    // Adds up all parts as far as this row: points of 4, 7 and 10 show 4, then 11, then 21.
    total.text = std::to_string(std::accumulate(points.begin(), points.begin() + row + 1, 0));
    total.GetObject().Get<Animation>().Play();
  };
  for (std::size_t row = 0; row < rows.size(); ++row) {
    co_await Seconds(rowSeconds);
    show(*ours, own, row);
    show(*theirs, other, row);
    PlaySound(AudioManager::instance->zing);
  }
}

FourStoneEndRound::Points FourStoneEndRound::InitEndRound(Object& half, const CardDeck& deck, Won won) {
  std::vector<Picture> extras, rubies;
  Won extraCards;
  std::ranges::sort(won.cards, {}, &rules::Card::value);
  // The order of the kinds is the order of the groups on the panel. Within a group the cards
  // ascend by value, thanks to the sort above.
  for (const Kind kind : {Kind::A, Kind::Jack, Kind::Two, Kind::Ten}) {
    for (const rules::Card card : won.cards) {
      if (KindOf(card) != kind) continue;
      extras.push_back(deck.Face(card.Index()));
      extraCards.cards.push_back(card);
    }
  }
  for (const rules::Card card : won.cards) {
    if (StoneOf(card) == Stone::Ruby) rubies.push_back(deck.Face(card.Index()));
  }
  const bool hasRubies = rubies.size() >= 7;
  LayRow(half.Get("extraCards"), extras, 46);
  LayRow(half.Get("rubyCards"), rubies, 35);
  LayRow(half.Get("soors"), std::vector(static_cast<std::size_t>(won.soors), Picture::Named("tables/sweep")), 76);

  // Some cards bring points of their own, and a team that has won at least seven cards of the suit Ruby gets extra
  // points. The two sums are counted separately, because the panel shows them separately.
  int extraScore = 0;
  // Each card is scored alone, so the seven rubies needed for the bonus can never come together
  // here and be counted twice.
  for (const rules::Card card : extraCards.cards) extraScore += CalculateScore({.cards = {card}});
  const Points points{extraScore, hasRubies ? 7 : 0, 5 * won.soors};
  const auto write = [&](const char* name, int value) { half.Get(name).Get<Text>().text = std::to_string(value); };
  write("total", 0);
  write("extraScore", points[0]);
  write("soorScore", points[2]);
  half.Get("rubyScore").SetActive(hasRubies);
  half.Get("fewRubies").SetActive(!hasRubies);
  // CountUp left these rows visible if the panel was shown before.
  for (const char* row : rows) half.Get(row).SetActive(false);
  return points;
}

}  // namespace veloria
