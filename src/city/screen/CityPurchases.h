#pragma once

#include "economy/Trades.h"
#include "engine/Component.h"

namespace veloria {

class InputField;
class KeyPrice;
class Text;
class Translation;

// Offers the player his next city, in the place of a city that he hasn't yet.
class CityLockPanel : public Component {
 public:
  Ref<Object> unlock;  // the key; there is none while a city is on its way
  Ref<Text> newCityPriceText;
  Ref<Translation> unlockingNewCityText;
  Ref<Object> unlockingNewCityWarningTextParentObj;  // the one before it isn't open either
  Ref<Translation> unlockingNewCityWarningText;

  // By its place among the player's cities, of which he has `owned`.
  void Show(int index, int owned);
  void OnClickUnlockCity();
  static void Describe(Type& type);

 private:
  void Unlock();
  void OnAnswer(Trades::State state, const std::string& word);

  int index_ = 0;
  bool isPreviousLocked_ = false;
};

// Gives the open city another name.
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
