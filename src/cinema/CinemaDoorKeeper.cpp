#include "cinema/CinemaManager.h"
#include "ui/doors/CinemaDoor.h"

namespace veloria {

namespace {

class CinemaDoorKeeper final : public CinemaDoor {
 public:
  CinemaDoorKeeper() { instance = this; }
  bool IsOpen() const override { return CinemaManager::Instance->IsOpen(); }
  void OpenContent(int contentId) override {
    CinemaManager::Instance->OpenAnd([contentId](CinemaManager& cinema) { cinema.ShowContent(contentId); });
  }
  void OpenTables(const std::string& map) override {
    CinemaManager::Instance->OpenAnd([map](CinemaManager& cinema) { cinema.ShowLiveRooms(map); });
  }
} cinemaDoor;

}  // namespace

}  // namespace veloria
