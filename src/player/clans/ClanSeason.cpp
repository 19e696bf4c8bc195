/*
 * Loads the season of clan wars into static fields and works out from them, by the server's clock,
 * the phase of the season, the time left and the prize that the player's clan can still share.
 * `Load` must have succeeded before the dates mean anything; until then both are 0. Listeners of
 * `changed` are told both from the clock's callback and after a season was read. `SeasonShares`
 * then splits such a prize among the members and writes the result as JSON.
 */
#include "player/clans/ClanSeason.h"

#include <chrono>

#include "base/Log.h"
#include "player/economy/ServerClock.h"
#include "services/backend/Social.h"

namespace veloria {

void ClanSeason::Load(std::function<void()> onError) {
  ServerClock::Ask([] { changed.Invoke(); });
  Social::GetClanSeasons(
      [](const Post::Respond& reply) {
        // Reads everything into local variables first, so an answer that fails halfway leaves the
        // earlier season whole.
        const bool isRead = log::Guard("GetClanSeasons", [&] {
          const Json season = Json::Parse(reply.data);
          const auto start = season["start_date"].As<std::int64_t>();
          const auto end = season["end_date"].As<std::int64_t>();
          std::vector<ClanSeasonRewards> prizes;
          for (const Json& prize : season["rewards"].Entries()) {
            prizes.push_back({prize.GetChecked("coin", 0), prize.GetChecked("gem", 0), prize.GetChecked("cup", -1)});
          }
          std::vector<Slide> pictures;
          for (const Json& slide : season["slider"].Entries()) {
            pictures.push_back({slide.GetChecked("image_url", ""), slide.GetChecked("image_link", "")});
          }
          startDate = start;
          endDate = end;
          rewards = std::move(prizes);
          slides = std::move(pictures);
        });
        if (isRead) changed.Invoke();
      },
      [onError](const Post::Respond&) {
        if (onError) onError();
      },
      std::chrono::seconds(60));
}

SeasonStatus ClanSeason::Status() {
  // With a start of 1000 and an end of 5000, the time 400 gives `nextSeason`, 3000 gives `active`
  // and 5000 gives `reward`.
  if (ServerClock::SecondsUntil(startDate) > 0) return SeasonStatus::nextSeason;
  return ServerClock::SecondsUntil(endDate) > 0 ? SeasonStatus::active : SeasonStatus::reward;
}

std::int64_t ClanSeason::RemainedSeconds() {
  return ServerClock::SecondsUntil(Status() == SeasonStatus::nextSeason ? startDate : endDate);
}

const ClanSeasonRewards* ClanSeason::OwnReward() {
  const auto& clans = Clans::data.clansData;
  const auto listed = std::ranges::find(clans, Clans::Own().clanId, &Clan::clanId);
  // Ranks count from 0, so the best clan gets `rewards[0]`. A place below 0 means that none is
  // set, and the clan's position in the list is used.
  const auto rank = static_cast<std::size_t>(Clans::Own().place < 0 ? listed - clans.begin() : Clans::Own().place);
  const bool isWon = Clans::HasClan() && listed != clans.end() && rank < rewards.size();
  // The pointer leads into `rewards`, so it must not be kept beyond the next `Load`, which
  // replaces that list.
  return isWon && !Clans::Own().seasonRewardReceived ? &rewards[rank] : nullptr;
}

SeasonShares::SeasonShares(const ClanSeasonRewards& reward, const std::vector<MemberData>& members) : reward_(reward) {
  const int count = static_cast<int>(members.size());
  // Rounds up: 100 coins for 3 members give (100 + 2) / 3 = 34 each, so `RemainCoin` starts at 100
  // - 102 = -2. Without members this is never called, so nothing is divided by 0.
  const auto part = [count](int all) { return (all + count - 1) / count; };
  for (const MemberData& member : members) shares.push_back({member.clientId, part(reward.coin), part(reward.gem)});
}

int SeasonShares::RemainCoin() const {
  // Counted anew at each call, because `shares` is public and its amounts can change.
  int rest = reward_.coin;
  for (const Share& share : shares) rest -= share.coin;
  return rest;
}

int SeasonShares::RemainTicket() const {
  int rest = reward_.gem;
  for (const Share& share : shares) rest -= share.ticket;
  return rest;
}

Json SeasonShares::Write() const {
  Json list = Json::List();
  for (const Share& share : shares) {
    list.Add(Json::Record{{"client_id", share.clientId},
                          {"gift", Json::Record{{"coin", share.coin}, {"ticket", share.ticket}}}});
  }
  return list;
}

}  // namespace veloria
