#pragma once

#include <optional>
#include <set>

#include "engine/Component.h"
#include "games/maps/OnlineGameModeInfo.h"
#include "games/online/room/RoomView.h"

namespace veloria {

class Animation;
class Text;
class VisitorDonations;
class VisitorPredictions;
class VisitorReactions;
class VisitorVoiceManager;
class VisitorsController;

// What online tables show about spectators: the spectators have a bar with everything that they can do, and the players
// see how many spectators there are.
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
  // The spectator's button for sending a heart, at a higher place. It is shown instead of `visitorHeart` at tables that
  // have another button in the corner of the screen.
  Ref<Object> visitorHeartAbove;
  // The spectator's button for sending a heart, further from the screen's edge. It is shown instead of `visitorHeart`
  // at tables where a player sits in the corner of the screen.
  Ref<Object> visitorHeartInside;
  Ref<VisitorsController> visitorsController;
  std::vector<Ref<Object>> visitorBtns;    // the tabs of the spectators' bar
  std::vector<Ref<Object>> visitorPanels;  // the panels that the tabs of the spectators' bar open

  // --- For players ---
  Ref<Object> forPlayers;
  Ref<Object> visitorCountPanel;
  // The label with the number of spectators, at a lower place. It is shown instead of `visitorCountPanel` at tables
  // where a player sits in the place of that label.
  Ref<Object> visitorCountPanelBelow;
  Ref<Object> visitorListPanel;
  Ref<VisitorsController> visitorsForInGamePlayersController;
  std::vector<Ref<Animation>> friendsVisitorAnimation;  // the animations which announce that a friend has come to watch
  // The sign that is shown when the player doesn't want to be told of new spectators.
  Ref<Object> muteLogo;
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
  // Opens the spectators' voice chat; while it is open, the same button switches the microphone on and off.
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
  // Lets a heart or a smiley that somebody has sent fly over the table.
  void ShowReaction(const std::string& senderId, int face);

  std::optional<Tab> opened_;
  std::set<std::string> visitors_;  // the ids of the spectators at the last look, by which newcomers are noticed
  bool isVisitor_ = false;
  bool isForSix_ = false;  // whether this is a card game for six, whose spectators can only watch and send hearts
  bool isJoinedBefore_ = false;
};

}  // namespace veloria
