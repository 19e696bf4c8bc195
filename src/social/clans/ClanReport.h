#pragma once

#include "player/clans/Clan.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class ClanArms;
class RtlText;
class Text;
class Translation;

// A row in the report about a clan member: one of their duels against a member of another clan.
class DuelHistory : public Component {
 public:
  struct War {
    WarsPlayer players;
    std::string member;
  };
  Ref<RtlText> player1Name, player2Name;
  Ref<ClanArms> player1Clan, player2Clan;
  Ref<Text> player1Score, player2Score;
  Ref<Object> winObj, loseObj, tieObj, mercyObj, boosterObj;

  void SetData(const War& war);
  static void Describe(Type& type);
};
class DuelHistoryList : public PooledList<DuelHistory::War, DuelHistory> {};

// A report of what a member has done for their clan, today or in the season.
class ClanReport : public Component {
 public:
  Ref<Translation> title;
  Ref<Text> winCountReportPanel, loseCountReportPanel, cupReportPanel;
  Ref<Object> noReport;
  Ref<Object> history;
  Ref<DuelHistoryList> reportGrid;

  // Asks the server for the report about the clan member whose menu was opened last. `action` is "daily_report" or
  // "season_report".
  static void Ask(const char* action);

  static void Describe(Type& type);

 private:
  void InitMemberReport(const MemberReport& report);
};

}  // namespace veloria
