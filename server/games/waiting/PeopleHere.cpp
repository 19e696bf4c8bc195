#include "server/games/waiting/PeopleHere.h"

#include "server/rooms/Rules.h"

namespace veloria::server {

namespace {

// How long a returning player still counts as absent. The game of a player who has closed it and opened it again tells
// only after it is connected that its player isn't at the table.
constexpr std::chrono::seconds returnIsSure{1};
constexpr std::chrono::seconds friendsAreChosen{15};
// How long a newcomer may take to get past the browser's warnings and to load the game.
constexpr std::chrono::seconds gameIsLoaded{90};
// How long a table waits at most for those who come by a link. The game begins a moment later, within six minutes.
constexpr std::chrono::seconds linksHoldTable{357};

}  // namespace

void SentLink::NoteLoading(std::size_t seats) {
  if (loading.size() >= seats) loading.pop_front();
  loading.push_back(Clock::now() + gameIsLoaded);
  AwaitUntil(loading.back());
}

void SentLink::AwaitRest() {
  until = {};
  AwaitUntil(Clock::now() + groupIsAwaited);
  for (const Clock::time_point loaded : loading) AwaitUntil(loaded);
}

void PeopleHere::Leave(const std::string& player) {
  since_.erase(player);
  lost_.erase(player);
  choosing_.erase(player);
  links_.erase(player);
}

void PeopleHere::Lose(const std::string& player) {
  lost_.try_emplace(player, Absence{.since = Clock::now()}).first->second.returnedAt.reset();
}

void PeopleHere::Return(const std::string& player) {
  if (const auto absence = lost_.find(player); absence != lost_.end()) absence->second.returnedAt = Clock::now();
}

std::vector<std::string> PeopleHere::TakeReturned() {
  std::vector<std::string> returned;
  for (const auto& [player, absence] : lost_) {
    if (absence.returnedAt && Clock::now() >= *absence.returnedAt + returnIsSure) returned.push_back(player);
  }
  for (const std::string& player : returned) lost_.erase(player);
  return returned;
}

void PeopleHere::SendLink(const std::string& host, bool isAwaited) {
  const Clock::time_point until = Clock::now() + linkStands;
  SentLink& link = links_[host];
  firstLink_ = firstLink_.value_or(Clock::now());
  link.until = isAwaited ? until : Clock::time_point();
  link.latest = isAwaited ? Clock::now() + linksHoldTable : Clock::time_point();
}

SentLink* PeopleHere::LinkOf(const std::string& host) {
  const auto link = links_.find(host);
  return link == links_.end() ? nullptr : &link->second;
}

std::map<std::string, const SentLink*> PeopleHere::OpenLinks() const {
  std::map<std::string, const SentLink*> open;
  for (const auto& [host, link] : links_) {
    if (Clock::now() < link.until && Have(host)) open[host] = &link;
  }
  return open;
}

bool PeopleHere::MayHoldOthers() const { return firstLink_ && Clock::now() < *firstLink_ + linksHoldTable; }

void PeopleHere::Choose(const std::string& player, bool isChoosing) {
  if (!isChoosing) {
    choosing_.erase(player);
  } else if (Have(player)) {
    choosing_.insert(player);
    choiceEnds_ = choiceEnds_.value_or(Clock::now() + friendsAreChosen);
  }
}

}  // namespace veloria::server
