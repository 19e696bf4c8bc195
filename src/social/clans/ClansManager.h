#pragma once

#include <functional>

#include "engine/Component.h"
#include "games/maps/OnlineDoor.h"
#include "player/clans/Clans.h"

namespace veloria {

class Chat;
class ClansScreen;

// Everything that the player does with clans: founding, joining and leaving them, accepting new members, and opening
// the clans' screens. The class `Clans` holds the data.
class ClansManager : public Component {
 public:
  static inline Ref<ClansManager> instance;

  Clan selectedClan;          // the clan whose page is shown
  MemberData selectedMember;  // the clan member whose menu the player opened last
  // Allows developers to try out duels between members of one clan during a season, when players can't play them.
  bool isInClanWar = false;

  void Init();
  void ClearClanWar();
  // The price of a new clan, in tickets.
  static int Clan_Price();

  // --- Ways in ---
  // Opens the screen of the clans. Called when the player taps its tab in the main menu.
  void GetClans();
  void GetClans(bool refresh, bool myClan);
  // Load the clans again; then one shows the player's own clan, the other the list.
  void ReloadOwnClan() { GetClans(true, true); }
  void ReloadClans() { GetClans(true, false); }
  void ShowClans();
  void ShowMyClan();
  // Hides the list of clans and the page of the clan, so that another screen can be shown.
  void ShowVirarad();
  // Opens the page of the clan that the player has tapped, in the list or in a profile.
  void ShowMembers(const Clan& clan, Ref<Object> profile = {});

  // --- Rules of all clans ---
  void GetClanRules(std::function<void()> onDone);
  void OpenClansRulePanel();
  void CreateClanPanel();

  // --- Members ---
  void CreateClan(const std::string& name, int flag);
  void SendJoinRequest();
  // Shows the rules of the clan whose page is open; players who want to join accept the rules there.
  void showClanRules();
  void SubmitClanRule();
  void SubscribeClient(const std::string& id);
  void LeaveClan();
  // Offers the player to open a talk room for their clan. The clan's members, and players of the same level, then get a
  // link to the room in their chats.
  void OnClickCreateClanZoruZada();
  // Sends the clan's members a notification that the talk room is open.
  void AnnounceZoruZada(const std::string& roomId, const std::string& roomName);
  // Notifies the clan's members that the player is waiting for them at a game's table.
  void AnnounceTable(const std::string& roomId);
  // Sends a notification to all members of the clan, one per second. Start this function as a routine.
  Routine SendMessageToClanFriends(std::string title, std::string msg);

  // Opens one of the clans' windows by its name. For example "chat" opens the window from the template clans/chat.
  void OpenPage(const std::string& name);
  void OpenChat();

  // Asks the server to raise the clan's level when its members have given enough tickets.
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
