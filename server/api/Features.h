#pragma once

#include "server/api/Api.h"

namespace veloria::server {

// Each function here creates the database tables for one subject, such as friends or gifts, and registers the handlers
// of the requests about it. The functions are defined in the files of the same names.
void AddSignIn(Api& api, Core& core);
void AddConfiguration(Api& api, Core& core);
void AddProfiles(Api& api, Core& core);
void AddFriends(Api& api, Core& core);
void AddInbox(Api& api, Core& core);
void AddGifts(Api& api, Core& core);
void AddDonations(Api& api, Core& core);
void AddPins(Api& api, Core& core);
void AddPhone(Api& api, Core& core);
void AddAccounts(Api& api, Core& core);
void AddModeration(Api& api, Core& core);
void AddNotifications(Api& api, Core& core);
void AddTableLinks(Api& api, Core& core);
void AddBlocks(Api& api, Core& core);
void AddLeaderboards(Api& api, Core& core);
void AddNotes(Api& api, Core& core);
void AddOnline(Api& api, Core& core);
void AddPrivileges(Api& api, Core& core);
void AddChallenges(Api& api, Core& core);
void AddTableDonations(Api& api, Core& core);
void AddSouvenirs(Api& api, Core& core);
void AddTournament(Api& api, Core& core);
void AddBirthdays(Api& api, Core& core);
void AddReferral(Api& api, Core& core);
void AddDiamonds(Api& api, Core& core);
void AddAuctions(Api& api, Core& core);
void AddCopies(Api& api, Core& core);
void AddClans(Api& api, Core& core);
void AddCinema(Api& api, Core& core);
void AddCities(Api& api, Core& core);
void AddMusic(Api& api, Core& core);

// Adds the handlers of all requests to the interface.
void AddFeatures(Api& api, Core& core);

}  // namespace veloria::server
