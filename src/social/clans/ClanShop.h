#pragma once

#include "engine/Component.h"
#include "social/clans/ClanGoal.h"

namespace veloria {

class Bar;
class ClanArms;
class Image;
class RtlText;
class Text;
class Translation;

// One stone of the player's own clan: what it costs, how much of that was given, and how long the stone still runs.
class ClanShopItem : public Component {
 public:
  Ref<Object> chooseBtn, chosenBtn, useBtn, usedBtn;  // the stone's buttons, of which at most one is shown
  Ref<Text> usedTimerText;
  Ref<Bar> progressBar;
  Ref<Object> levelMask;
  Ref<Text> levelMaskNum;
  Ref<Object> limitMask;
  Ref<Object> othersMask;  // covers the special stone while the others, which it needs, aren't there
  Ref<Text> othersText;
  Ref<Object> lit;       // shown while the stone runs
  Ref<Object> running;   // says that the stone runs
  Ref<Object> freeText;  // says that the special stone is free, in the same place

  void Init(const Stone& stone);
  void Choose();
  void Use();

  void Update() override;
  static void Describe(Type& type);

 private:
  Stone stone_;
  bool isUsed_ = false;
};

// The six stones of the clan.
class ClanShop : public Component {
 public:
  static inline Ref<ClanShop> instance;

  std::vector<Ref<ClanShopItem>> shopItems;  // the stones, by kind
  Ref<ClanArms> flag;
  Ref<Translation> clan;

  void InitClanShopItems();
  // Makes a stone or the next level the goal that all members give to, if the player says yes to the question.
  static void Choose(DonateGoal kind, const Words& question);
  static void UseStone(DonateGoal kind);
  // Offers the next level as the goal when the present one is a stone that is paid already.
  static void CheckDefaultGoalDonate();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
