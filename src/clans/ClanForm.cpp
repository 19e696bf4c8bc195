/*
 * Fills in and sends the data of a clan's action. A form begins with the player's id and their
 * clan's id, the caller sets what the action needs, and sending copies all fields into the
 * request.
 */
#include "clans/ClanForm.h"

#include "clans/Clans.h"
#include "player/OwnId.h"
#include "services/backend/Social.h"

namespace veloria {

ClanForm ClanForm::Own() { return {.requestId = OwnId(), .clanId = Clans::Own().clanId}; }

void ClanForm::Send(const char* action, Post::Callback onDone, Post::Callback onError, const std::string& key) const {
  Social::ActionClans(
      action,
      {.requestId = requestId,
       .clanId = clanId,
       .donate = donate,
       .clanName = clanName,
       .donateMax = donateMax,
       .borderIndex = borderIndex,
       .flagIndex = flagIndex,
       .maxMember = maxMember,
       .permission = permission,
       .bio = bio,
       .minLevel = minLevel,
       .sendAdmins = sendAdmins,
       .rules = rules,
       .stoneIndex = stoneIndex,
       .stoneDonate = stoneDonate},
      [onDone = std::move(onDone)](const Post::Respond& reply) {
        // Counted before the callback runs, so that a list requested from within it already
        // belongs to the new count. Failed requests don't count.
        ++Clans::actions;
        if (onDone) onDone(reply);
      },
      std::move(onError), key);
}

}  // namespace veloria
