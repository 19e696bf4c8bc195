#pragma once

#include "economy/Trades.h"
#include "engine/Component.h"
#include "models/room/Spectators.h"

namespace veloria {

class Animation;
class Text;
class Translation;

// Tickets that spectators give to all who play: the amounts to choose from, a window that tells who gets how much, and
// the news of every gift.
class VisitorDonations : public Component {
 public:
  std::vector<Ref<Text>> donateItems;  // the amounts of tickets that can be given, as the spectators' bar shows them
  Ref<Object> tray;                    // the row with the amounts of tickets that can be given in a talk room

  Ref<Object> donatePanel;
  Ref<Text> donateTicketFeeText;
  Ref<Text> donateTicketPerPlayerText;
  // the text that tells how many of the given tickets come back into the giver's piggy bank
  Ref<Text> donateTicketPiggyBankText;

  Ref<Animation> donateDonePopup;
  Ref<Translation> donateReceiveText;

  // Shows the news of the first gift that wasn't shown yet. Gifts from before the player came are only counted.
  void ReceiveDonate(const models::RoomPlayerDonationData& donations, bool isReceiver);
  // Whether the player may give tickets. If not, they are told why.
  bool Open();

  void OnClickDonateItem(int index);
  void OnAcceptDonateBtn();
  void ResetDonatePanel();
  // Forgets the gifts of the last room.
  void Reset();

  static void Describe(Type& type);

 private:
  void OnAnswer(Trades::State state, const std::string& word);

  std::optional<std::vector<models::RoomPlayerDonation>> known_;
  int currentDonateItemIndex_ = 0;
};

}  // namespace veloria
