#pragma once

#include <string>

#include "base/Json.h"

namespace veloria {

// What the player owns and has done, as it is stored and uploaded. Economy has the rules for gaining and paying.
class Balances {
 public:
  int Coin() const { return Read("coin", 500); }
  void SetCoin(int value) { Write("coin", value); }
  int Ticket() const { return Read("gem", 50); }
  void SetTicket(int value) { Write("gem", value); }
  int TicketDonate() const { return Read("ticket_donate"); }  // a currency of its own
  void SetTicketDonate(int value) { Write("ticket_donate", value); }
  int TicketBlock() const { return Read("ticket_blocked"); }  // held by a running bid
  void SetTicketBlock(int value);
  int Lucky() const { return Read("lucky", 5); }
  void SetLucky(int value) { Write("lucky", value); }

  int Level() const { return Read("level", 1); }
  void SetLevel(int value) { Write("level", value); }
  int ScoreOnline() const { return Read("score_online"); }  // cups of the leaderboard
  void SetScoreOnline(int value) { Write("score_online", value); }

  // Games, over all modes.
  int WinCount() const { return Read("wincount"); }
  void SetWinCount(int value);
  int LoseCount() const { return Read("losecount"); }
  void SetLoseCount(int value);
  // Hands lost since luck helped last; for this device alone.
  int LoseNum() const { return Read("losenum"); }
  void SetLoseNum(int value);
  // Games by mode: records of numbers.
  Json WinOffline() const { return ReadRecord("win_offline"); }
  void SetWinOffline(const Json& wins) { WriteRecord("win_offline", wins); }
  Json WinOnline() const { return ReadRecord("win_online"); }
  void SetWinOnline(const Json& wins) { WriteRecord("win_online", wins); }
  Json LoseOffline() const { return ReadRecord("lose_offline"); }
  void SetLoseOffline(const Json& losses) { WriteRecord("lose_offline", losses); }
  Json LoseOnline() const { return ReadRecord("lose_online"); }
  void SetLoseOnline(const Json& losses) { WriteRecord("lose_online", losses); }

  // What achievements count.
  int Hkot() const { return Read("hakem_kot"); }  // hands won by kot
  void SetHkot(int value) { Write("hakem_kot", value); }
  int Predict() const { return Read("achievement_predict"); }
  void SetPredict(int value) { Write("achievement_predict", value); }
  int Donation() const { return Read("achievement_donation"); }
  void SetDonation(int value) { Write("achievement_donation", value); }
  int Varzan() const { return Read("achievement_varzan"); }  // games with newcomers
  void SetVarzan(int value) { Write("achievement_varzan", value); }

  // Changes that were paid for; the next one costs more.
  int NameChange() const { return Read("new_name_change"); }
  void SetNameChange(int value) { Write("new_name_change", value); }
  int BioChange() const { return Read("bio_change"); }
  void SetBioChange(int value) { Write("bio_change", value); }
  std::string CityNameChange() const;
  void SetCityNameChange(const std::string& counts);

 private:
  static int Read(const char* key, int fallback = 0);
  static void Write(const char* key, int value);
  // A record that can't be read counts as empty.
  static Json ReadRecord(const char* key);
  static void WriteRecord(const char* key, const Json& record);
};

}  // namespace veloria
