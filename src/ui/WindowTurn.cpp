/*
 * Decides when a window may open by itself, with one shared list of all living turns. The
 * constructor adds a turn to Line() and the destructor takes it out, so a turn holds back lower
 * ranks until it is destroyed, except while its isDue_ returns false. The waiting methods wrap
 * these checks in conditions that use the turn itself, so it has to outlive the wait.
 */
#include "ui/WindowTurn.h"

#include "ui/UIManager.h"
#include "ui/doors/TableDoor.h"

namespace veloria {

namespace {

std::vector<const WindowTurn*>& Line() {
  static std::vector<const WindowTurn*> line;
  return line;
}

}  // namespace

WindowTurn::WindowTurn(Rank rank) : WindowTurn(rank, nullptr) {}
WindowTurn::WindowTurn(Rank rank, std::function<bool()> isDue) : rank_(rank), isDue_(std::move(isDue)) {
  Line().push_back(this);
}
WindowTurn::~WindowTurn() { std::erase(Line(), this); }

bool WindowTurn::HasCome() const {
  if (rank_ != Rank::Asked) return UIManager::instance->IsMenuOpen() && IsNext(rank_);
  // Unlike in IsNext(), a turn without isDue_ holds nobody back here. The asking turn is in the
  // list too, so its own isDue_ must return false until it opens.
  const auto isRead = [](const WindowTurn* other) {
    return other->rank_ == Rank::Asked && other->isDue_ && other->isDue_();
  };
  return !IsAtTable() && std::ranges::none_of(Line(), isRead);
}

Until WindowTurn::Comes() const {
  return Until([this] { return HasCome(); });
}

Until WindowTurn::ComesBeforeGame() const {
  // The wait ends in either case, so the caller has to ask HasCome() afterwards.
  return Until([this] { return HasCome() || UIManager::instance->IsAtTable() || TableDoor::IsAwaited(); });
}

bool WindowTurn::IsNext(Rank rank) {
  return std::ranges::none_of(
      Line(), [rank](const WindowTurn* other) { return other->rank_ < rank && (!other->isDue_ || other->isDue_()); });
}

bool WindowTurn::IsDue(Rank rank) {
  return std::ranges::any_of(
      Line(), [rank](const WindowTurn* one) { return one->rank_ == rank && (!one->isDue_ || one->isDue_()); });
}

bool WindowTurn::IsAtTable() {
  const UIManager& ui = *UIManager::instance;
  return ui.IsAtTable() || TableDoor::IsAwaited() || ui.IsOnTheWay();
}

}  // namespace veloria
