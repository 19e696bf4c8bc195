#pragma once

#include "city/CityModels.h"
#include "engine/Component.h"
#include "player/economy/Trades.h"

namespace veloria {

class BasePlayer;
class Text;

// The panel for visitors of a city. It shows the city's owner, and when the city was created and last changed. Visitors
// can like the city and give tickets to its owner.
class CityVisitorPanel : public Component {
 public:
  Ref<BasePlayer> basePlayer;
  Ref<Text> cityInfoCreateDateText;
  Ref<Text> cityInfoUpdateDateText;
  Ref<Object> likedObj;
  Ref<Text> donateTickets;         // the label with the number of tickets that the visitor has
  std::vector<int> donateAmounts;  // the numbers of tickets that a visitor can give, one for each button

  void Show(const CityMapResponse& response);
  void OnClickLikeButton();
  void OnClickDonateItem(int index);
  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowTickets();
  void Donate(int amount);
  static void OnAnswer(Trades::State state, const std::string& word);
};

}  // namespace veloria
