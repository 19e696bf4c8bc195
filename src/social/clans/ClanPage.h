#pragma once

#include "models/room/Players.h"
#include "player/clans/Clans.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Bar;
class ClanArms;
class ClanStoneSigns;
class Image;
class RtlText;
class Text;
class Translation;

// A member of a clan: their name and looks, their role, and what they have done for the clan.
struct ClansMember {
  ClanMember info;
  MemberData data;

  const std::string& Id() const { return data.clientId; }
  models::RoomOnlinePlayer Seat() const;
};
std::vector<ClansMember> MembersOf(const Clan& clan);

// A member's row in the list.
class ClanMemberObj : public Component {
 public:
  Ref<Object> creatorIcon, adminIcon, duellerIcon;
  Ref<Text> donate, clanWarScore, warCount;

  void SetData(const ClansMember& member);
  void ShowMenu();
  static void Describe(Type& type);

 private:
  ClansMember member_;
};
class ClanMemberList : public PooledList<ClansMember, ClanMemberObj, &ClansMember::Id> {};

// The page of the clan that was chosen. On the page of their own clan players give tickets, chat and play duels; other
// clans can be joined.
class ClanPage : public Component {
 public:
  Ref<ClanArms> flag;
  Ref<ClanStoneSigns> stones;
  Ref<RtlText> nameText, bio;
  Ref<Text> level, capacity, cup, clanDonate;
  // The labels that tell how many duels the clan has played today, and how many it may play.
  std::vector<Ref<Text>> wars;
  Ref<Object> duels;  // the text about the clan's duels, shown on the pages of other clans
  Ref<Image> clanDonateGoal;
  Ref<Translation> goalText;
  Ref<Bar> donateProgressBar;
  Ref<ClanMemberList> members;
  Ref<Translation> joinLevel;  // on the button for joining: from which player level on the clan takes members
  Ref<Object> subBtn, donateBtn, leaveBtn, clanSetting, chatBtn, voiceBtn, inClanWarBtn, clanShop;

  void Fill();
  // Shows the honour cups that the clan has won.
  void OpenClanChamberOfHonorPanel();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowGoal(const Clan& clan, bool isOwn);

  bool isOwn_ = false;  // whether the clan on this page was the player's own when the page was last updated
  std::string shownClan_;
};

}  // namespace veloria
