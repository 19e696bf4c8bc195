#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/Component.h"
#include "engine/sound/SoundClip.h"
#include "rules/TrickTable.h"

namespace veloria {

class Animation;
class Card;
class Particles;
class Player;
class Text;
class Translation;

// The table of all card games as it is seen, as part of UIManager: its seats, and cards on their way between them. It
// knows no rules. Routines last as long as what they show.
class CardTableView {
 public:
  Ref<Player> player01, player02, player03, player04;
  Ref<Object> mainDeckTable;  // cards come from here
  Ref<Text> mainDeckCount;
  Ref<Object> trickCards;  // the cards of the trick, in the order in which they were played
  Ref<Particles> cutSparks;
  Ref<Object> tmpPlaces;  // cards that only pass
  Ref<Object> yourTurn;   // the free place on the table
  Ref<Animation> tableNews;
  Ref<Translation> tableNewsText;
  Ref<Animation> swapPanel;

  int skin = 0;  // of the faces
  // While a saved game is played up to where it stood, nothing takes time or makes a sound.
  bool isSyncing = false;

  Player& Seat(int index) const;

  // Shows the table in the place of the menus.
  void TableInit();
  void ChangePage();
  // Whether the screen is covered meanwhile.
  bool IsChangingPage() const;
  // Seats the player and these of the computer players.
  void OfflinePlayersSetup(const std::vector<int>& playerIndexes);
  // Writes them, and the score of both teams, on a panel with the result.
  void ShowPlayersOn(const Object& result, std::array<int, 2> points) const;
  // Gives the turn to a seat, or to nobody.
  void ShowTurn(std::optional<int> seat);
  // A few words in the middle of the table that leave by themselves.
  void ShowTableNews(const std::string& en, const std::string& fa);

  // Deals cards to a seat. Only the player's own are seen.
  Routine SetupCards(int seat, rules::Cards cards);
  void ShowDeck(int cards);
  // Sorts the player's hand by suit and rank.
  void Sort(bool flips);
  // The other hands leave the table free.
  void TuckHands();
  // Lifts the cards of the player's hand that may be played and veils the others.
  void CheckAvaiableCards(const rules::Cards& playable);
  void SetCardsColor();
  void PutOnTable(const rules::CardPlayed& play);
  // Points out the card that led the trick, for whoever doesn't follow it.
  void PointOutLed();
  // The last card was a mighty one.
  void ShakeTable();
  // The trick goes to the seat that won it.
  Routine MoveWinnerCards(int seat);
  // How many tricks a seat has taken.
  void ShowTricks(int seat, int tricks);

  void ClearTable();
  void ClearHands();
  void ClearWinCardsPlace();

  // Waits, and sounds, but not while a saved game catches up.
  Routine Pause(float seconds);
  void Play(const Sound& sound) const;

  static void Describe(Type& type);

 protected:
  Card& NewCard(Object& parent, int index, bool isOpen) const;

 private:
  std::vector<Card*> TrickCards() const;

  int deckCount_ = 0;
};

}  // namespace veloria
