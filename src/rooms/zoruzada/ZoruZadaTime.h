#pragma once

#include <array>

#include "base/Words.h"
#include "engine/Component.h"
#include "games/online/zoruzada/ZoruZadaView.h"

namespace veloria {

class Text;
class Translation;

// Shows how long the talk in a Daro Rize room still lasts, and offers more time for tickets when the server allows it.
class ZoruZadaTime : public Component {
 public:
  Ref<Text> countDownTimerText;
  // the button that buys more time for the talk, shown beside the clock while the server offers it
  Ref<Object> extraTimeButton;
  Ref<Object> extraTimePanel;
  Ref<Translation> timeRemainTitle;
  std::vector<Ref<Text>> extraTimePrices;

  void Begin(const ZoruZadaView& room);
  void Follow(const ZoruZadaView& room);
  void Leave() { hasOffer_ = false; }
  // Shows the message in which the server offers more time for the talk.
  void ShowTimeRemain(const Words& words);

  void OpenExtraTime();
  void BuyExtraTime(int offer);

  void Update() override;
  static void Describe(Type& type);

 private:
  void ShowOffer();
  void Pay(std::size_t offer, int price);

  std::array<int, 3> prices_{};
  int remaining_ = -1;  // how many seconds the talk in the room still lasts, as the server has told last
  double endsAt_ = 0;
  int shown_ = -1;
  std::int64_t roomEnd_ = 0;
  // Whether the server offers more time for the talk. It may do so before the room is shown.
  bool hasOffer_ = false;
};

}  // namespace veloria
