#pragma once

#include "engine/Component.h"
#include "player/economy/Trades.h"

namespace veloria {

class InputField;
class KeyPrice;
class Text;
class Translation;

// The panel that offers the player another city for sale. It is shown in the place of a city that they haven't bought
// yet.
class CityLockPanel : public Component {
 public:
  Ref<Object> unlock;  // the button that buys the city; hidden while the purchase is running
  Ref<Text> newCityPriceText;
  Ref<Translation> unlockingNewCityText;
  // Tells the player that they must buy the previous city first.
  Ref<Object> unlockingNewCityWarningTextParentObj;
  Ref<Translation> unlockingNewCityWarningText;

  // Shows the offer to buy the city with this number. The player already has `owned` cities.
  void Show(int index, int owned);
  void OnClickUnlockCity();
  static void Describe(Type& type);

 private:
  void Unlock();
  void OnAnswer(Trades::State state, const std::string& word);

  int index_ = 0;
  bool isPreviousLocked_ = false;
};

// The panel in which the player renames the open city.
class CityNamePanel : public Component {
 public:
  Ref<InputField> editNameInputField;
  Ref<KeyPrice> price;

  void Open();
  void OnClickSetName();
  static void Describe(Type& type);

 private:
  void SetName();
  void OnAnswer(Trades::State state, const std::string& word);
};

}  // namespace veloria
