/*
 * Fetches a member's report for the day or the season and shows it with a row for each duel. Ask
 * works on the member and clan selected in ClansManager, so both must be set first. When the
 * answer arrives, it is read into a MemberReport, and InitMemberReport fills the page and adds the
 * member's id to each duel. DuelHistory::SetData needs that id to tell a win from a loss.
 */
#include "social/clans/ClanReport.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "social/clans/ClanPage.h"
#include "social/clans/ClanRequests.h"
#include "social/clans/ClansManager.h"
#include "social/clans/ClansScreen.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(DuelHistory)
VELORIA_COMPONENT(DuelHistoryList)
VELORIA_COMPONENT(ClanReport)

void DuelHistory::Describe(Type& type) {
  VELORIA_FIELDS(DuelHistory, player1Name, player1Clan, player1Score, player2Name, player2Clan, player2Score, winObj,
                 loseObj, tieObj, mercyObj, boosterObj);
}

void DuelHistory::SetData(const War& war) {
  const auto& [p1, p2, result] = war.players;
  const auto showClan = [](ClanArms& arms, const std::string& id) {
    const Clan* clan = Clans::Find(id);
    // Hides the flag beside a player of this duel if the player's clan no longer exists, or if it was a computer player
    // without a clan.
    arms.GetObject().SetActive(clan != nullptr);
    if (clan) arms.Show(clan->flagIndex, clan->borderIndex);
  };
  showClan(*player1Clan, p1.clanId);
  showClan(*player2Clan, p2.clanId);
  player1Name->text = p1.name;
  player2Name->text = p2.name;
  player1Score->text = std::to_string(p1.score);
  player2Score->text = std::to_string(p2.score);
  // Whether the clan's member has left the duel before its end. Then the duel counts as lost, even if the computer has
  // won it in their place.
  const bool isForfeit = result == "Left";
  // The lead is seen from the reported member's side. If they are the second player and the score
  // is 3 to 5, it is 5 - 3 = 2, a win. After a forfeit it is -1 whatever the scores are. An id
  // that doesn't match the first player is taken to be the second.
  const int lead = isForfeit ? -1 : p1.id == war.member ? p1.score - p2.score : p2.score - p1.score;
  winObj->SetActive(lead > 0);
  loseObj->SetActive(lead < 0);
  tieObj->SetActive(lead == 0);
  // This sign and the next one appear in addition to the win, loss or tie.
  mercyObj->SetActive(result == "Mercy");
  boosterObj->SetActive(result == "Booster");
}

void ClanReport::Describe(Type& type) {
  VELORIA_FIELDS(ClanReport, title, winCountReportPanel, loseCountReportPanel, cupReportPanel, noReport, history,
                 reportGrid);
}

void ClanReport::Ask(const char* action) {
  // Static, because clans::Ask gets pointers to these texts and the request can end after this
  // method has returned.
  static const Words failedDay{.fa = clans::tryAgain, .en = "The day's report couldn't be loaded"};
  static const Words failedSeason{.fa = clans::tryAgain, .en = "The season's report couldn't be loaded"};
  ClansManager& manager = *ClansManager::instance;
  const std::string id = manager.selectedMember.clientId;
  const std::vector<ClansMember> members = MembersOf(manager.selectedClan);
  const auto member = std::ranges::find(members, id, [](const ClansMember& one) { return one.data.clientId; });
  // Sends no request if the selected member isn't in the selected clan.
  if (member == members.end()) return;
  // Any action other than "daily_report" gets the season's title and error text.
  const bool isDay = std::string_view(action) == "daily_report";
  // The callback holds its own copy of the member, since the list it was found in is gone by the
  // time the server answers.
  clans::Ask(
      action, {.requestId = id, .clanId = manager.selectedClan.clanId},
      [isDay, member = *member, &manager](const std::string& answer) {
        if (answer == "no season found") {
          return Tell({.fa = "فصلی در جریان نیست", .en = "There is no season currently"});
        }
        log::Guard("clan report", [&] {
          // Read before the page is touched: if this throws, the page keeps its old content and
          // isn't opened.
          const MemberReport report = MemberReport::Read(answer);
          Object& page = Panels::Page("clans/report");
          page.Get<BasePlayer>().PlayerSetup(member.Seat(), {});
          page.Get<ClanReport>().title->Set(
              {.fa = isDay ? "گزارش روز" : "گزارش فصل", .en = isDay ? "Today's report" : "Season's report"});
          page.Get<ClanReport>().InitMemberReport(report);
          // The menu stays open while the request runs and closes only when there is a report to
          // show in its place.
          if (Object& menu = Panels::Page("clans/member"); menu.IsActive()) UIManager::instance->ClosePanel(menu);
          manager.OpenPage("report");
        });
      },
      isDay ? &failedDay : &failedSeason);
}

void ClanReport::InitMemberReport(const MemberReport& report) {
  winCountReportPanel->text = std::to_string(report.winCount);
  loseCountReportPanel->text = std::to_string(report.loseCount);
  cupReportPanel->text = FormatInteger(report.finalScore);
  // Exactly one of the two is visible: the note for a report without duels, or the list.
  noReport->SetActive(report.warsPlayers.empty());
  history->SetActive(!report.warsPlayers.empty());
  std::vector<DuelHistory::War> wars;
  for (const WarsPlayer& war : report.warsPlayers) {
    // Each row carries the member's id, because a WarsPlayer names two players without saying whom
    // the report is about.
    wars.push_back({war, ClansManager::instance->selectedMember.clientId});
  }
  reportGrid->LoadData(std::move(wars));
}

}  // namespace veloria
