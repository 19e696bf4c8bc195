#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Words.h"

namespace veloria::push {

// The fixed sentences of the notifications that players' games send each other, for example when a player invites a
// friend.
enum class Sentence {
  newMessage,
  lookIntoInbox,
  newMessageFrom,
  isOnline,
  playTogether,
  friendRequest,
  wantsToBeFriend,
  requestAccepted,
  newFriend,
  invitationFrom,
  from,
  answerFrom,
  comeAndPlay,
  wantsToPlay,
  waitsAtTable,
  waitsInRoom,
  isBusy,
  notNow,
  cannotCome,
  isAway,
  missedCall,
  gift
};

// A sentence as it is sent and as players read it, with a star for each name or number. What is sent must never change:
// other versions of the game recognise a sentence only by exactly the same text.
struct Wording {
  std::string sent;
  Words shown;
};
const std::map<Sentence, Wording>& Sentences();

// Returns the text of a sentence as it is sent to another player, with `names` in the places of the stars.
std::string Say(Sentence sentence, const std::vector<std::string>& names = {});
// Reads the names and numbers out of a received text. Returns nothing if the text isn't this sentence.
std::optional<std::vector<std::string>> NamesIn(Sentence sentence, std::string_view text);
// Replaces the stars in a text by names and numbers.
std::string Fill(std::string text, const std::vector<std::string>& names);

}  // namespace veloria::push
