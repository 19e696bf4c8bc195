#include "social/clans/ClanRequests.h"

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "time/TimeManager.h"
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

}  // namespace

void Ask(const char* action, const ClanForm& form, Answered onAnswer, const Words* failure) {
  UIManager::instance->ShowLoading(true);
  SendClanForm(
      action, form,
      [onAnswer](const Post::Respond& reply) {
        UIManager::instance->ShowLoading(false);
        onAnswer(reply.data);
      },
      [failure](const Post::Respond& error) {
        UIManager::instance->ShowLoading(false);
        if (failure && !TellIfGone(error.data)) Tell(*failure);
      });
}

void AskQuietly(const char* action, const ClanForm& form, Answered onAnswer, const Words& failure) {
  SendClanForm(
      action, form, [onAnswer](const Post::Respond& reply) { onAnswer(reply.data); },
      [failure](const Post::Respond& error) {
        Tell(error.data == "chat_muted"     ? closedForViolation
             : error.data == "is_profanity" ? politeWordsOnly
                                            : failure);
      });
}

void Lock(const char* name, std::initializer_list<Ref<Object>> controls) {
  constexpr int seconds = 10;
  const std::vector<Ref<Object>> locked = controls;
  SetInteractable(locked, false);
  TimeManager::instance->RemoveTimer(name);
  TimeManager::instance->AddTimer(
      {.timerName = name, .timerDuration = seconds, .onComplete = [locked] { SetInteractable(locked, true); }});
}

}  // namespace veloria::clans
