#pragma once

#include "engine/Component.h"
#include "social/tournament/BoosterPacks.h"

namespace veloria {

class BasePlayer;
class Image;
class Text;
class Translation;

// A booster in its shop.
class TournamentBoosterHelper : public Component {
 public:
  std::string id;  // of the pack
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

// The packs, and what the player has.
class TournamentBoosterPage : public Component {
 public:
  std::vector<Ref<TournamentBoosterHelper>> packs;
  Ref<Text> timer;
  Ref<BasePlayer> me;  // wears the mark that a booster brings

  void Fill(const std::vector<TournamentBoosterInfo>& sold);

  void Update() override;
  static void Describe(Type& type);

 private:
  int shownSeconds_ = -1;
};

// The player's booster in the menu: the sign that offers one, his own mark beside his picture, and the news of its end.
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
  int warnedOf_ = 0;  // when the booster ends that the player will be warned of
};

}  // namespace veloria
