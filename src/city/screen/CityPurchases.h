#pragma once

#include "economy/Trades.h"
#include "engine/Component.h"

namespace veloria {

class InputField;
class KeyPrice;
class Text;
class Translation;

// Offers the player their next city. The panel stands in the place of a city that the player doesn't have yet.
class CityLockPanel : public Component {
 public:
  Ref<Object> unlock;  // the button; hidden while a city is being bought
  Ref<Text> newCityPriceText;
  Ref<Translation> unlockingNewCityText;
  // Tells the player that they must open the city before this one first.
  Ref<Object> unlockingNewCityWarningTextParentObj;
  Ref<Translation> unlockingNewCityWarningText;

  // Shows the offer for the city on this place; the player has `owned` cities.
  void Show(int index, int owned);
  void OnClickUnlockCity();
  static void Describe(Type& type);

 private:
  void Unlock();
  void OnAnswer(Trades::State state, const std::string& word);

  int index_ = 0;
  bool isPreviousLocked_ = false;
};

// The panel that gives the open city another name.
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
