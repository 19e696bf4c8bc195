/*
 * Builds hands and tables directly and checks which trump or card the computer player picks from
 * them. Trumps are asked for through AiChooseTrump, which gets only a hand, and through
 * MoveInRoom, which gets a whole Game and may also name special kinds of trump. Each case of the
 * table goes through both AiPlayCard and MatchPlayer, with a second expected card where the two
 * differ. The last test plays a real trick first, so that the lead is chosen from a state that
 * Game itself has built.
 */
#include "games/hokm/rules/ComputerPlayer.h"

#include "games/hokm/rules/MatchPlayer.h"
#include "tests/games/rules/Fixture.h"

namespace veloria::rules::hokm {
namespace {

TEST(HokmComputerPlayer, NamesTheSuitItHoldsMostOf) {
  EXPECT_EQ(AiChooseTrump(ReadCards("D2 PA P3 P4 K5")), Trump::Pik);
  // If the computer player has two equally good suits, it chooses the later one as the trump.
  EXPECT_EQ(AiChooseTrump(ReadCards("K2 D3 GA D4 K5")), Trump::Khesht);
}

TEST(HokmComputerPlayer, NamesWhatItsHandIsBestForInARoom) {
  // Enters the trump phase without a deal, so seat 0 holds just the cards given here and the other
  // hands stay empty.
  const auto trump = [](const char* hand, Settings settings = {}) {
    Game game(settings);
    game.table.phase = Phase::Trump;
    game.hands[0] = ReadCards(hand);
    Random random;
    return std::get<ChooseTrump>(MoveInRoom(game, 0, true, random)).trump;
  };
  EXPECT_EQ(trump("K2 DK PA DA K5"), Trump::Del);
  EXPECT_EQ(trump("K2 DK K4 DA K3"), Trump::Khesht) << "length counts more";
  // Four low cards of one suit make Pik the best ordinary trump. Where special kinds are allowed,
  // Naras is better still, because there the lowest card of the suit led takes the trick.
  constexpr const char* low = "P5 P4 P3 P2 GQ";
  EXPECT_EQ(trump(low), Trump::Pik);
  EXPECT_EQ(trump(low, {.haveModes = true}), Trump::Naras);
  EXPECT_EQ(trump(low, {.seats = 2, .haveModes = true}), Trump::Pik) << "most cards of a duel are still to come";
  // Two cards in each of two suits are short for a trump, but Kings are strong under Saras, where
  // the Ace ranks below them. Four high cards of one suit, as in the next hand, still make an
  // ordinary trump.
  EXPECT_EQ(trump("PK PQ DK DQ G4", {.haveModes = true}), Trump::Saras);
  EXPECT_EQ(trump("PA PK PQ P9 G4", {.haveModes = true}), Trump::Pik);
}

// One situation and the card that it must lead to. Fields left out at the end keep their defaults,
// so a plain case needs only four strings. The first number in tricks belongs to the side of seats
// 0 and 2: with {6, 2} it lacks one trick to the usual 7, and with {4, 0} one to a tricksToWin of
// 5.
struct Case {
  const char* why;
  const char* hand;
  // The cards that the others have already played in this trick; the computer player has seat 0 and plays next.
  const char* trick;
  const char* card;
  const char* played = "";  // the cards that were played in earlier tricks
  std::array<int, 2> tricks{};
  const char* friendBreak = "";  // one card of each suit that the computer player's partner has run out of
  const char* opponentBreak = "";
  const char* online = nullptr;  // the card that the computer plays at online tables, if it is a different one there
  int tricksToWin = 7;
};

// Hands in the card game Hokm, and the card that the computer player must play from each. The trump suit is always
// Khesht.
constexpr Case cases[] = {
    {"only trumps late: the highest", "K2 K9 KQ", "", "KQ", "", {3, 3}, "", "", "K2"},
    {"an Ace can wait", "D3 PA", "", "D3", "", {}, "", "", "PA"},
    {"the King when its Ace is gone", "D3 PK", "", "PK", "PA"},
    {"no King before its Ace", "D3 PK", "", "D3", "P4"},
    {"the partner can cut Gishniz", "D3 G9 PK", "", "G9", "", {}, "G2"},
    {"but so can the others", "D3 G9 PK", "", "D3", "", {}, "G2", "G2"},
    {"the lowest of a suit that nobody cuts", "D3 D4 P5 P6 G7 G9", "", "P5", "", {}, "", "D2"},
    {"many trumps: the second highest", "K2 K3 K4 K9 KQ KA D2", "", "KQ", "", {}, "", "", "KA"},

    {"a cut trick: the lowest", "D3 DA", "DQ K2", "D3"},
    {"last, theirs: the cheapest winner", "D3 DQ DK DA", "DJ D2 D4", "DQ"},
    {"last, theirs, no winner: the lowest", "D3 D5", "DJ D2 D4", "D3"},
    {"last, ours: the lowest", "D3 DA", "D2 DJ D4", "D3"},
    {"third, theirs: the highest", "D3 DQ DA", "D5 D9", "DA"},
    {"third, theirs, no winner: the lowest", "D3 D8", "D5 D9", "D3"},
    {"third, the partner's King stands: spare the Ace", "D3 DA", "DK D9", "D3"},
    {"second with a King: keep it back", "D3 D9 DK", "D5", "D9"},
    {"second with the Ace: take it", "D3 D9 DA", "D5", "DA"},
    {"third, trump led by the partner: a middle one", "K3 K9 KA", "K5 K4", "K9"},

    {"void, last, ours: throw away", "P3 K2", "D2 DJ D4", "P3"},
    {"void without trumps: the lowest", "P9 G3", "D2", "G3"},
    {"void, theirs by a trump: the lowest that beats it", "P3 K4 K9 KQ", "D2 K5", "K9"},
    {"void, their trump is too high: throw away", "P3 K4", "D2 K5", "P3"},
    {"void, second, a young low suit: leave it to the partner", "P3 K4 KA", "D5", "P3"},
    {"the same in the last tricks: the highest trump", "P3 K4 KA", "D5", "KA", "", {6, 2}, "", "", "P3"},
    {"the same where five tricks win", "P3 K4 KA", "D5", "KA", "", {4, 0}, "", "", "P3", 5},
    {"void, second, a high card: cut low", "P3 K4 KA", "DQ", "K4"},
    {"void, third, the partner's Ace stands: throw away", "P3 K4 KA", "DA D2", "P3"},
    {"void, third, the partner's ten stands: cut low", "P3 K4 KA", "D10 D2", "K4"},
};

TEST(HokmComputerPlayer, PlaysLikeASensiblePerson) {
  for (const Case& c : cases) {
    TrickTable table;
    table.trump = Trump::Khesht;
    table.tricks = c.tricks;
    table.tricksToWin = c.tricksToWin;
    table.played = ReadTrick(c.played, 1);
    // Picks the first seat so that the trick ends at seat 3 and seat 0 is next: two cards come
    // from seats 2 and 3, three from seats 1 to 3. The partner is seat 2.
    table.trick = ReadTrick(c.trick, 4 - static_cast<int>(ReadCards(c.trick).size()));
    // The table counts the cards of the current trick as played too, so they must be in both
    // lists.
    table.played.insert(table.played.end(), table.trick.begin(), table.trick.end());
    // Only the suit of each card is used: "G2" marks Gishniz, and its value means nothing.
    for (Card card : ReadCards(c.friendBreak)) table.memory[0].friendBreak[static_cast<int>(card.suit)] = true;
    for (Card card : ReadCards(c.opponentBreak)) table.memory[0].opponentBreak[static_cast<int>(card.suit)] = true;
    Random random;
    EXPECT_EQ(ToString(AiPlayCard(table, 0, ReadCards(c.hand), random)), c.card) << c.why;
    const Cards hand = ReadCards(c.hand);
    // Without a card of its own for online tables, a case expects the same from both players. From
    // "K2 K9 KQ" at 3:3, AiPlayCard must lead KQ, but MatchPlayer K2.
    EXPECT_EQ(ToString(MatchPlayer(table, 0, hand, random).Choose()), c.online ? c.online : c.card) << c.why;
  }
}

TEST(HokmComputerPlayer, LeadsATrumpWhenThePartnerAskedForThem) {
  Game game({}, 2);
  game.Deal(FullDeck());
  game.Apply(2, ChooseTrump{Trump::Pik});
  // The hands are replaced only after the choice of the trump, because that choice deals the
  // remaining cards into them.
  game.hands = {ReadCards("D3 D9 P4 P5"), ReadCards("D4 D5 P6 P7"), ReadCards("D6 D7 P2 P8"), ReadCards("D8 PA P9 PK")};
  for (const char* card : {"P2", "P9", "P5", "P7"}) game.Apply(game.table.turn, PlayCard{ReadCard(card)});
  Random random;
  // Seat 3 has won the trick with P9, so it isn't the turn of seat 0 or 1. AiPlayCard is therefore
  // asked directly, as Apply refuses a move out of turn. Seat 0 returns the trump that its
  // partner, seat 2, led; seat 1 plays against seat 2 and must not.
  EXPECT_EQ(ToString(AiPlayCard(game.table, 0, game.hands[0], random)), "P4");
  EXPECT_NE(ToString(AiPlayCard(game.table, 1, game.hands[1], random)), "P6");
}

}  // namespace
}  // namespace veloria::rules::hokm
