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

// Shows one player, with their picture, name, border, badges and marks; used at tables, in lists and in profiles. A
// screen leaves out the parts that it doesn't need, so any of the references may be null.
class BasePlayer : public Component {
 public:
  int playerIndex = -1;  // the number of the player's seat at the table
  std::string playerId;
  int level = 0;
  int diceId = 0;
  int nutId = 0;
  int order = 0;
  bool isBot = false;
  bool isResident = false;  // whether this is a computer player with a profile of their own
  bool isGold = false;
  bool isBlue = false;
  bool isKing = false;
  bool isLegendaryBorder = false;
  int legendaryBorderIndex = 1;
  bool dontShowProfile = false;
  bool isOwn = false;     // whether this object always shows the player who uses this device
  float longestName = 0;  // the greatest width that the player's name may take on the screen; 0 if the width is fixed

  // --- The player's look ---
  Ref<Image> avatarImage;
  Ref<Text> nickName;
  Ref<Object> nickNameParent;
  Ref<Text> id;
  Ref<Image> border;  // the border around the player's picture, which depends on their level
  Ref<Object> kingBorder;
  std::vector<Ref<Object>> legendaryBorders;
  // The sparks around the border of the player's picture: three kinds for high levels, and then those of the king's and
  // the legendary borders.
  std::vector<Ref<Object>> particles;

  // --- The table's marks ---
  // A ring around the player's picture, which shows how much time the player has left for their move.
  Ref<BeadRing> myTurnImage;
  Ref<Particles> myTurnParticle;  // a wave that spreads from the ring when the player's turn begins
  Ref<Object> syncingBanner;
  Ref<Object> playerDC;
  Ref<Object> playerKick;  // the button for voting against a player who keeps the table waiting
  Ref<Object> playerKickTimer;
  Ref<Text> playerKickTimerText;
  Ref<Object> turnCounter;
  std::vector<Ref<Object>> lights;
  // The animation of the speech bubble with the player's bid; its clips are "bid-open", "bid-again" and "bid-close".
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
    bool vip = false;   // whether to show that the player has the membership VIP+
    bool vipm = false;  // whether to show that the player has the membership VIP
    bool level = false;
    bool turnCounter = false;
    float tournamentBooster = 0;  // the factor by which the player's tournament points are multiplied; 0 hides it
  };
  void PlayerSetup(const models::RoomOnlinePlayer& player, const Shown& shown);
  // Shows the picture and the border of the player who uses this device.
  void ShowOwn();
  // Copies the picture, name, border and badges that `other` shows.
  void ShowLike(const BasePlayer& other);
  void ShowName(const std::string& name);
  // Sets the border around the player's picture. `value` is a level from 0 on, -1 for the king's border, and -2, -3 and
  // so on for the legendary borders.
  void SetBorder(int value);
  // Shows the legendary border with this index, a special frame around the player's picture. If `canShow` is false or
  // there is no such border, shows the border of the player's level instead.
  void SetLegendaryBorder(int borderIndex, bool canShow, bool canEnableParticle);
  void SetVerifyImage(models::VerificationType type);
  void DisableParticles(bool canEnable);
  // The index of the sparks that surround the border of a player with this level, or -1 if there are none.
  static int SparksOf(int level);
  void SetVip(bool vip, bool vipm);
  void SetLevel(bool canShowLevel);
  // Shows the factor by which the player's points are multiplied while a tournament runs; 0 hides it.
  void SetTournamentBooster(float multiplier);
  void ShowRemoveButton(bool canRemove);
  void ShowReaction(const Picture& reaction);
  // Marks the player as a computer player. With `isMasked` the seat belongs to a person whom this edition of the game
  // only shows as one; they can still be voted out.
  void ShowBot(bool state, bool isMasked = false);
  void ShowOtherPlayerSyncingUI(bool state);
  // Marks a player whose connection is slow; the mark disappears after three seconds.
  void ShowLowConnectionUI(bool state);
  void SetLights(int lightCount);
  void ResetPlayer();

  // --- What the player may do about somebody else at the table ---
  // Shows or hides the button that reports this player's bad connection. Each player can be reported only once.
  void ShowReportButton(bool isShown);
  void ReportUser();
  // Shows or hides the button for voting this player out of the game, because they keep the others waiting. After the
  // vote, the seconds that this player still has are shown instead.
  void ShowKick(bool isShown);
  void SetKickTime(int seconds);
  void OnClickDontPlay();

  // What the speech bubble beside a player shows in the game Shelem: nothing, a bid, "pass", or the highest bid
  // "Shelem".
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
  // Shows the mark of computer players, or otherwise the badge of a verified player: both have the same place.
  void ShowMarks();

  std::string reportedId_;
  bool canEnableParticle_ = false;
  bool showsObligate_ = false;
  bool isVerified_ = false;
  bool looksLikeBot_ = false;
  int border_ = 0;  // the number of the border that is shown around the player's picture now
};

}  // namespace veloria
