#include "chat/DozuRizUtil.h"
#include "cinema/CinemaManager.h"
#include "tablelist/OnlineVipUIHelper.h"

// The ways into the cinema from elsewhere: the chat's links and the lists of tables.

namespace veloria {

namespace {

const bool areDoorsPlugged = [] {
  DozuRizUtil::openCinema = [](int contentId) {
    CinemaManager::Instance->OpenAnd([contentId](CinemaManager& cinema) { cinema.ShowContent(contentId); });
  };
  OnlineVipUIHelper::isCinemaOpen = [] { return CinemaManager::Instance->IsOpen(); };
  OnlineVipUIHelper::openCinema = [](const std::string& map) {
    CinemaManager::Instance->OpenAnd([map](CinemaManager& cinema) { cinema.ShowLiveRooms(map); });
  };
  return true;
}();

}  // namespace

}  // namespace veloria
