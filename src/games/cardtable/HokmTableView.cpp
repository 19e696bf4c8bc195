/*
 * Puts the changing parts of a Hokm table on screen: the score, the hakem's mark, the trump and
 * its picker. The two routines fill tmpPlaces with short-lived cards, pace them with waits and
 * empty it at the end, so they must not overlap. The other methods take effect at once and keep no
 * game state; what they show comes from their arguments.
 */
#include "games/cardtable/HokmTableView.h"

#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "games/cardtable/Card.h"
#include "games/cardtable/Player.h"
#include "rooms/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

// The order must be that of the suits in the rules, because cards and trumps index both arrays by
// their enum value. These words also name the picture files and the picker's buttons.
constexpr std::array suitPictures = {"heart", "spade", "club", "diamond"};
constexpr std::array suitNames = {std::pair{"Hearts", "دل"}, std::pair{"Spades", "پیک"}, std::pair{"Clubs", "گشنیز"},
                                  std::pair{"Diamonds", "خشت"}};

}  // namespace

void HokmTableView::Describe(Type& type) {
  CardTableView::Describe(type);
  type.OptionalField("mainScoreALb", &HokmTableView::mainScoreALb);
  type.OptionalField("mainScoreBLb", &HokmTableView::mainScoreBLb);
  type.OptionalField("choicedCard", &HokmTableView::choicedCard);
  type.OptionalField("openTrump", &HokmTableView::openTrump);
  type.OptionalField("hokmChoice", &HokmTableView::hokmChoice);
}

void HokmTableView::SetMainScore(std::array<int, 2> points) {
  mainScoreALb->text = std::to_string(points[0]);
  mainScoreBLb->text = std::to_string(points[1]);
}

void HokmTableView::ScoreUp(int team) {
  (team == 0 ? mainScoreALb : mainScoreBLb)->GetObject().Get<Animation>().Play();
  Play(AudioManager::instance->scoreUp);
}

Routine HokmTableView::MoveToScores(int team, int tricks, std::array<int, 2> points) {
  // While syncing, the flight is skipped, but the lines after this block still clear the cards and
  // set the points.
  if (!isSyncing) {
    const Text& score = team == 0 ? *mainScoreALb : *mainScoreBLb;
    for (int i = 0; i < tricks; ++i) {
      Card& card = NewCard(*tmpPlaces, -1, false);
      // Partners sit opposite each other, so the cards come by turns from seats 0 and 2 for team
      // 0, or 1 and 3 for team 1.
      const Player& seat = Seat(team + 2 * (i % 2));
      card.GetObject().SetPosition(seat.basePlayer->GetObject().Position());
      card.GetObject().SetLocalScale(0.1f);
      card.scale = {0.4f, 0.4f};
      // Centres the row with 40 units between cards: three tricks land at -40, 0 and 40.
      card.target = {static_cast<float>(i * 40 - tricks * 20 + 20), 0};
      Play(AudioManager::instance->zing);
      co_await Seconds(0.05f);
    }
    co_await Seconds(0.5f);
    for (Card* card : tmpPlaces->AllBelow<Card>()) {
      // The score hangs elsewhere in the scene, so its place is turned into an offset from
      // tmpPlaces.
      card->target = (score.GetObject().Position() - tmpPlaces->Position()).Xy();
      card->scale = {0, 0};
      co_await Seconds(0.05f);
    }
    co_await Seconds(0.3f);
    ScoreUp(team);
  }
  tmpPlaces->DestroyChildren();
  SetMainScore(points);
}

void HokmTableView::ChangeKingImage(int seat) {
  for (int i = 0; i < 4; ++i) Seat(i).kingImage->SetActive(i == seat);
  Play(seat == 0 ? AudioManager::instance->uhakem : AudioManager::instance->magic);
}

void HokmTableView::ShowTrump(std::optional<rules::Trump> trump) {
  // No trump, or a trump value beyond the four suits, becomes an index past the pictures and
  // brings back the question mark without any news.
  const std::size_t suit = trump ? static_cast<std::size_t>(*trump) : suitPictures.size();
  const bool hasSuit = suit < suitPictures.size();
  choicedCard->GetObject().SetActive(hasSuit);
  openTrump->SetActive(!hasSuit);
  if (!hasSuit) return;
  choicedCard->picture = Picture::Named(std::string("cards/suits/") + suitPictures[suit]);
  choicedCard->GetObject().Get<Animation>().Play();
  const auto [en, fa] = suitNames[suit];
  ShowTableNews(std::string("Trump: ") + en, std::string("حکم: ") + fa);
}

void HokmTableView::SetHokmChoice(const rules::Cards& hand) {
  std::array<int, rules::suitCount> counts{};
  for (const rules::Card card : hand) ++counts[static_cast<std::size_t>(card.suit)];
  // Suits that tie for the longest are all marked. With counts of 2, 2, 1 and 0 the first two
  // buttons carry the mark and the last one reads "none".
  const int most = *std::max_element(counts.begin(), counts.end());
  for (std::size_t suit = 0; suit < counts.size(); ++suit) {
    const Object& button = hokmChoice->Get(suitPictures[suit]);
    const std::string number = std::to_string(counts[suit]);
    button.Get("count").Get<Translation>().Set(counts[suit] == 0 ? "ندارید" : number + " برگ",
                                               counts[suit] == 0   ? "none"
                                               : counts[suit] == 1 ? "1 card"
                                                                   : number + " cards");
    button.Get("most").SetActive(counts[suit] == most);
  }
  hokmChoice->SetActive(true);
  yourTurn->SetActive(false);
}

void HokmTableView::ClearKingLogo() {
  ShowTrump({});
  for (int seat = 0; seat < 4; ++seat) Seat(seat).kingImage->SetActive(false);
  ShowTurn({});
}

// The draws are taken by value because the routine still reads them after its waits, when a
// caller's list could be gone. Each draw takes 0.3 seconds, so ten draws last 3 seconds, plus one
// more to look at the result.
Routine HokmTableView::ChoiceHakem(std::vector<rules::Play> draws) {
  for (const rules::Play& draw : draws) {
    const Object& place = *Seat(draw.seat).cardPlace;
    Card& card = NewCard(*mainDeckTable, draw.card.Index(), false);
    // Moved out of the deck so that the final DestroyChildren removes it.
    card.GetObject().SetParent(tmpPlaces.Get());
    card.GetObject().SetLocalScale(0.4f);
    card.target = place.LocalPosition().Xy();
    card.scale = place.LocalScale().Xy();
    card.rot = static_cast<float>(World::Get().random.Range(-20, 20));
    AudioManager::instance->PlayRandomHokmAuio();
    co_await Seconds(0.1f);
    card.TurnOver(false);
    co_await Seconds(0.2f);
  }
  co_await Seconds(1);
  tmpPlaces->DestroyChildren();
}

}  // namespace veloria
