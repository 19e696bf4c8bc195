#pragma once

#include <functional>

#include "clans/Clans.h"
#include "engine/Component.h"
#include "maps/OnlineDoor.h"

namespace veloria {

class Chat;
class ClansScreen;

// The player's side of clans: loading them, founding, joining, admitting and leaving, and the way to their screens.
// What is known of clans lies in `Clans`; each page has a component of its own.
class ClansManager : public Component {
 public:
  static inline Ref<ClansManager> instance;

  Clan selectedClan;          // the one whose page is shown
  MemberData selectedMember;  // the one whose menu was opened last
  // For trying out private duels while a season is played. Only developers have it.
  bool isInClanWar = false;

  void Init();
  void ClearClanWar();
  // In tickets.
  static int Clan_Price();

  // --- Ways in ---
  // The tab below the main screens.
  void GetClans();
  void GetClans(bool refresh, bool myClan);
  void ShowClans();
  void ShowMyClan();
  // Leaves the screen free for what a scene puts there.
  void ShowVirarad();
  // A tap on a clan, wherever it stands: in the list, or in a profile.
  void ShowMembers(const Clan& clan, Ref<Object> profile = {});

  // --- Rules of all clans ---
  void GetClanRules(std::function<void()> onDone);
  void OpenClansRulePanel();
  void CreateClanPanel();

  // --- Members ---
  void CreateClan(const std::string& name, int flag);
  void SendJoinRequest();
  // The rules of the clan that is shown; somebody who wants to join accepts them there.
  void showClanRules();
  void SubmitClanRule();
  void SubscribeClient(const std::string& id);
  void LeaveClan();
  // Offers a room to talk in, to which the clan's chat and that of his level lead.
  void OnClickCreateClanZoruZada();
  // Such a room has begun.
  void AnnounceZoruZada(const std::string& roomId, const std::string& roomName);
  // The player waits there for somebody of their clan.
  void AnnounceTable(const std::string& roomId);
  // Pushes a message to all members, one a second. Start it as a routine.
  Routine SendMessageToClanFriends(std::string title, std::string msg);

  // "chat" is the template clans/chat.
  void OpenPage(const std::string& name);
  void OpenChat();

  // Asks for the next level when enough was given for it.
  void ClanLevelUp();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void AskToJoin();
  void MakeZoruZada(const OnlineGameModeInfo& map);
  void ShowRulesOfAll();
  void ShowRules(const std::string& text, bool isForJoining);
  ClansScreen& Screen();

  std::string clansRule_;
  bool hasClansRule_ = false;
  bool isClanRulesInJoin_ = false;
  bool canSendZoruZadaRoomNotificationInClanChat_ = false;
  OwnRoom zoruZada_;
};

}  // namespace veloria
