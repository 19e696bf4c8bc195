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

// One player as the game shows people everywhere: face, name, border, badges and marks. This component knows nothing of
// a game's state; tables decide about most marks. A template holds only those parts that its screens need; any of them
// may be missing.
class BasePlayer : public Component {
 public:
  int playerIndex = -1;  // the number of the player's seat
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
  bool isOwn = false;     // whether the player at this device is shown, whoever that is
  float longestName = 0;  // above 0: the name takes the width that it needs, up to this one

  // --- The player's look ---
  Ref<Image> avatarImage;
  Ref<Text> nickName;
  Ref<Object> nickNameParent;
  Ref<Text> id;
  Ref<Image> border;  // the border of the player's level
  Ref<Object> kingBorder;
  std::vector<Ref<Object>> legendaryBorders;
  std::vector<Ref<Object>> particles;  // sparks around the border, see SparksOf

  // --- The table's marks ---
  // a ring around the player's picture, which shows how much time they have left for their move
  Ref<BeadRing> myTurnImage;
  Ref<Particles> myTurnParticle;
  Ref<Object> syncingBanner;
  Ref<Object> playerDC;
  Ref<Object> playerKick;  // the button for voting against a player who keeps the table waiting
  Ref<Object> playerKickTimer;
  Ref<Text> playerKickTimerText;
  Ref<Object> turnCounter;
  std::vector<Ref<Object>> lights;
  // moves the bubble with the player's bid, by the clips "bid-open", "bid-again" and "bid-close"
  Ref<Animation> obligateAnim;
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

  // Which parts of a player a screen shows, such as the name or the level.
  struct Shown {
    bool particles = false;
    bool remove = false;
    bool name = true;
    bool creator = false;
    bool vip = false;   // whether the player has VIP+
    bool vipm = false;  // whether the player has VIP
    bool level = false;
    bool turnCounter = false;
    float tournamentBooster = 0;  // by how much the player's points are multiplied
  };
  void PlayerSetup(const models::RoomOnlinePlayer& player, const Shown& shown);
  // Shows the player at this device: their face in the border that they wear.
  void ShowOwn();
  // Shows the same person as `other`, with face, name, border and badges.
  void ShowLike(const BasePlayer& other);
  void ShowName(const std::string& name);
  // Sets the border around the player's picture by its number in the player's record: a level, -1 for the king's
  // border, and from -2 downwards the legendary ones.
  void SetBorder(int value);
  // Sets a legendary border. The level's border stands in when there is no legendary one of this index, or it isn't
  // wanted.
  void SetLegendaryBorder(int borderIndex, bool canShow, bool canEnableParticle);
  void SetVerifyImage(models::VerificationType type);
  void DisableParticles(bool canEnable);
  // Which sparks a level has around its border: the higher the level, the finer the sparks; -1 means none.
  static int SparksOf(int level);
  void SetVip(bool vip, bool vipm);
  void SetLevel(bool canShowLevel);
  // Shows by how much the player's points are multiplied, while a tournament runs; 0 shows nothing.
  void SetTournamentBooster(float multiplier);
  void ShowRemoveButton(bool canRemove);
  void ShowReaction(const Picture& reaction);
  // Marks whether the computer plays at this seat. A masked player is only marked like that: they can still be voted
  // out.
  void ShowBot(bool state, bool isMasked = false);
  void ShowOtherPlayerSyncingUI(bool state);
  // Marks a player whose connection is slow; the mark disappears after three seconds.
  void ShowLowConnectionUI(bool state);
  void SetLights(int lightCount);
  void ResetPlayer();

  // --- What the player may do about somebody else at the table ---
  // Offers to report, once, that this player's connection is bad.
  void ShowReportBtn(bool isShown);
  void ReportUser();
  // Offers a vote against this player while they keep everybody waiting. After the vote the seat shows how many seconds
  // they still have.
  void ShowKick(bool isShown);
  void SetKickTime(int seconds);
  void OnClickDontPlay();

  // The kinds of bids that the bubble shows.
  enum class ObligateType { None, Obligate, Pass, Shelem };
  void ChooseObligate(ObligateType type, int obligationAmount, Color color, bool playAudio);
  void ShowObligate(bool canShow, const Sound& audioClip = {});

  // Opens the player's profile.
  void OnClickAvatar(bool goToAvatarSection);
  void ShowProfile() { OnClickAvatar(false); }
  // Opens the player's profile after a tap at the table, except for the local player's own.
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
  int border_ = 0;  // the number of the border, see SetBorder
};

}  // namespace veloria
