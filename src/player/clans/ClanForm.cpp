/*
 * Fills in and sends requests about clans, and counts the answered ones in Clans::actions.
 */
#include "player/clans/ClanForm.h"

#include "player/OwnId.h"
#include "player/clans/Clans.h"

namespace veloria {

ClanForm OwnClanForm() { return {.requestId = OwnId(), .clanId = Clans::Own().clanId}; }

void SendClanForm(const char* action, const ClanForm& form, Post::Callback onDone, Post::Callback onError,
                  const std::string& key) {
  Social::ActionClans(
      action, form,
      [onDone = std::move(onDone)](const Post::Respond& reply) {
        // Counted before the callback runs, so that a list which the callback requests isn't
        // already outdated.
        ++Clans::actions;
        if (onDone) onDone(reply);
      },
      std::move(onError), key);
}

}  // namespace veloria
