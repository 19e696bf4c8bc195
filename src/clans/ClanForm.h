#pragma once

#include "services/backend/Social.h"

namespace veloria {

// What travels with a clan's action; what it doesn't need keeps its default.
using ClanForm = Social::ClanFields;

// The form of a member who does something in his own clan.
ClanForm OwnClanForm();
// Asks the services for it. A list of clans that is on its way meanwhile counts as old once they have answered.
void SendClanForm(const char* action, const ClanForm& form, Post::Callback onDone, Post::Callback onError = {},
                  const std::string& key = {});

}  // namespace veloria
