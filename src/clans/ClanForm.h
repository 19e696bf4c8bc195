#pragma once

#include "services/backend/Social.h"

namespace veloria {

// The data that are sent with a clan's action; fields that it doesn't need keep their default.
using ClanForm = Social::ClanFields;

// Makes a form with the data of the player and their own clan, which each of their actions needs.
ClanForm OwnClanForm();
// Sends a clan's action to the services. Lists of clans that were asked for before the answer count as outdated.
void SendClanForm(const char* action, const ClanForm& form, Post::Callback onDone, Post::Callback onError = {},
                  const std::string& key = {});

}  // namespace veloria
