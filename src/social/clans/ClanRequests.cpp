/*
 * Sends the clan screens' requests: an answer goes to the caller's function, and a refusal becomes
 * a message for the player, chosen by the server's word. Separately, named timers keep controls
 * disabled for a while after a save.
 */
#include "social/clans/ClanRequests.h"

#include <map>

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "player/countdowns/TimeManager.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria::clans {

namespace {

void SetInteractable(const std::vector<Ref<Object>>& controls, bool isInteractable) {
  for (const Ref<Object>& control : controls) {
    if (!control) continue;
    if (auto* button = control->Find<Button>()) button->interactable = isInteractable;
    if (auto* toggle = control->Find<Toggle>()) toggle->interactable = isInteractable;
  }
}

// Finds the message that tells the player why the server has refused a request about clans. For an unknown reason this
// is `mishap`, a general message.
const Words& WhyRefused(const std::string& word, const Words& mishap) {
  // The whole word must match: "clan is full" gives `isFull`, while an unlisted word gives
  // `mishap`. In that case the result refers to the caller's object and lives no longer than it.
  static const std::map<std::string, Words> reasons = {
      {"not_found", playerIsGone},
      {"unknown clan", {.fa = "این اکیپ دیگر وجود ندارد", .en = "This clan no longer exists"}},
      {"has not asked", {.fa = "این درخواست دیگر وجود ندارد", .en = "This request no longer exists"}},
      {"clan is closed", isClosed},
      {"clan is full", isFull},
      {"chat_muted", closedForViolation},
      {"is_profanity", politeWordsOnly}};
  const auto reason = reasons.find(word);
  return reason == reasons.end() ? mishap : reason->second;
}

}  // namespace

// `failure` is kept as a pointer until the server replies, so it must outlive the request, for
// example as a static object. With null, a refusal shows nothing.
void Ask(const char* action, const ClanForm& form, Answered onAnswer, const Words* failure) {
  const auto answer = [onAnswer](const Post::Respond& reply) { onAnswer(reply.data); };
  const auto refuse = [failure](const Post::Respond& error) {
    if (failure) Tell(WhyRefused(error.data, *failure));
  };
  SendClanForm(action, form, WhileLoading(answer), WhileLoading(refuse));
}

// Copies `failure` into the callback, so unlike with `Ask` a temporary will do.
void AskQuietly(const char* action, const ClanForm& form, Answered onAnswer, const Words& failure) {
  SendClanForm(
      action, form, [onAnswer](const Post::Respond& reply) { onAnswer(reply.data); },
      [failure](const Post::Respond& error) { Tell(WhyRefused(error.data, failure)); });
}

void Lock(const char* name, std::initializer_list<Ref<Object>> controls) {
  constexpr int seconds = 10;
  // The timer's callback needs its own copy, since the array behind an initializer list is gone by
  // then.
  const std::vector<Ref<Object>> locked = controls;
  SetInteractable(locked, false);
  // Removing the old timer first makes the ten seconds count from the latest call.
  TimeManager::instance->RemoveTimer(name);
  TimeManager::instance->AddTimer(
      {.timerName = name, .timerDuration = seconds, .onComplete = [locked] { SetInteractable(locked, true); }});
}

}  // namespace veloria::clans
