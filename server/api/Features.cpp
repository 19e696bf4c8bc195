/*
 * Sets up the whole interface by calling the function of each subject in turn with the same Api
 * and Core. The calls run in the order written, so a subject that uses another's tables while it
 * is being set up must stand below it.
 */
#include "server/api/Features.h"

#include "server/players/Comments.h"
#include "server/residents/Residents.h"

namespace veloria::server {

void AddFeatures(Api& api, Core& core) {
  AddSignIn(api, core);
  AddConfiguration(api, core);
  AddProfiles(api, core);
  AddFriends(api, core);
  AddInbox(api, core);
  AddGifts(api, core);
  AddDonations(api, core);
  AddPins(api, core);
  AddPhone(api, core);
  AddAccounts(api, core);
  AddModeration(api, core);
  AddNotifications(api, core);
  AddTableLinks(api, core);
  AddBlocks(api, core);
  AddLeaderboards(api, core);
  AddNotes(api, core);
  AddOnline(api, core);
  AddPrivileges(api, core);
  AddChallenges(api, core);
  AddTableDonations(api, core);
  AddSouvenirs(api, core);
  AddTournament(api, core);
  AddBirthdays(api, core);
  AddReferral(api, core);
  AddDiamonds(api, core);
  AddAuctions(api, core);
  AddCopies(api, core);
  AddClans(api, core);
  // Comments have no Add function of their own in this list, so only their preparation is called
  // here; the same goes for the residents at the end.
  players::PrepareComments(core);
  AddCinema(api, core);
  AddCities(api, core);
  AddMusic(api, core);
  residents::Prepare(core);
}

}  // namespace veloria::server
