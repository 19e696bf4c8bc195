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

// A stone, which gives the player's clan an advantage for some time: its price, how much of that the members have
// given, and how long the stone is still active.
class ClanShopItem : public Component {
 public:
  // The buttons for making the stone the clan's goal and for using it; at most one is shown.
  Ref<Object> chooseBtn, chosenBtn, useBtn, usedBtn;
  Ref<Text> usedTimerText;
  Ref<Bar> progressBar;
  Ref<Object> levelMask;
  Ref<Text> levelMaskNum;
  Ref<Object> limitMask;
  Ref<Object> othersMask;  // covers the special stone until the clan has the other stones that it needs
  Ref<Text> othersText;
  Ref<Object> lit;       // shown while the stone is active
  Ref<Object> running;   // the text that says that the stone is active
  Ref<Object> freeText;  // the text that says that the special stone is free

  void Init(const Stone& stone);
  void Choose();
  void Use();

  void Update() override;
  static void Describe(Type& type);

 private:
  Stone stone_;
  bool isUsed_ = false;
};

// The clan's shop with its six stones, which give the clan advantages for some time.
class ClanShop : public Component {
 public:
  static inline Ref<ClanShop> instance;

  std::vector<Ref<ClanShopItem>> shopItems;  // the stones in the shop, by kind
  Ref<ClanArms> flag;
  Ref<Translation> clan;

  void InitClanShopItems();
  // Makes a stone or the clan's next level the goal for which all members give tickets, if the player confirms it.
  static void Choose(DonateGoal kind, const Words& question);
  static void UseStone(DonateGoal kind);
  // Offers the clan's next level as the new goal when the current goal is a stone that has been paid.
  static void CheckDefaultGoalDonate();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
