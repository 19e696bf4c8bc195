#pragma once

#include "city/CityModels.h"
#include "economy/Trades.h"
#include "engine/Component.h"

namespace veloria {

class BasePlayer;
class Text;

// What a visitor sees and does in a city, except for the chat: its owner and age, a like, and tickets for the owner.
class CityVisitorPanel : public Component {
 public:
  Ref<BasePlayer> basePlayer;
  Ref<Text> cityInfoCreateDateText;
  Ref<Text> cityInfoUpdateDateText;
  Ref<Object> likedObj;
  Ref<Text> donateTickets;         // the tickets that the visitor has
  std::vector<int> donateAmounts;  // the amounts on the buttons in the sheet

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
