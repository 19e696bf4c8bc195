#pragma once

#include <string>
#include <vector>

#include "engine/draw/Box.h"
#include "engine/draw/Picture.h"
#include "engine/sound/SoundClip.h"
#include "models/room/Players.h"

namespace veloria {

class Animation;
class Image;
class Particles;
class Text;

// One player as the game shows people everywhere: face, name, border, badges and marks. It owns no game state; tables
// drive most marks by themselves. Templates hold what they need of these parts.
class BasePlayer : public Component {
 public:
  int playerIndex = -1;  // the seat
  std::string playerId;
  int level = 0;
  int diceId = 0;
  int nutId = 0;
  int order = 0;
  bool isBot = false;
  bool isGold = false;
  bool isBlue = false;
  bool isKing = false;
  bool isLegendaryBorder = false;
  int legendaryBorderIndex = 1;
  bool dontShowProfile = false;

  // --- Who it is ---
  Ref<Image> avatarImage;
  Ref<Text> nickName;
  Ref<Object> nickNameParent;
  Ref<Text> id;
  Ref<Object> idParent;
  Ref<Image> border;  // that of the level
  Ref<Object> kingBorder;
  std::vector<Ref<Object>> legendaryBorders;
  std::vector<Ref<Object>> legendaryBordersShines;
  std::vector<Ref<Object>> particles;

  // --- The table's marks ---
  Ref<BeadRing> myTurnImage;  // its fill is the time that is left
  Ref<Particles> myTurnParticle;
  Ref<Object> syncingBanner;
  Ref<Object> playerDC;
  Ref<Object> playerKick;
  Ref<Object> playerKickTimer;
  Ref<Text> playerKickTimerText;
  Ref<Object> turnCounter;
  std::vector<Ref<Object>> lights;
  Ref<Animation> obligateAnim;
  Ref<Text> obligateText;

  // --- Badges and buttons ---
  Ref<Image> verifyClient;
  Ref<Image> verifyClientImage;
  Ref<Object> isBotObj;
  Ref<Object> removeBtn;
  Ref<Object> creatorIcon;
  Ref<Object> tournamentBoosterObj;
  Ref<Text> tournamentBoosterMultiplierText;
  Ref<Object> vipObj;
  Ref<Image> vipImage;
  Ref<Object> currentLevelObj;
  Ref<Text> currentLevelText;
  Ref<Image> reactionImage;
  Ref<Object> reactionObj;
  Ref<Animation> reactionAnimation;
  std::vector<Picture> reactions;
  Ref<Object> voiceReporterBtn;
  Ref<Object> reportBtn;

  // What a screen wants to see of a player.
  struct Shown {
    bool particles = false;
    bool remove = false;
    bool name = true;
    bool creator = false;
    bool vip = false;
    bool vipm = false;
    float tournamentBoosterMultiplier = 0;
    bool level = false;
    bool legendaryBorder = true;
    bool turnCounter = false;
  };
  void PlayerSetup(const models::RoomOnlinePlayer& player, const Shown& shown);
  // Shows one legendary border; the level's border when there is none of this index.
  void SetLegendaryBorder(int borderIndex, bool canShow, bool canEnableParticle);
  void SetVerifyImage(models::VerificationType type);
  void SetBorderColor(int type);
  void DisableParticles(bool canEnable);
  void SetVip(bool vip, bool vipm);
  void SetTournamentBooster(float multiplier);
  void SetLevel(bool canShowLevel);
  void ShowRemoveButton(bool canRemove);
  void ShowReaction(int reactionIndex);
  void ShowBot(bool state);
  void ShowOtherPlayerSyncingUI(bool state);
  // The mark leaves after three seconds.
  void ShowLowConnectionUI(bool state);
  void SetLights(int lightCount);
  void ResetPlayer();

  // The bubble of a bid.
  enum class ObligateType { None, Obligate, Pass, Shelem };
  void ShowObligate(bool canShow, const Sound& audioClip);
  void ChooseObligate(ObligateType type, int amount, Color color, bool playAudio);

  void OnClickAvatar(bool goToAvatarSection);
  void ShowProfile() { OnClickAvatar(false); }
  void CopyID();

  void OnDisable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
