#pragma once

#include "engine/Component.h"
#include "social/clans/ClanGoal.h"

namespace veloria {

class Bar;
class Image;
class Text;
class Toggle;
class Translation;

// Thanks a member for a gift to the clan: shows the clan's goal for a few seconds.
class ClanThanks : public Component {
 public:
  Ref<Image> goal;

  static void DonatedPanel(const Picture& picture);
  static void Describe(Type& type);

 private:
  static Routine CloseSoon(Ref<Object> thanks);
};

// The panel on which the player chooses how much to give to their clan's goal.
class ClanDonation : public Component {
 public:
  Ref<Text> tickets;      // what the player has
  Ref<Text> donateLabel;  // what the player gives
  Ref<Image> icon;
  Ref<Translation> goalName;
  Ref<Text> goalText;
  Ref<Bar> progressBar;  // how far the goal is with the gift
  Ref<Bar> reachedBar;   // how far the goal is without the gift
  Ref<Text> gain;
  Ref<Object> donatePanelBoosterObj;
  Ref<Text> boosterTime;
  std::vector<Ref<Toggle>> steps;  // the steps of 100, 1000 and 10000 tickets

  void IncreaseDonate();
  void DecreaseDonate();
  void SetDonateX(int val);
  void DonateClan();

  void Awake() override;
  // Loads the clan when the panel opens, because other members may have given tickets meanwhile.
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
