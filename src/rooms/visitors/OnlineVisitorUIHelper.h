#pragma once

#include <optional>
#include <set>

#include "engine/Component.h"
#include "maps/OnlineGameModeInfo.h"
#include "online/room/RoomView.h"

namespace veloria {

class Animation;
class Text;
class VisitorDonations;
class VisitorPredictions;
class VisitorReactions;
class VisitorVoiceManager;
class VisitorsController;

// The people who watch a table: they have a bar with all that they can do, while the players see how many of them there
// are.
class OnlineVisitorUIHelper : public Component {
 public:
  Ref<VisitorReactions> reactions;
  Ref<VisitorPredictions> predictions;
  Ref<VisitorDonations> donations;
  Ref<VisitorVoiceManager> voices;

  std::vector<Ref<Text>> visitorCountText;
  std::vector<Ref<Text>> predictCountText;
  std::vector<Ref<Text>> donationCountText;

  // --- For spectators ---
  Ref<Object> visitorBG;
  Ref<Object> visitorHeart;
  Ref<Object> visitorHeartAbove;   // shown in its place where the table's corner has a key
  Ref<Object> visitorHeartInside;  // shown in its place where somebody sits in the corner
  Ref<VisitorsController> visitorsController;
  std::vector<Ref<Object>> visitorBtns;    // the tabs of the bar ...
  std::vector<Ref<Object>> visitorPanels;  // ... and the panel that each of them opens

  // --- For players ---
  Ref<Object> forPlayers;
  Ref<Object> visitorCountPanel;
  Ref<Object> visitorCountPanelBelow;  // shown in its place where a player sits there
  Ref<Object> visitorListPanel;
  Ref<VisitorsController> visitorsForInGamePlayersController;
  std::vector<Ref<Animation>> friendsVisitorAnimation;  // tells that a friend has come to watch
  Ref<Object> muteLogo;                                 // shown while the player doesn't want to be told of spectators
  Ref<Object> unMuteLogo;

  void Show(const RoomView& room, const OnlineGameModeInfo& map);
  // Called when the table has caught up with the game that the player came to watch.
  void OnSynced();
  // Removes everything that belongs to the last room from the spectators' bar.
  void ResetVisitorUI();

  // Called when a spectator taps a tab of the bar: opens the tab's panel, or closes it.
  void OnClickVisitors() { Toggle(Tab::Visitors); }
  void OnClickPredict();
  void OnClickDonate();
  void OnClickComment() { Toggle(Tab::Comments); }
  // Opens the spectators' talk; while it is open, the same key switches the microphone.
  void OnClickVoice();
  void OnClickCloseBtns() { Open({}); }
  // Closes the panel that a spectator has opened. False if none is open.
  bool ClosePanel();

  void OnClickVisitorBtn();
  void OnClickMuteBtn();

  void Awake() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  enum class Tab { Visitors, Predictions, Donations, Comments, Voices };
  void Toggle(Tab tab);
  void Open(std::optional<Tab> tab);
  void SetVisitorUI(const std::vector<models::RoomOnlinePlayer>& visitors);
  static void SetCount(const std::vector<Ref<Text>>& labels, std::size_t count);
  void CountVisit();
  // Lets a heart or a face that somebody has sent fly over the table.
  void ShowReaction(const std::string& senderId, int face);

  std::optional<Tab> opened_;
  std::set<std::string> visitors_;  // the spectators who were shown last
  bool isVisitor_ = false;
  bool isForSix_ = false;  // whether this is a card game for six, whose spectators can only watch and send hearts
  bool isJoinedBefore_ = false;
};

}  // namespace veloria
