#pragma once

#include <array>

#include "base/Words.h"
#include "engine/Component.h"
#include "online/zoruzada/ZoruZadaView.h"

namespace veloria {

class Text;
class Translation;

// How long a Daro Rize room goes on: its clock, and the offer of more time for tickets when the server makes one.
class ZoruZadaTime : public Component {
 public:
  Ref<Text> countDownTimerText;
  Ref<Object> extraTimeButton;  // beside the clock, while there is an offer
  Ref<Object> extraTimePanel;
  Ref<Translation> timeRemainTitle;
  std::vector<Ref<Text>> extraTimePrices;

  void Begin(const ZoruZadaView& room);
  void Follow(const ZoruZadaView& room);
  void Leave() { hasOffer_ = false; }
  // Shows the server's offer of more time.
  void ShowTimeRemain(const Words& words);

  void OpenExtraTime();
  void BuyExtraTime(int offer);

  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowOffer();
  void Pay(std::size_t offer, int price);

  std::array<int, 3> prices_{};
  int remaining_ = -1;  // the seconds that the server has told last
  double endsAt_ = 0;
  int shown_ = -1;
  std::int64_t roomEnd_ = 0;
  bool hasOffer_ = false;  // whether there is an offer; it may come before the room is shown
};

}  // namespace veloria
