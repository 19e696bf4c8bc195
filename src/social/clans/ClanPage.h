#pragma once

#include "clans/Clans.h"
#include "lists/PooledList.h"
#include "models/room/Players.h"

namespace veloria {

class Bar;
class ClanArms;
class ClanStoneSigns;
class Image;
class RtlText;
class Text;
class Translation;

// Somebody in a clan: how others see him, and what he does there.
struct ClansMember {
  ClanMember info;
  MemberData data;

  const std::string& Id() const { return data.clientId; }
  models::RoomOnlinePlayer Seat() const;
};
std::vector<ClansMember> MembersOf(const Clan& clan);

// A member's line.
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
class ClanMembersController : public PooledList<ClansMember, ClanMemberObj, &ClansMember::Id> {};

// The page of the clan that was chosen. On their own one members give, talk and duel; others can be joined.
class ClanPage : public Component {
 public:
  Ref<ClanArms> flag;
  Ref<ClanStoneSigns> stones;
  Ref<RtlText> nameText, bio;
  Ref<Text> level, capacity, cup, clanDonate;
  std::vector<Ref<Text>> wars;  // fought today, of those that it may
  Ref<Object> duels;            // tells of them where there is no key
  Ref<Image> clanDonateGoal;
  Ref<Translation> goalText;
  Ref<Bar> donateProgressBar;
  Ref<ClanMembersController> members;
  Ref<Object> subBtn, donateBtn, leaveBtn, clanSetting, chatBtn, voiceBtn, inClanWarBtn, clanShop;

  void Fill();
  // The honour cups that the clan has won.
  void OpenClanChamberOfHonorPanel();

  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowGoal(const Clan& clan, bool isOwn);

  bool isOwn_ = false;  // when it was filled
  std::string shownClan_;
};

}  // namespace veloria
