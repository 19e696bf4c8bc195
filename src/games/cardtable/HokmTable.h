#pragma once

#include <optional>

#include "engine/Routine.h"
#include "engine/Type.h"
#include "rules/hokm/OfflineDeal.h"

namespace veloria {

class Card;
struct SavedHokm;
namespace models {
struct OfflineRoomMetaData;
struct OfflineRoomRoundData;
}  // namespace models

// Hokm against computer players, as part of GameManager. The rules hold the game; this lets its moves happen one after
// the other, each with its time, and shows them. All of it is one routine, so that stopping that one stops everything.
class HokmTable {
 public:
  // Begins at the table that the start has set.
  void StartGameRound();
  // Plays a saved game up to where it stood, and goes on.
  void ResumeHokm(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round);
  // Stops the game and clears the table.
  void ResetHokm();

  // The player's own moves.
  bool PlayHokmCard(Card& card);
  void ChoiceHokm(int suit);

  const rules::hokm::Game& GetHokm() const { return game_; }

  static void Describe(Type& type);

 private:
  Routine NewGame(std::vector<rules::Play> draws);
  Routine CatchUp(SavedHokm saved);
  // From whatever the game asks for now to its end.
  Routine PlayOn();
  Routine DistributeCard();
  Routine MoveSeat(int seat);
  Routine LetPlayerChoose();

  // Keeps the new state, then shows how it came about.
  Routine Happen(rules::hokm::Events events);
  void Count(const rules::hokm::Events& events);
  void SaveHokm() const;
  Routine Show(rules::hokm::Events events);
  Routine EndDeal();
  Routine EndHand(rules::hokm::HandEnded hand);

  rules::Cards NewDeck();
  // New players have one, and those who brought their luck.
  bool HasPreparedDeal() const;
  rules::hokm::Favour GetFavour() const;

  rules::hokm::Game game_;
  rules::Cards deck_;  // the order in which this hand is dealt
  rules::hokm::OfflineDealer dealer_;
  std::optional<rules::hokm::Move> chosen_;  // by the player, for his turn
  std::array<int, 4> seatTricks_{};
  RoutineHandle playing_;
};

}  // namespace veloria
