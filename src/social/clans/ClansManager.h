#pragma once

#include <functional>

#include "clans/Clans.h"
#include "engine/Component.h"
#include "maps/OnlineDoor.h"

namespace veloria {

class Chat;
class ClansScreen;

// All that the player does with clans: loading them, founding, joining, admitting and leaving, and the way to their
// screens. What is known of clans lies in `Clans`; each page has a component of its own.
class ClansManager : public Component {
 public:
  static inline Ref<ClansManager> instance;

  Clan selectedClan;          // the clan whose page is shown
  MemberData selectedMember;  // the member whose menu was opened last
  // Lets developers try out private duels while a season is played.
  bool isInClanWar = false;

  void Init();
  void ClearClanWar();
  // The price of a new clan, in tickets.
  static int Clan_Price();

  // --- Ways in ---
  // Opens the clans. Called when the player taps their tab below the main screens.
  void GetClans();
  void GetClans(bool refresh, bool myClan);
  void ShowClans();
  void ShowMyClan();
  // Hides the list of clans and the clan's page, so that a scene can show something else in their place.
  void ShowVirarad();
  // Shows the clan that the player has tapped, in the list or in a profile.
  void ShowMembers(const Clan& clan, Ref<Object> profile = {});

  // --- Rules of all clans ---
  void GetClanRules(std::function<void()> onDone);
  void OpenClansRulePanel();
  void CreateClanPanel();

  // --- Members ---
  void CreateClan(const std::string& name, int flag);
  void SendJoinRequest();
  // Shows the rules of the clan whose page is open; players who want to join accept them there.
  void showClanRules();
  void SubmitClanRule();
  void SubscribeClient(const std::string& id);
  void LeaveClan();
  // Offers to make a talk room for the clan. Its chat will have a link to the room, and so will the chat of the
  // player's level.
  void OnClickCreateClanZoruZada();
  // Tells the members of the clan that the talk room is open.
  void AnnounceZoruZada(const std::string& roomId, const std::string& roomName);
  // Tells the members of the clan that the player is waiting for them at a table.
  void AnnounceTable(const std::string& roomId);
  // Sends a notification to all members, one a second. Start this as a routine.
  Routine SendMessageToClanFriends(std::string title, std::string msg);

  // Opens a page by its name: "chat" is the template clans/chat.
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
