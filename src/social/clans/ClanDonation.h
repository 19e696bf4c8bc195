#pragma once

#include "engine/Component.h"
#include "social/clans/ClanGoal.h"

namespace veloria {

class Bar;
class Image;
class Text;
class Toggle;
class Translation;

// A panel that thanks the player for a few seconds after they have given tickets to their clan.
class ClanThanks : public Component {
 public:
  Ref<Image> goal;

  static void DonatedPanel(const Picture& picture);
  static void Describe(Type& type);

 private:
  static Routine CloseSoon(Ref<Object> thanks);
};

// The panel on which the player chooses how many tickets to give for their clan's goal.
class ClanDonation : public Component {
 public:
  Ref<Text> tickets;      // shows how many tickets the player has
  Ref<Text> donateLabel;  // shows how many tickets the player wants to give to their clan
  Ref<Image> icon;
  Ref<Translation> goalName;
  Ref<Text> goalText;
  // Shows how much of the clan's donation goal will be reached with the tickets that the player wants to give.
  Ref<Bar> progressBar;
  Ref<Bar> reachedBar;  // shows how much of the clan's donation goal is reached now
  Ref<Text> gain;
  Ref<Object> donatePanelBoosterObj;
  Ref<Text> boosterTime;
  std::vector<Ref<Toggle>> steps;  // the buttons that choose whether the amount changes by 100, 1000 or 10000 tickets

  void IncreaseDonate();
  void DecreaseDonate();
  void SetDonateX(int val);
  void DonateClan();

  void Awake() override;
  // Loads the clan again when the panel opens, because other members may have given tickets meanwhile.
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
