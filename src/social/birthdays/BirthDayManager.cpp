/*
 * Fetches today's birthdays and the price of a birthday message. The price is read first, since a
 * negative one ends the work before the server is asked. Listeners of the event are called once
 * with the emptied list and again when the answer has filled it, so a view must cope with both.
 */
#include "social/birthdays/BirthDayManager.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/launch/StartSteps.h"
#include "services/backend/Social.h"
#include "services/settings/Configuration.h"

namespace veloria {

namespace {

const StartRequest birthdays("BirthDayManager.Init", BirthDayManager::Init);

}  // namespace

void BirthDayManager::Init() {
  players.clear();
  GetSendBirthDayMessageCostData();
  // If there is no price or the request fails, this is the only call, and views are left with an
  // empty list.
  changed.Invoke();
  if (birthDayMessageCost < 0) return;
  Social::GetBirthdays(
      [](const Post::Respond& reply) {
        log::Guard("BirthDayManager Init", [&] {
          const auto birthdays = models::FromJson<models::BirthdayResponse>(reply.data).value();
          players.assign(birthdays.clientExposedData.begin(), birthdays.clientExposedData.end());
          changed.Invoke();
        });
      },
      [](const Post::Respond& error) {
        log::Warning("BirthDayManager Init Err: " + error.data);
        birthdays.GotNoAnswer();
      });
}

void BirthDayManager::GetSendBirthDayMessageCostData() {
  birthDayMessageCost = -1;
  const Challenge* costs = Challenge::Find(Configuration::GameData(), "change_cost");
  if (!costs) return log::Warning("change_cost Key Not Found In GameData");
  log::Guard("GetSendBirthDayMessageCostData", [&] {
    const Challenge::Step* step = costs->FindStep("birthday_message");
    if (!step || !step->win_conditions) return;
    // Each entry overwrites the one before: with the counts "5" and "8", the price is 8.
    for (const Challenge::Item& cost : *step->win_conditions) {
      birthDayMessageCost = ParseNumber<int>(cost.item_count.value_or(""));
    }
  });
}

models::RoomOnlinePlayer ToPlayer(const models::ClientExposedData& player) {
  return {.playerId = player.clientId,
          .name = player.clientName,
          .border = models::PackBorder(std::max(player.borderLevelIndex, 0), player.legendaryBorderIndex),
          .avatar = player.avatarIndex,
          .level = player.borderLevelIndex,
          .verificationType = player.verificationType};
}

}  // namespace veloria
