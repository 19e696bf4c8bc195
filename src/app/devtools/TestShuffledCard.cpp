/*
 * A workbench for deals of cards: it generates a deal, shows it as four hands, lets two cards be
 * swapped and saves the result. The deal at hand is in current_; Take replaces it, and GiveCard
 * must run after each change so that the hands on the screen match it. FindBest and
 * SimulateDistribute both hand a way of dealing to Search, which repeats it until all hands are
 * good enough. The toggles choose the file that SaveShuffle and ShowShuffle use, while the list of
 * rows belongs to the main file.
 */
#include "app/devtools/TestShuffledCard.h"

#include "base/Json.h"
#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "games/table/cards/PreparedDeals.h"
#include "player/cosmetics/CardSkins.h"

namespace veloria {

VELORIA_COMPONENT(TestCard)
VELORIA_COMPONENT(ShuffleCardInspector)
VELORIA_COMPONENT(TestShuffledCard)

namespace {

constexpr Color veiled{0.6f, 0.6f, 0.6f, 1};

// The callers run this within log::Guard or a try block, since a text field can hold something
// that isn't a number.
template <typename Number>
Number NumberIn(const InputField& field) {
  return Json(field.Text()).As<Number>();
}

}  // namespace

void TestCard::Describe(Type& type) { VELORIA_FIELDS(TestCard, image, cardBtn); }

void ShuffleCardInspector::Describe(Type& type) { VELORIA_FIELDS(ShuffleCardInspector, index, chance); }

void TestShuffledCard::Describe(Type& type) {
  VELORIA_FIELDS(TestShuffledCard, mincap, maxcap, bestValue, chanceInput, indexInput, type, hands, sumCards,
                 cardPositionOffset, shuffleCardInspectors);
  VELORIA_OPERATIONS(TestShuffledCard, CreateNewShuffle, FindBest, SimulateDistribute, SaveShuffle, ShowShuffle,
                     SaveShuffles);
}

void TestShuffledCard::Start() {
  // One number from the world's generator seeds a separate one, so the thousands of deals of a
  // search don't use up the world's numbers.
  random_ = Random(World::Get().random.Next());
  for (std::size_t i = 0; i < type.size(); ++i) {
    type[i]->SetSilently(i == 0);
    // Makes the toggles one choice. The handler ignores the new state and sets all of them, so a
    // tap on the chosen toggle leaves it on.
    type[i]->changed.Add(*this, [this, i](bool) {
      currentType = static_cast<ShuffleCardType>(i);
      for (std::size_t other = 0; other < type.size(); ++other) type[other]->SetSilently(other == i);
    });
  }
  log::Guard("TestShuffledCard", [this] { ShowInspectors(ReadDeals(ShuffleCardType::Main)); });
  CreateNewShuffle(true);
}

void TestShuffledCard::CreateNewShuffle(bool isOriginal) {
  const auto deal = isOriginal ? rules::FillShuffleDeck : rules::RandomShuffleCards;
  log::Guard("CreateNewShuffle", [&] { Take(deal(NumberIn<float>(*mincap), NumberIn<float>(*maxcap), random_)); });
}

void TestShuffledCard::FindBest() {
  log::Guard("FindBest", [this] {
    // The limits are read once, when the lambda is made, and not again for each try.
    Search([this, least = NumberIn<float>(*mincap), most = NumberIn<float>(*maxcap)] {
      return rules::FillShuffleDeck(least, most, random_);
    });
  });
}

void TestShuffledCard::SimulateDistribute() {
  log::Guard("SimulateDistribute", [this] {
    // The same two fields have another meaning here: mincap is the number of riffles, with
    // decimals cut off, so 3.7 gives 3, and maxcap is the probability.
    Search([this, riffles = static_cast<int>(NumberIn<float>(*mincap)), probability = NumberIn<float>(*maxcap)] {
      return rules::GenerateShuffleCardV2(riffles, probability, random_);
    });
  });
}

// Tries until each of the four hands is worth at least bestValue. If no try succeeds, the present
// deal stays as it is and nothing is logged.
void TestShuffledCard::Search(const std::function<rules::DeckOrder()>& deal) {
  constexpr int mostTries = 50'000;
  const int least = NumberIn<int>(*bestValue);
  for (int failed = 0; failed < mostTries; ++failed) {
    rules::DeckOrder order = deal();
    bool isGood = true;
    // Ends at the first weak hand: if 10 is needed and the hands are worth 12, 9, 15 and 11, seats
    // 2 and 3 aren't looked at.
    for (int seat = 0; seat < 4 && isGood; ++seat) isGood = rules::HandValue(order, seat) >= least;
    if (!isGood) continue;
    // Counts only the failures before the hit, so success at the first try is logged as 0.
    log::Info("Find Hand In [" + std::to_string(failed) + "] Iteration");
    return Take(std::move(order));
  }
}

void TestShuffledCard::Take(rules::DeckOrder order) {
  // Replaces the whole record, so its round and chance go back to 0.
  current_ = {.cardsIndex = std::move(order)};
  GiveCard();
}

void TestShuffledCard::GiveCard() {
  // The cards are built anew below, so a swap that was only half done is given up.
  firstSelectIndex_ = none;
  for (int seat = 0; seat < 4; ++seat) {
    hands[seat]->DestroyChildren();
    players_[seat].cards.clear();
    for (const int index : rules::HandOf(current_.cardsIndex, seat)) {
      TestCard& card = Instantiate("devtools/test-card", hands[seat].Get()).Get<TestCard>();
      card.index = index;
      card.image->picture = CardFace(index, 0);
      card.cardBtn->tap.Add(*this, [this, &card] { Tap(card); });
      players_[seat].cards.push_back(card);
    }
    sumCards[seat]->text = std::to_string(rules::HandValue(current_.cardsIndex, seat));
  }
  // Sorting pauses between hands, so the previous run may still be going and would place the same
  // cards.
  sorting_.Stop();
  sorting_ = StartRoutine(Sort());
}

Routine TestShuffledCard::Sort() {
  for (TestPlayer& player : players_) {
    std::ranges::sort(player.cards, {}, [](const Ref<TestCard>& card) { return card->index; });
    co_await Seconds(0.1f);
    // Starts again at the origin for each hand: with an offset of (20, 0), its cards lie at 0, 20,
    // 40 and so on.
    Vec2 place;
    for (const Ref<TestCard>& card : player.cards) {
      card->GetObject().MoveFirst();
      card->GetObject().SetLocalPosition(place);
      place = place + cardPositionOffset;
    }
  }
}

// The first tap marks a card and the second swaps the two in the deck's order, which may move them
// between hands. Tapping the same card twice swaps it with itself, and the redrawing removes the
// mark.
void TestShuffledCard::Tap(TestCard& card) {
  card.image->color = veiled;
  if (firstSelectIndex_ == none) {
    firstSelectIndex_ = card.index;
    return;
  }
  rules::DeckOrder& order = current_.cardsIndex;
  std::iter_swap(std::ranges::find(order, firstSelectIndex_), std::ranges::find(order, card.index));
  GiveCard();
}

void TestShuffledCard::SaveShuffle() {
  int chance = 0;
  try {
    chance = NumberIn<int>(*chanceInput);
  } catch (const std::exception& error) {
    return log::Error(std::string("Invalid Chance,Err: ") + error.what());
  }
  if (chance < 0 || chance > 100) return log::Error("Invalid Chance");
  log::Guard("SaveShuffle", [&] {
    current_.chance = chance;
    // The file is read again and the deal added at its end. If reading throws, the lambda ends
    // before anything is written.
    std::vector<ShuffledCard> deals = ReadDeals(currentType);
    deals.push_back(current_);
    WriteDeals(currentType, deals);
    if (currentType == ShuffleCardType::Main) ShowInspectors(deals);
    if (currentType != ShuffleCardType::Offline) return;
    std::vector<rules::PreparedDeal> prepared;
    // PreparedDeal takes the chance first and has no round, unlike ShuffledCard.
    for (const ShuffledCard& deal : deals) prepared.push_back({deal.chance, deal.cardsIndex});
    SavePreparedDeals(std::move(prepared));
  });
}

void TestShuffledCard::ShowShuffle() {
  try {
    const auto index = NumberIn<std::uint32_t>(*indexInput);
    std::vector<ShuffledCard> deals = ReadDeals(currentType);
    // at() throws if the index is past the end, so the present deal is kept in that case.
    current_ = deals.at(index);
  } catch (const std::exception& error) {
    return log::Error(std::string("Invalid Index,Err: ") + error.what());
  }
  std::string cards;
  for (const int card : current_.cardsIndex) cards += (cards.empty() ? "" : "-") + std::to_string(card);
  log::Info("Shuffle Is [" + cards + "]");
  chanceInput->SetText(std::to_string(current_.chance));
  GiveCard();
}

void TestShuffledCard::SaveShuffles() {
  log::Guard("SaveShuffles", [this] {
    std::vector<ShuffledCard> deals = ReadDeals(ShuffleCardType::Main);
    const auto inspectors = shuffleCardInspectors->AllBelow<ShuffleCardInspector>();
    if (deals.empty()) return;
    // Rows and deals are matched only by their position, so with different counts the chances
    // could go to the wrong deals.
    if (deals.size() != inspectors.size()) return log::Error("Invalid Data");
    for (std::size_t i = 0; i < deals.size(); ++i) deals[i].chance = NumberIn<int>(*inspectors[i]->chance);
    // Comes after the loop, so this deal gets the chance in current_ and not the one typed in its
    // row.
    deals.at(NumberIn<std::uint32_t>(*indexInput)) = current_;
    WriteDeals(ShuffleCardType::Main, deals);
  });
}

// The rows must stay in the order of the deals, because SaveShuffles reads the chances back by
// position.
void TestShuffledCard::ShowInspectors(const std::vector<ShuffledCard>& deals) {
  shuffleCardInspectors->DestroyChildren();
  for (std::size_t i = 0; i < deals.size(); ++i) {
    auto& row = Instantiate("devtools/saved-deal", shuffleCardInspectors.Get()).Get<ShuffleCardInspector>();
    row.index->text = std::to_string(i);
    row.chance->SetText(std::to_string(deals[i].chance));
  }
}

}  // namespace veloria
