/*
 * Holds the latest list of clans, remembers the id of the player's clan in the preferences, and
 * sends the requests that belong to clan wars. The stored id decides whether `LoadOwn` asks the
 * services at all: it does so if the id is missing or filled, but not if it is empty. A successful
 * `Load` replaces the data, stores the id and raises `changed`, in this order, so that listeners
 * find everything up to date.
 */
#include "player/clans/Clans.h"

#include "base/FindBy.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/OwnId.h"
#include "player/economy/ServerClock.h"
#include "server/configuration/Configuration.h"
#include "server/configuration/Records.h"
#include "services/backend/Social.h"

namespace veloria {

namespace {

// The preference with the id of the player's clan. It is empty for a player without a clan, and missing while this is
// unknown.
constexpr const char* ownClan = "clan_id";

// Only an answer that equals `allowed` exactly counts as a yes; a different answer and a failed
// request both give false. The lambda keeps the bare pointer `allowed`, so it must outlive the
// request, as a string literal does.
void AskAllowed(const char* action, const char* allowed, const std::function<void(bool)>& onDone) {
  Social::ActionClans(
      action, {.requestId = OwnId(), .clanId = Clans::Own().clanId},
      [onDone, allowed](const Post::Respond& reply) { onDone(reply.data == allowed); },
      [onDone](const Post::Respond&) { onDone(false); });
}

}  // namespace

const ClanRules& Clans::Rules() {
  // Read at the first call and kept, so references to the rules stay valid.
  static const ClanRules rules = configuration::ReadAs(configuration::Folder() / "clans.json", ClanRules::Read);
  return rules;
}

const MemberData* Clans::Me() { return Own().Find(OwnId()); }

const Clan* Clans::Find(const std::string& clanId) { return FindBy(data.clansData, &Clan::clanId, clanId); }

void Clans::Load(std::function<void(bool)> onDone) {
  const auto finish = [onDone](bool isLoaded) {
    if (onDone) onDone(isLoaded);
  };
  Social::ActionClans(
      "get_clans_list", {.requestId = OwnId()},
      [finish, onDone, asked = actions](const Post::Respond& reply) {
        // `asked` is the count of actions when the request was sent. If it was 3 and is 4 now,
        // this list may lack the effect of the fourth action, so it is dropped and requested
        // again. `onDone` then waits for the newer answer.
        if (asked != actions) return Load(onDone);
        // If reading throws, `data` isn't assigned and keeps the earlier clans.
        const bool isRead = log::Guard("get_clans_list", [&] { data = ClansData::Read(reply.data); });
        if (isRead) {
          isKnown = true;
          // An empty id is stored too: it tells `LoadOwn` that the player has no clan, while a
          // missing one means that this is unknown.
          Preferences::SetString(ownClan, Own().clanId);
          changed.Invoke();
        }
        finish(isRead);
      },
      [finish](const Post::Respond&) { finish(false); });
}

void Clans::LoadOwn(std::function<void(bool isLoaded)> onDone) {
  const bool isUnknown = !Preferences::Has(ownClan);
  if (isUnknown && HasClan()) {  // the loaded clan belongs to another account, which was used on this device before
    data.myClanData = {};
    changed.Invoke();
  }
  // If the stored id is empty, nothing is requested and `onDone` isn't called.
  if (isUnknown || !Preferences::GetString(ownClan).empty()) Load(std::move(onDone));
}

void Clans::ClearOwn() {
  data.myClanData = {};
  // The preference is emptied, not removed, since `LoadOwn` would take a missing one as a reason
  // to ask again.
  Preferences::SetString(ownClan, "");
  changed.Invoke();
}

void Clans::HaveActiveSession(std::function<void(bool)> onDone, std::function<void()> onError) {
  Social::ActionClans(
      "session_status", {},
      [onDone, onError](const Post::Respond& reply) {
        bool isActive = false;
        const bool isRead = log::Guard("HaveActiveSession, Err", [&] {
          const Json status = Json::Parse(reply.data);
          // Accepts both spellings of the key; without either, no season counts as active.
          isActive = status.GetChecked(status.Has("IsActive") ? "IsActive" : "isActive", false);
        });
        // The callbacks run outside the guard, so an exception from `onDone` isn't mistaken for an
        // unreadable answer.
        if (isRead && onDone) onDone(isActive);
        if (!isRead && onError) onError();
      },
      [onError](const Post::Respond& error) {
        log::Warning("HaveActiveSession, Err: " + error.data);
        if (onError) onError();
      });
}

void Clans::CheckWarLimit(std::function<void(bool)> onDone) { AskAllowed("check_limit", "ok", onDone); }
void Clans::CheckAndDecreaseLimit(std::function<void(bool)> onDone) { AskAllowed("war", "war", onDone); }

void Clans::UpdateClanScore(int score, const std::string& loserClanId, const std::string& loserId,
                            std::function<void(bool)> onDone) {
  Social::ActionClans(
      "win",
      {.requestId = OwnId(), .clanId = Own().clanId, .score = score, .loserClanId = loserClanId, .loserId = loserId},
      [onDone](const Post::Respond& reply) {
        if (reply.data == "data update") onDone(true);
      },
      [onDone](const Post::Respond&) { onDone(false); });
}

bool Clans::IsUsed(DonateGoal kind) {
  const auto& stones = Own().stones;
  const auto stone = std::ranges::find(stones, kind, &Stone::kind);
  // A kind that the clan doesn't have counts as unused, like one whose time is over.
  return stone != stones.end() && ServerClock::SecondsUntil(stone->endDate) > 0;
}

int Clans::PriceOf(const Stone& stone) {
  // The price of a level is the clan's own donation goal, whatever the count and base price of the
  // stone say.
  return stone.kind == DonateGoal::Level ? Own().donateMax : StonePrice(stone.count, stone.basePrice, Own().level);
}

}  // namespace veloria
