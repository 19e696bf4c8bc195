#pragma once

#include <functional>

#include "city/CityInventory.h"
#include "city/CityModels.h"
#include "engine/ui/Event.h"

namespace veloria {

// Manages the city that the player has opened, their own or another player's: loads it from the server, stores its
// changes, and knows whether the player may change it. `CityWorld` draws its souvenirs, and `CityUIManager` its
// buttons.
class CityManager : public Component {
 public:
  using Done = std::function<void()>;
  using Got = std::function<void(const CityMapResponse&)>;

  static inline Ref<CityManager> instance;
  // Raised with true when a city appears on the screen, and with false when the player leaves it.
  static inline Event<bool> toggled;

  bool isVisitor = false;
  int selectedMusicID = -1;  // the id of the song that plays in the city; -1 if there is none
  CityInventory inventory;

  // --- A walk through the cities of other players ---
  struct RandomCityHelper {
    bool isRandomCity = false;
    std::vector<RandomSouvenirCity> randomCityIDs;
    int currentRandomCityIndex = -1;

    void GetRandomCityIDs(std::function<void()> onDone, std::function<void()> onError);
  };
  RandomCityHelper randomCityHelper;

  // --- Opening ---
  void OnClickOpenMyCityInMainMenu();
  void OnClickOpenRandomCity();
  // Opens the first city of this player.
  void OpenCityOf(const std::string& playerId, bool visitor);
  // Opens a city. First stores what its owner has changed in the city that was open. `onComplete` is called in any
  // case.
  void OpenCity(const CityMapResponse& data, bool visitor, Done onComplete = {});
  static void GetCityByID(const std::string& clientId, int id, Got onDone, Done onError);
  bool IsCityPanelOpen() const;  // whether the city's screen is open, even if another window covers it
  // What the server has sent about the open city. `City` throws Error if no city is open.
  const CityMapResponse& Response() const { return response_; }
  const CityData& City() const { return response_.city.value(); }

  // --- Leaving ---
  void OnClickCloseCityFromVisitor();
  void OnClickCloseCityFromPlayer();

  // --- Storing ---
  bool IsCurrentMapEdited() const { return changes_ != stored_; }
  void SaveCurrentMap(Done onDone, Done onError);
  // Changes one of the open city's settings and keeps the others:
  //   SaveSettings([=](CityMetaData& settings) { settings.musicID = id; }, onDone, onError);
  void SaveSettings(const std::function<void(CityMetaData&)>& change, Done onDone, Done onError);
  void SetCommentsState(bool state, Done onDone, Done onError);

  // Adds a city that the player has bought. Called as soon as the back end has confirmed the purchase.
  void AddCity(int id);
  void Rename(int id, const std::string& name);

  // Likes the open city or takes the like back, when the player has tapped the heart. `isLiked` tells whether the heart
  // was lit before the tap.
  void LikeCity(bool isLiked, std::function<void(CityReactionType)> onDone, Done onError);

  static void Describe(Type& type);

 private:
  void Show(const CityMapResponse& data, bool visitor);
  void FoundFirstCity(const CityMapResponse& data, Done onComplete);
  void Leave();
  // Returns the player to the city that they visited before this one. If there was none, closes the city's screen.
  void StepBack();
  // Stores the city every few seconds while its owner is building, so that little is lost if the game crashes.
  Routine SaveWhileEdited();

  int changes_ = 0;  // how many changes the player has made to cities since the game was started
  int stored_ = 0;   // how many of the player's changes to cities the server has already stored or refused
  RoutineHandle saving_;
  bool isStoring_ = false;
  // A caller who waits until the city is stored. `changes` is the number of the last change that must be stored for
  // them. Then `onDone` is called, or `onError` if that has failed.
  struct Waiting {
    int changes = 0;
    Done onDone, onError;
  };
  std::vector<Waiting> waiting_;
  CityMapResponse response_;
  struct Step {
    std::string owner;
    int city = 0;
    bool isVisitor = false;
    // In the list of visited cities: whether the player came to this one by the button for random cities.
    bool isRandom = false;
  };
  std::vector<Step> steps_;  // the cities that the player has visited before the present one, for the way back
  Ref<Object> panel_;
};

}  // namespace veloria
