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

// One stone of the player's own clan: what it costs, how much of that was given, and how long it still runs.
class ClanShopItem : public Component {
 public:
  Ref<Object> chooseBtn, chosenBtn, useBtn, usedBtn;  // at most one is shown
  Ref<Text> usedTimerText;
  Ref<Bar> progressBar;
  Ref<Object> levelMask;
  Ref<Text> levelMaskNum;
  Ref<Object> limitMask;
  Ref<Object> othersMask;  // of the special stone, which needs all others
  Ref<Text> othersText;
  Ref<Object> lit;       // while the stone runs
  Ref<Object> running;   // the word that says so
  Ref<Object> freeText;  // of the special stone, in the same place

  void Init(const Stone& stone);
  void Choose();
  void Use();

  void Update() override;
  static void Describe(Type& type);

 private:
  Stone stone_;
  bool isUsed_ = false;
};

// The clan's six stones.
class ClanShop : public Component {
 public:
  static inline Ref<ClanShop> instance;

  std::vector<Ref<ClanShopItem>> shopItems;  // by kind
  Ref<ClanArms> flag;
  Ref<Translation> clan;

  void InitClanShopItems();
  // Makes a stone or the level what all give to, if he says yes to the question.
  static void Choose(DonateGoal kind, const Words& question);
  static void UseStone(DonateGoal kind);
  // A stone that is paid takes no more: offers the level instead.
  static void CheckDefaultGoalDonate();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
