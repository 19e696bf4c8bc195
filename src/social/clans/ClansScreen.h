#pragma once

#include "clans/Clans.h"
#include "lists/PooledList.h"
#include "ui/Panels.h"

namespace veloria {

class Button;
class Image;
class RtlText;
class Text;
class Toggle;

// The flag of a clan in its border.
class ClanArms : public Component {
 public:
  Ref<Image> flag;
  Ref<Image> border;

  void Show(int flagIndex, int borderIndex);
  static void Describe(Type& type);
};

// The signs of the stones that run for the player's own clan; other clans never show theirs.
class ClanStoneSigns : public Component {
 public:
  std::vector<Ref<Object>> signs;  // by kind

  void Show(const Clan& clan);
  static void Describe(Type& type);
};

// A clan as a line of the list and in profiles.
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
  Ref<Object> own;  // marks the player's clan

  // `index` counts from 1; 0 shows none.
  void Init(const Clan& clan, int rank);
  void SetData(const std::pair<int, Clan>& clan) { Init(clan.second, clan.first); }
  void ShowMembers();
  static void Describe(Type& type);

 private:
  Clan info_;
};
inline const std::string& ClanIdOf(const std::pair<int, Clan>& row) { return row.second.clanId; }
class ClansController : public PooledList<std::pair<int, Clan>, ClanObj, &ClanIdOf> {};

// The clans below the main menu: the list of all, and the page of one.
class ClansScreen : public Component, public BackStep {
 public:
  Ref<Object> clanParent;    // the list
  Ref<Object> memberParent;  // the page
  Ref<Toggle> ownTab;
  Ref<Toggle> allTab;
  Ref<Object> tabs;
  Ref<Object> way;  // back to a profile
  Ref<ClansController> clans;
  Ref<Object> advert;  // above the list, in a place that it has before it comes
  Ref<Text> price;
  Ref<Button> refresh;

  void ShowList();
  void ShowClan(const Clan& clan);
  // To a clan that was tapped, from where the way back leads to what is shown now. The profile in which it stood, if
  // any, makes room for it.
  void StepTo(const Clan& clan, Ref<Object> profile);
  bool StepBack() override;
  // Neither of them.
  void ShowVirarad();
  // At most every ten seconds.
  void RefreshClans();

  void Awake() override;
  // Another advert each time.
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  // What was shown before a clan was tapped.
  struct Step {
    bool isList = false;
    Clan clan;  // else
    bool isFromProfile = false;
    Ref<Object> profile;  // lay over it
  };
  void Open(bool isList);
  void OpenClan(const Clan& clan);
  void Fill();
  void ShowTabs();
  bool ShowsOwn() const;  // the page of the player's clan
  void Forget();

  std::vector<Step> steps_;
  bool isFromProfile_ = false;  // the clan that is shown
};

}  // namespace veloria
