#pragma once

#include "player/clans/Clans.h"
#include "ui/Panels.h"
#include "ui/lists/PooledList.h"

namespace veloria {

class Button;
class Image;
class RtlText;
class Text;
class Toggle;

// The flag of a clan, shown within a border.
class ClanArms : public Component {
 public:
  Ref<Image> flag;
  Ref<Image> border;

  void Show(int flagIndex, int borderIndex);
  static void Describe(Type& type);
};

// Shows which stones are active for the player's own clan, that is, which advantages it has now; for other clans
// nothing is shown.
class ClanStoneSigns : public Component {
 public:
  std::vector<Ref<Object>> signs;  // one symbol for each advantage that a clan can buy, shown while the clan has it

  void Show(const Clan& clan);
  static void Describe(Type& type);
};

// A clan as a row in a list, and in profiles.
class ClanObj : public Component {
 public:
  Ref<ClanArms> flag;
  Ref<ClanStoneSigns> stones;
  Ref<RtlText> nameText;
  Ref<Text> level;
  Ref<Text> capacity;
  Ref<Text> cup;
  Ref<Text> index;
  Ref<RtlText> bio;
  Ref<Object> own;  // in the list of clans: the highlight that marks the player's own clan

  // Shows the clan with its rank, counted from 1; 0 shows no rank.
  void Init(const Clan& clan, int rank);
  void SetData(const std::pair<int, Clan>& clan) { Init(clan.second, clan.first); }
  void ShowMembers();
  static void Describe(Type& type);

 private:
  Clan info_;
};
inline const std::string& ClanIdOf(const std::pair<int, Clan>& row) { return row.second.clanId; }
class ClanList : public PooledList<std::pair<int, Clan>, ClanObj, &ClanIdOf> {};

// The screen of the clans in the main menu: the list of all clans, and the page of one clan.
class ClansScreen : public Component, public BackStep {
 public:
  static inline Ref<ClansScreen> instance;

  Ref<Object> clanParent;    // the part of the screen that lists all clans
  Ref<Object> memberParent;  // the part of the screen that shows one clan and its members
  Ref<Toggle> ownTab;
  Ref<Toggle> allTab;
  Ref<Object> tabs;
  Ref<Object> way;  // the button that leads back to the profile from which the clan was opened
  Ref<ClanList> clans;
  Ref<Object> advert;  // an advert above the list of clans; space is reserved for it before it has loaded
  Ref<Object> create;  // the button for founding a clan, hidden from players who already have one
  Ref<Text> price;
  Ref<Button> refresh;

  void ShowList();
  void ShowClan(const Clan& clan);
  // Opens the page of a clan that the player has tapped, in the list or in somebody's profile. The back button then
  // returns to what is shown now.
  void StepTo(const Clan& clan, Ref<Object> profile);
  bool StepBack() override;
  // Hides the list of clans and the page of the clan.
  void ShowVirarad();
  // Loads the clans again, at most every ten seconds.
  void RefreshClans();

  void Awake() override;
  // Shows a new advert each time the player opens the screen of the clans.
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  // What the player saw before they opened the page of a clan. The back button returns to it.
  struct Step {
    bool isList = false;
    Clan clan;  // the clan whose page the player saw before; empty if they saw the list of clans
    bool isFromProfile = false;
    Ref<Object> profile;  // the profile from which the player opened the clan's page, if they did so there
  };
  void Open(bool isList);
  void OpenClan(const Clan& clan);
  void Fill();
  void ShowTabs();
  bool ShowsOwn() const;  // whether the screen shows the page of the player's own clan
  void Forget();

  std::vector<Step> steps_;
  bool isFromProfile_ = false;  // whether the player has opened this clan from somebody's profile
};

}  // namespace veloria
