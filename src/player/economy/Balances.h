#pragma once

#include <string>

#include "base/Json.h"

namespace veloria {

// The player's coins, tickets, cups and other counters, as they are stored and uploaded. `Economy` has the rules for
// gaining and paying.
class Balances {
 public:
  static int Coin() { return Read("coin", 500); }
  static void SetCoin(int value) { Write("coin", value); }
  static int Ticket() { return Read("gem", 50); }
  static void SetTicket(int value) { Write("gem", value); }
  static int TicketDonate() { return Read("ticket_donate"); }  // tickets for donations, a separate currency
  static void SetTicketDonate(int value) { Write("ticket_donate", value); }
  // Tickets that are held by the player's bid in an auction.
  static int TicketBlock() { return Read("ticket_blocked"); }
  static int Lucky() { return Read("lucky", 5); }
  static void SetLucky(int value) { Write("lucky", value); }

  static int Level() { return Read("level", 1); }
  static void SetLevel(int value) { Write("level", value); }
  // The player's cups, which decide on their rank in the leaderboard.
  static int ScoreOnline() { return Read("score_online"); }
  static void SetScoreOnline(int value) { Write("score_online", value); }

  // How many games the player has won and lost in all.
  static int WinCount() { return Read("wincount"); }
  static void SetWinCount(int value) { Write("wincount", value); }
  static int LoseCount() { return Read("losecount"); }
  static void SetLoseCount(int value) { Write("losecount", value); }
  // How many hands the player has lost since the game last dealt them better cards on purpose. Only this device knows
  // this number.
  static int LoseNum() { return Read("losenum"); }
  static void SetLoseNum(int value);
  // How many games the player has won and lost on each game map, as JSON records. Offline and online games are counted
  // separately.
  static Json WinOffline() { return ReadRecord("win_offline"); }
  static void SetWinOffline(const Json& wins) { WriteRecord("win_offline", wins); }
  static Json WinOnline() { return ReadRecord("win_online"); }
  static void SetWinOnline(const Json& wins) { WriteRecord("win_online", wins); }
  static Json LoseOffline() { return ReadRecord("lose_offline"); }
  static void SetLoseOffline(const Json& losses) { WriteRecord("lose_offline", losses); }
  static Json LoseOnline() { return ReadRecord("lose_online"); }
  static void SetLoseOnline(const Json& losses) { WriteRecord("lose_online", losses); }

  // Each of these numbers tells how often the player has done something for which there is an achievement.
  static int Hkot() { return Read("hakem_kot"); }
  static void SetHkot(int value) { Write("hakem_kot", value); }
  static int Predict() { return Read("achievement_predict"); }
  static void SetPredict(int value) { Write("achievement_predict", value); }
  static int Donation() { return Read("achievement_donation"); }
  static void SetDonation(int value) { Write("achievement_donation", value); }
  static int Varzan() { return Read("achievement_varzan"); }  // games that the player has played with newcomers
  static void SetVarzan(int value) { Write("achievement_varzan", value); }

  // How often the player has paid for changing their name, the text on their profile, or a city's name. Each further
  // change costs more.
  static int NameChange() { return Read("new_name_change"); }
  static void SetNameChange(int value) { Write("new_name_change", value); }
  static int BioChange() { return Read("bio_change"); }
  static void SetBioChange(int value) { Write("bio_change", value); }
  static std::string CityNameChange();
  static void SetCityNameChange(const std::string& counts);

 protected:
  static void Write(const char* key, int value);

 private:
  static int Read(const char* key, int fallback = 0);
  // Reads a record from the preferences. If that is impossible, the record is empty.
  static Json ReadRecord(const char* key);
  static void WriteRecord(const char* key, const Json& record);
};

}  // namespace veloria
