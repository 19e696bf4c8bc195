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
class Translation;

// One player as the game shows people everywhere: face, name, border, badges and marks. It owns no game state; tables
// drive most marks by themselves. A template holds only those parts that its screens need; all may be missing.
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
  bool isOwn = false;     // shows the player at this device, whoever that is
  float longestName = 0;  // above 0: the name takes what it needs, up to this width

  // --- Who it is ---
  Ref<Image> avatarImage;
  Ref<Text> nickName;
  Ref<Object> nickNameParent;
  Ref<Text> id;
  Ref<Image> border;  // that of the level
  Ref<Object> kingBorder;
  std::vector<Ref<Object>> legendaryBorders;
  std::vector<Ref<Object>> particles;  // see SparksOf

  // --- The table's marks ---
  Ref<BeadRing> myTurnImage;  // its fill is the time that is left
  Ref<Particles> myTurnParticle;
  Ref<Object> syncingBanner;
  Ref<Object> playerDC;
  Ref<Object> playerKick;  // the vote against somebody who keeps the table waiting
  Ref<Object> playerKickTimer;
  Ref<Text> playerKickTimerText;
  Ref<Object> turnCounter;
  std::vector<Ref<Object>> lights;
  Ref<Animation> obligateAnim;  // with the clips "bid-open", "bid-again" and "bid-close"
  Ref<Translation> obligateText;

  // --- Badges and buttons ---
  Ref<Image> verifyClient;
  Ref<Object> isBotObj;
  Ref<Object> removeBtn;
  Ref<Object> creatorIcon;
  Ref<Image> vipImage;
  Ref<Object> currentLevelObj;
  Ref<Text> currentLevelText;
  Ref<Image> reactionImage;
  Ref<Animation> reactionAnimation;
  Ref<Object> voiceReporterBtn;
  Ref<Object> reportBtn;
  Ref<Object> tournamentBoosterObj;
  Ref<Text> tournamentBoosterMultiplierText;

  // What a screen wants to see of a player.
  struct Shown {
    bool particles = false;
    bool remove = false;
    bool name = true;
    bool creator = false;
    bool vip = false;   // VIP+
    bool vipm = false;  // VIP
    bool level = false;
    bool turnCounter = false;
    float tournamentBooster = 0;  // by how much the player's points are multiplied
  };
  void PlayerSetup(const models::RoomOnlinePlayer& player, const Shown& shown);
  // The player at this device: his face in the border that he wears.
  void ShowOwn();
  // The same person as there, with face, name, border and badges.
  void ShowLike(const BasePlayer& other);
  void ShowName(const std::string& name);
  // As players carry it: a level, -1 for the king's, and from -2 downwards the legendary ones.
  void SetBorder(int value);
  // The level's border stands in when there is no legendary one of this index, or it isn't wanted.
  void SetLegendaryBorder(int borderIndex, bool canShow, bool canEnableParticle);
  void SetVerifyImage(models::VerificationType type);
  void DisableParticles(bool canEnable);
  // The higher the level, the finer the sparks around its border; -1: none.
  static int SparksOf(int level);
  void SetVip(bool vip, bool vipm);
  void SetLevel(bool canShowLevel);
  // Only while a tournament runs; 0 shows nothing.
  void SetTournamentBooster(float multiplier);
  void ShowRemoveButton(bool canRemove);
  void ShowReaction(const Picture& reaction);
  // Whether the computer plays here. A masked player only looks so: he can still be voted out.
  void ShowBot(bool state, bool isMasked = false);
  void ShowOtherPlayerSyncingUI(bool state);
  // The mark leaves by itself after three seconds.
  void ShowLowConnectionUI(bool state);
  void SetLights(int lightCount);
  void ResetPlayer();

  // --- What the player may do about somebody else at the table ---
  // Report that his link is bad, once.
  void ShowReportBtn(bool isShown);
  void ReportUser();
  // Vote him out while he keeps all waiting. After that it shows how many seconds he still has.
  void ShowKick(bool isShown);
  void SetKickTime(int seconds);
  void OnClickDontPlay();

  // The bubble with a bid.
  enum class ObligateType { None, Obligate, Pass, Shelem };
  void ChooseObligate(ObligateType type, int obligationAmount, Color color, bool playAudio);
  void ShowObligate(bool canShow, const Sound& audioClip = {});

  // Opens the player's profile.
  void OnClickAvatar(bool goToAvatarSection);
  void ShowProfile() { OnClickAvatar(false); }
  // A tap at the table does the same, but for the player himself.
  void OpenPlayerPanel();
  void CopyID();

  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(Type& type);

 private:
  void SetParticles();

  std::string reportedId_;
  bool canEnableParticle_ = false;
  bool showsObligate_ = false;
  int border_ = 0;  // see SetBorder
};

}  // namespace veloria
