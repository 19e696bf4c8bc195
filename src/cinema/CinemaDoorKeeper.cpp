/*
 * Hands calls made through the CinemaDoor interface on to CinemaManager: one static object
 * registers itself as the door, and its opening calls go through OpenAnd, so the item or tables
 * appear after the page.
 */
#include "cinema/CinemaManager.h"
#include "ui/doors/CinemaDoor.h"

namespace veloria {

namespace {

class CinemaDoorKeeper final : public CinemaDoor {
 public:
  CinemaDoorKeeper() { instance = this; }
  bool IsOpen() const override { return CinemaManager::instance->IsOpen(); }
  void OpenContent(int contentId) override {
    CinemaManager::instance->OpenAnd([contentId](CinemaManager& cinema) { cinema.ShowContent(contentId); });
  }
  void OpenTables(const std::string& map) override {
    CinemaManager::instance->OpenAnd([map](CinemaManager& cinema) { cinema.ShowLiveRooms(map); });
  }
} cinemaDoor;

}  // namespace

}  // namespace veloria
