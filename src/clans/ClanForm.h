#pragma once

#include "services/backend/Social.h"

namespace veloria {

// The data that are sent with a clan's action; fields that it doesn't need keep their default.
using ClanForm = Social::ClanFields;

// The form for something that the player does in their own clan.
ClanForm OwnClanForm();
// Sends an action to the services. If a list of clans is on its way meanwhile, it counts as old once the services have
// answered the action.
void SendClanForm(const char* action, const ClanForm& form, Post::Callback onDone, Post::Callback onError = {},
                  const std::string& key = {});

}  // namespace veloria
