#include "ui/menu/MenuCounters.h"

#include <charconv>

#include "app/GameManager.h"
#include "base/Numbers.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/widgets/CoinMove.h"

namespace veloria {

namespace {

// People and servers write numbers in many ways: " 1,234.50 ", "-5", "5-", "(5)", "1e3".
std::optional<double> ReadNumber(std::string_view text) {
  const auto trim = [&] {
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
  };
  trim();
  bool isNegative = false;
  if (text.starts_with('(') && text.ends_with(')')) {
    isNegative = true;
    text = text.substr(1, text.size() - 2);
  } else if (text.starts_with('-') || text.starts_with('+')) {
    isNegative = text.front() == '-';
    text.remove_prefix(1);
  } else if (text.ends_with('-') || text.ends_with('+')) {
    isNegative = text.back() == '-';
    text.remove_suffix(1);
  }
  trim();
  if (text.empty() || !(std::isdigit(static_cast<unsigned char>(text[0])) || text[0] == '.')) return {};
  std::string plain(text);
  const std::size_t point = std::min(plain.find('.'), plain.size());
  plain.erase(std::remove(plain.begin(), plain.begin() + static_cast<std::ptrdiff_t>(point), ','),
              plain.begin() + static_cast<std::ptrdiff_t>(point));
  double value = 0;
  const auto [end, error] = std::from_chars(plain.data(), plain.data() + plain.size(), value);
  if (error != std::errc() || end != plain.data() + plain.size()) return {};
  return isNegative ? -value : value;
}

}  // namespace

void MenuCounters::Describe(Type& type) {
  type.Field("coin", &MenuCounters::coin);
  type.Field("ticket", &MenuCounters::ticket);
  type.Field("lucky", &MenuCounters::lucky);
  type.Field("level", &MenuCounters::level);
  type.Field("ticketDonate", &MenuCounters::ticketDonate);
  type.Field("ticketDonateObj", &MenuCounters::ticketDonateObj);
  type.Field("ticketBlocked", &MenuCounters::ticketBlocked);
  type.Field("ticketBlockedObj", &MenuCounters::ticketBlockedObj);
  type.Field("maxCoin", &MenuCounters::maxCoin);
  type.Field("maxTicket", &MenuCounters::maxTicket);
  type.Field("maxDonateTicket", &MenuCounters::maxDonateTicket);
  type.Field("coin3D", &MenuCounters::coin3D);
  type.Field("ticket3D", &MenuCounters::ticket3D);
  type.Field("coin3DParent", &MenuCounters::coin3DParent);
  type.Field("targetCoin", &MenuCounters::targetCoin);
  type.Field("targetTicket", &MenuCounters::targetTicket);
  type.Field("coinParticle", &MenuCounters::coinParticle);
}

std::string MenuCounters::SetNut(const std::string& number) {
  if (number.find_first_not_of(" \t\r\n") == std::string::npos) return "";
  const auto value = ReadNumber(number);
  return value ? FormatNumber(*value, 2) : number;
}

std::string MenuCounters::SetNut(int number) { return FormatInteger(number); }

void MenuCounters::ShowCoin() { coin->text = SetNut(GameManager::instance->Coin()); }
void MenuCounters::SetTicket() { ticket->text = SetNut(GameManager::instance->Ticket()); }
void MenuCounters::SetLucky() {
  for (const Ref<Text>& label : lucky) label->text = SetNut(GameManager::instance->Lucky());
}

void MenuCounters::SetLevel() {
  for (const Ref<Text>& label : level) label->text = std::to_string(GameManager::instance->Level());
}

void MenuCounters::SetTicketDonate() {
  const int count = GameManager::instance->TicketDonate();
  ticketDonateObj->SetActive(count >= 1);
  if (count >= 1) ticketDonate->text = SetNut(count);
}

void MenuCounters::SetTicketBlock() {
  const int count = GameManager::instance->TicketBlock();
  ticketBlockedObj->SetActive(count >= 1);
  if (count >= 1) ticketBlocked->text = " - " + std::to_string(count);
}

void MenuCounters::CkeckMaxResources() {
  const GameManager& game = *GameManager::instance;
  maxCoin->SetActive(game.Coin() >= game.MaxTotalCoin());
  maxTicket->SetActive(game.Ticket() >= game.MaxTotalTicket());
  maxDonateTicket->SetActive(game.TicketDonate() >= game.MaxTotalDonateTicket());
}

Routine MenuCounters::CountUp(Ref<Text> label, int GameManager::*temp, std::function<int()> balance, bool isLarge,
                              int mostSteps, std::function<void()> onDone) {
  GameManager& game = *GameManager::instance;
  for (int step = 0; isLarge ? step < mostSteps : game.*temp < balance(); ++step) {
    label->text = SetNut(game.*temp += 10);
    co_await Seconds(0.1f);
  }
  label->text = SetNut(balance());
  if (onDone) onDone();
}

Routine MenuCounters::SetCoin(int gain, std::function<void()> onDone) {
  GameManager& game = *GameManager::instance;
  AudioManager::instance->PlayAudioEffect(AudioManager::instance->collectCoins);
  if (gain > 0) UIManager::instance->StartRoutine(Obj3D(coin3D, targetCoin, 10, {}));
  co_await Seconds(2);
  co_await CountUp(
      coin, &GameManager::coinTemp, [&game] { return game.Coin(); }, gain > 100, 9, std::move(onDone));
}

Routine MenuCounters::SetTicket(int gain, std::function<void()> onDone) {
  GameManager& game = *GameManager::instance;
  AudioManager::instance->PlayAudioEffect(AudioManager::instance->collectCoins);
  if (gain > 0) UIManager::instance->StartRoutine(Obj3D(ticket3D, targetTicket, 5, {}));
  co_await Seconds(1.5f);
  co_await CountUp(
      ticket, &GameManager::ticketTemp, [&game] { return game.Ticket(); }, gain > 50, 4, std::move(onDone));
}

Routine MenuCounters::Obj3D(Ref<Object> pattern, Ref<Object> target, int count, std::function<void()> onDone) {
  Random& random = World::Get().random;
  std::vector<Ref<CoinMove>> flying;
  for (int i = 0; i < count; ++i) {
    Object& copy = Object::Copy(*pattern, coin3DParent.Get());
    copy.SetLocalPosition({static_cast<float>(random.Range(-200, 200)), static_cast<float>(random.Range(-200, 200))});
    copy.SetActive(true);
    flying.emplace_back(copy.Get<CoinMove>());
    co_await Seconds(0.1f);
  }
  co_await Seconds(0.2f);
  for (const Ref<CoinMove>& coinMove : flying) {
    if (coinMove) coinMove->target = target;
    co_await Seconds(0.08f);
  }
  if (onDone) onDone();
}

}  // namespace veloria
