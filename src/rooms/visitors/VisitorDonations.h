#pragma once

#include "engine/Component.h"
#include "models/room/Spectators.h"
#include "player/economy/Trades.h"

namespace veloria {

class Animation;
class Text;
class Translation;

// Gifts of tickets that spectators make to all players at a table: the buttons with the amounts, a window that tells
// how much each player gets, and a message about every gift.
class VisitorDonations : public Component {
 public:
  std::vector<Ref<Text>> donateItems;  // the labels with the amounts of tickets that a spectator can give
  // In talk rooms: the row of buttons with the amounts of tickets that can be given.
  Ref<Object> tray;

  Ref<Object> donatePanel;
  Ref<Text> donateTicketFeeText;
  Ref<Text> donateTicketPerPlayerText;
  // The text that tells how many of the given tickets the giver gets back into their piggy bank.
  Ref<Text> donateTicketPiggyBankText;

  Ref<Animation> donateDonePopup;
  Ref<Translation> donateReceiveText;

  // Shows a message about the first gift that wasn't shown yet. Gifts from before the player came to the room aren't
  // shown.
  void ReceiveDonate(const models::RoomPlayerDonationData& donations, bool isReceiver);
  // Whether the player may give tickets. If not, they are told why.
  bool Open();

  void OnClickDonateItem(int index);
  void OnAcceptDonateBtn();
  void ResetDonatePanel();
  // Forgets the gifts that were made in the last room.
  void Reset();

  static void Describe(Type& type);

 private:
  void OnAnswer(Trades::State state, const std::string& word);

  std::optional<std::vector<models::RoomPlayerDonation>> known_;
  int currentDonateItemIndex_ = 0;
};

}  // namespace veloria
