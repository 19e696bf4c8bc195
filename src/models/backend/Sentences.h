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
  gift
};

// The text of each sentence, with a star for each name or number. The Persian texts must never change: they are what is
// sent, and other versions of the game can translate a sentence into English only if they find exactly the same text.
const std::map<Sentence, Words>& Sentences();

// Returns the text of a sentence as it is sent to another player, with `names` in the places of the stars.
std::string Say(Sentence sentence, const std::vector<std::string>& names = {});
// Reads the names and numbers out of a received text. Returns nothing if the text isn't this sentence.
std::optional<std::vector<std::string>> NamesIn(Sentence sentence, std::string_view text);
// Replaces the stars in a text by names and numbers.
std::string Fill(std::string text, const std::vector<std::string>& names);

}  // namespace veloria::push
