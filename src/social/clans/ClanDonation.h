#pragma once

#include "engine/Component.h"
#include "social/clans/ClanGoal.h"

namespace veloria {

class Bar;
class Image;
class Text;
class Toggle;
class Translation;

// The clan's thanks for a gift: its goal, for a few seconds.
class ClanThanks : public Component {
 public:
  Ref<Image> goal;

  static void DonatedPanel(const Picture& picture);
  static void Describe(Type& type);

 private:
  static Routine CloseSoon(Ref<Object> thanks);
};

// How much the player gives to his clan's goal.
class ClanDonation : public Component {
 public:
  Ref<Text> tickets;      // what the player has
  Ref<Text> donateLabel;  // what he gives
  Ref<Image> icon;
  Ref<Translation> goalName;
  Ref<Text> goalText;
  Ref<Bar> progressBar;  // with the gift
  Ref<Bar> reachedBar;   // without it
  Ref<Text> gain;
  Ref<Object> donatePanelBoosterObj;
  Ref<Text> boosterTime;
  std::vector<Ref<Toggle>> steps;  // 100, 1000 and 10000

  void IncreaseDonate();
  void DecreaseDonate();
  void SetDonateX(int val);
  void DonateClan();

  void Awake() override;
  // What others gave meanwhile comes first.
  void OnEnable() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void SetDonate(int amount);
  void SetDonateUi();
  void Send(DonateGoal kind, int amount);

  int donate_ = 0;
  int step_ = 100;
  ClanGoal goal_;
};

}  // namespace veloria
