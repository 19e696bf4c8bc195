#pragma once

#include "services/backend/Social.h"

namespace veloria {

// The data of a request about a clan, such as the request to join it. Fields that a request doesn't need keep their
// defaults.
using ClanForm = Social::ClanFields;

// Makes the data for a request about the player's own clan, with the ids of both already filled in.
ClanForm OwnClanForm();
// Sends a request about a clan to the server. Lists of clans that were requested before its answer came then count as
// outdated.
void SendClanForm(const char* action, const ClanForm& form, Post::Callback onDone, Post::Callback onError = {},
                  const std::string& key = {});

}  // namespace veloria
