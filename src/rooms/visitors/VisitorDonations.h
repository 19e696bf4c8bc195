#pragma once

#include "economy/Trades.h"
#include "engine/Component.h"
#include "models/room/Spectators.h"

namespace veloria {

class Animation;
class Text;
class Translation;

// Tickets that spectators give to all who play: what there is to give, a window that tells who gets how much, and the
// news of every gift.
class VisitorDonations : public Component {
 public:
  std::vector<Ref<Text>> donateItems;  // the amounts in the bar
  Ref<Object> tray;                    // holds them in a room to talk in

  Ref<Object> donatePanel;
  Ref<Text> donateTicketFeeText;
  Ref<Text> donateTicketPerPlayerText;
  Ref<Text> donateTicketPiggyBankText;  // what comes back into the money jar

  Ref<Animation> donateDonePopup;
  Ref<Translation> donateReceiveText;

  // Announces the first gift that hasn't been announced yet; those that were there before the player are only counted.
  void ReceiveDonate(const models::RoomPlayerDonationData& donations, bool isReceiver);
  // Whether the player may give. If not, he is told.
  bool Open();

  void OnClickDonateItem(int index);
  void OnAcceptDonateBtn();
  void ResetDonatePanel();
  // Forgets the room.
  void Reset();

  static void Describe(Type& type);

 private:
  void OnAnswer(Trades::State state, const std::string& word);

  std::optional<std::vector<models::RoomPlayerDonation>> known_;
  int currentDonateItemIndex_ = 0;
};

}  // namespace veloria
