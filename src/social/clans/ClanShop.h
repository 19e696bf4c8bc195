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

// Shows one of the stones in the clan's shop. A stone gives the clan an advantage for some time, and the members pay
// for it together with tickets.
class ClanShopItem : public Component {
 public:
  // The buttons that make this stone the goal for which the clan collects tickets, or that use the stone once it is
  // paid. At most one of them is shown.
  Ref<Object> chooseBtn, chosenBtn, useBtn, usedBtn;
  Ref<Text> usedTimerText;
  Ref<Bar> progressBar;
  Ref<Object> levelMask;
  Ref<Text> levelMaskNum;
  Ref<Object> limitMask;
  Ref<Object> othersMask;  // covers the special stone in the clan's shop until enough other stones are active
  Ref<Text> othersText;
  // The bright background of a stone in the clan's shop, shown while the clan has the stone's advantage.
  Ref<Object> lit;
  Ref<Object> running;   // tells that the clan has the advantage of this stone now
  Ref<Object> freeText;  // tells that the clan gets the special stone for free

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

  std::vector<Ref<ClanShopItem>> shopItems;  // the stones in the clan's shop, in the order of their kinds
  Ref<ClanArms> flag;
  Ref<Translation> clan;

  void InitClanShopItems();
  // Asks the player whether this stone, or the clan's next level, should be the new goal for which all members give
  // tickets.
  static void Choose(DonateGoal kind, const Words& question);
  static void UseStone(DonateGoal kind);
  // If the clan has all tickets for a stone, proposes the clan's next level as the new goal.
  static void CheckDefaultGoalDonate();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
