#pragma once

#include "engine/Component.h"
#include "social/tournament/BoosterPacks.h"

namespace veloria {

class BasePlayer;
class Image;
class Text;
class Translation;

// Shows a tournament booster in the shop, with its duration and its price.
class TournamentBoosterHelper : public Component {
 public:
  std::string id;
  Ref<Translation> boosterDurationText;
  Ref<Translation> boosterMultiplierText;
  Ref<Text> boosterMultiplier;
  Ref<Text> boosterPriceText;
  Ref<Image> currency;
  Ref<Image> tournamentIconImage;

  void Init(const TournamentBoosterInfo& pack);
  void Buy();
  static void Describe(Type& type);
};

// The page of the shop with all tournament boosters, and with the one that the player has.
class TournamentBoosterPage : public Component {
 public:
  std::vector<Ref<TournamentBoosterHelper>> packs;
  Ref<Text> timer;
  // The picture of the player who uses this device, with a sign while their tournament booster is active.
  Ref<BasePlayer> me;

  void Fill(const std::vector<TournamentBoosterInfo>& sold);

  void Update() override;
  static void Describe(Type& type);

 private:
  int shownSeconds_ = -1;
};

// The tournament booster in the main menu: the button that offers one, the symbol beside the player's picture, and the
// message that the booster has ended.
class TournamentBoosterUIHelper : public Component {
 public:
  static inline Ref<TournamentBoosterUIHelper> instance;

  Ref<Object> mainBasePlayerTournamentBoosterIconObj;
  Ref<Text> mainBasePlayerTournamentBoosterMultiplierText;
  Ref<Object> mainBasePlayerTournamentBoosterRemainingInfoObj;
  Ref<Translation> mainBasePlayerTournamentBoosterRemainingInfoText;

  void OpenBoostersPanel();
  void OnClickMainBasePlayerBoosterIcon();

  void Awake() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  void Follow();
  void ShowTimeLeft();
  void ScheduleBoosterFinishSoonPopup();

  Ref<TournamentBoosterPage> page_;
  int shownSeconds_ = -1;
  // The end time of the booster about which the player will be warned; the warning is already scheduled.
  int warnedOf_ = 0;
};

}  // namespace veloria
