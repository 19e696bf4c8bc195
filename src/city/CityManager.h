#pragma once

#include "city/CityInventory.h"
#include "city/CityModels.h"
#include "engine/ui/Event.h"

namespace veloria {

// The city that is open: how it is loaded and stored, and who may change it. `CityWorld` holds its souvenirs, and
// `CityUIManager` is the screen with its buttons. Both are built when the first city is opened.
class CityManager : public Component {
 public:
  using Done = std::function<void()>;
  using Got = std::function<void(const CityMapResponse&)>;

  static inline Ref<CityManager> Instance;
  // Raised with true when a city becomes visible or replaces another one, and with false when no city is visible any
  // more.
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
  // The server's record of the city that is open. `City` throws Error if no city is open.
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

  // Likes the open city, or takes the like back. `isLiked` tells whether the player sees now that they like it.
  void LikeCity(bool isLiked, std::function<void(CityReactionType)> onDone, Done onError);

  void Awake() override { Instance = this; }
  static void Describe(Type& type);

 private:
  void Show(const CityMapResponse& data, bool visitor);
  void FoundFirstCity(const CityMapResponse& data, Done onComplete);
  void Leave();
  // Leads back to the city from which the player has come to this one. If there is none, closes the city's screen.
  void StepBack();
  // Stores the city at intervals while its owner is building, so that hardly anything is lost if the game ends
  // suddenly.
  Routine SaveSoon();

  int changes_ = 0;  // how often the open city was changed since the start of the game
  int stored_ = 0;   // the number of the last change to the city that the back end has stored or refused
  RoutineHandle saving_;
  bool isStoring_ = false;
  // A caller who waits until the city is stored: how many changes the city had at the time of the call, and the
  // function to call afterwards.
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
    bool isRandom = false;  // whether the player has found this city by visiting random cities, one after another
  };
  std::vector<Step> steps_;  // the cities that the player has visited before the present one, for the way back
  Ref<Object> panel_;
};

}  // namespace veloria
