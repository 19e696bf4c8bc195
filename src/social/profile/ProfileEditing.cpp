/*
 * Takes a player's changes to their own name, bio and friends visibility, and works out what the
 * first two cost. The prices are static lists read from the game configuration; the number of
 * earlier changes selects the price, which is shown on the buttons and checked against the
 * player's tickets. A new name or bio passes its checks, then a confirmation, and is then applied
 * by SetName or SetBio. The bio goes to the server for a profanity check in between. Fill keeps
 * the shown bio in `bio_`, against which a later edit is compared. The visibility toggle only
 * changes a setting and marks the page as edited.
 */
#include "social/profile/ProfileEditing.h"

#include "base/AtStart.h"
#include "base/Log.h"
#include "base/Trim.h"
#include "base/Unicode.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "engine/text/StringExtensionsUtil.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "games/progression/TutorialHint.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/profile/NameChange.h"
#include "social/profile/ProfileHeader.h"
#include "social/profile/ProfileHelper.h"
#include "ui/UIManager.h"
#include "ui/menu/ProfilePanel.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileEditing)

namespace {

// The lists are filled by a start step because they are static and shared by the whole class.
// While they are empty, CostAt returns 0 for both changes.
VELORIA_AT_START {
  StartSteps::Register("ProfileHelper.GetChangeNameAndBioCostData", &ProfileEditing::GetChangeNameAndBioCostData);
}

// The price of changing the name, or the text about themselves, for a player who has done so `changes` times before. If
// the configuration has no prices, it is free.
int CostAt(const std::vector<int>& costs, int changes) {
  // A negative count is treated as 0, and a count beyond the list uses the last price. With the
  // prices {0, 5, 10}, 0 earlier changes cost 0, 1 costs 5, and both 2 and 7 cost 10. The empty
  // case must be tested first, because size() - 1 would wrap around to a huge index.
  return costs.empty() ? 0 : costs[std::min(static_cast<std::size_t>(std::max(changes, 0)), costs.size() - 1)];
}

// Shows on a button how many tickets a change of the profile costs, or that it is free.
void ShowCost(const Ref<Translation>& label, int cost) {
  const std::string number = std::to_string(cost);
  // The ticket object is looked up by name next to the label, so the two must keep the same
  // parent.
  label->GetObject().Parent()->Get("ticket").SetActive(cost > 0);
  label->Set({.fa = cost == 0 ? "رایگان" : number, .en = cost == 0 ? "Free" : number});
}

bool CheckCanPay(int cost) {
  // A free change passes without looking at the tickets. Otherwise the player needs at least the
  // full price; nothing is taken here.
  if (cost == 0 || Economy::FreeTickets() >= cost) return true;
  TellOfFewTickets();
  PlaySound(AudioManager::instance->dontPlay);
  return false;
}

void Close(const Ref<Object>& panel) {
  // The answer to a change can arrive after the player has closed the panel, so a panel that is no
  // longer active is left alone.
  if (panel->IsActive()) UIManager::instance->ClosePanel(panel);
}

// New players see a hint to choose a name. Marks this hint as done.
void MarkHintDone(const std::string& event = {}) {
  constexpr int level = 4;
  // Below this level nothing is marked, so a player who closes the panel earlier keeps the hint.
  if (Economy::Level() >= level) TutorialHint::MarkDone("Tutorial_Step_5", event);
}

}  // namespace

void ProfileEditing::Describe(Type& type) {
  VELORIA_FIELDS(ProfileEditing, editNamePanel, editNameInputField, changeNameCostTxt, editBioPanel, editBioInputField,
                 changeBioCostTxt, visibilityFriendsToggle);
  VELORIA_OPERATIONS(ProfileEditing, OnClickOpenEditNamePanel, OnClickCloseEditNamePanel, OnClickSetName,
                     OnClickOpenEditBioPanel, OnClickSetBio, OnClickVisibilityFriendsToggle);
}

void ProfileEditing::Fill(const Profile& profile) {
  // OnClickOpenEditBioPanel puts this text into the field, and OnClickSetBio compares the new text
  // with it.
  bio_ = profile.data.bio;
  // Each stored value below Private turns the toggle on. It is set silently because showing a
  // profile isn't an edit, and the toggle's handler would mark it as one.
  visibilityFriendsToggle->SetSilently(profile.data.friendsVisibility <
                                       static_cast<int>(ProfileFriendsVisibilityType::Private));
  ShowCosts();
}

// --- What changes cost ---

void ProfileEditing::GetChangeNameAndBioCostData() {
  // Both lists are emptied first, so that reading the configuration again replaces the prices
  // instead of appending to them.
  changeNameCosts.clear();
  changeBioCosts.clear();
  const Challenge* record = Challenge::Find(GameSettings::GameData(), "change_cost");
  if (!record) return log::Warning("change_cost Key Not Found In GameData");
  log::Guard("GetChangeNameAndBioCostData Err", [&] {
    for (const Challenge::Step& step : record->steps) {
      // Steps with other names are skipped. The order of the items within a step is the order of
      // the prices.
      std::vector<int>* costs = step.name == "name" ? &changeNameCosts : step.name == "bio" ? &changeBioCosts : nullptr;
      if (!costs || !step.win_conditions) continue;
      // A missing count or one that isn't a number throws an exception here, which ends the
      // reading for both lists.
      for (const Challenge::Item& item : *step.win_conditions) costs->push_back(std::stoi(item.item_count.value()));
    }
  });
}

int ProfileEditing::NameCost() { return CostAt(changeNameCosts, Economy::NameChange()); }
int ProfileEditing::BioCost() { return CostAt(changeBioCosts, Economy::BioChange()); }

void ProfileEditing::ShowCosts() {
  ShowCost(changeNameCostTxt, NameCost());
  ShowCost(changeBioCostTxt, BioCost());
}

// --- The name ---

std::optional<Words> ProfileEditing::CheckName(const std::string& name) {
  const auto isOnly = [&](char letter) { return name.find_first_not_of(letter) == std::string::npos; };
  // The parameter is unsigned because std::isdigit is undefined for negative values, which the
  // bytes of Persian letters can be where char is signed.
  const auto isDigit = [](unsigned char letter) { return std::isdigit(letter) != 0; };
  if (std::ranges::count_if(name, isDigit) > 4) {
    return Words{.fa = "شما نمی‌توانید بیشتر از چهار عدد استفاده کنید",
                 .en = "Use at most 4 digits"};
  }
  // The length is counted in UTF-16 units, not bytes: two Persian letters take four bytes in UTF-8
  // but count as 2, so they are refused as too short.
  if (Utf16Length(name) < 3) {
    return Words{.fa = "شما باید بیشتر از دو حرف استفاده کنید", .en = "You have to use more than 2 characters"};
  }
  // isOnly is also true for an empty string, but the length check has already refused that. "---"
  // is refused here, while "-_-" goes on to the next check.
  if (isOnly('-') || isOnly('_')) return Words{.fa = "نام معتبر وارد کنید", .en = "The name is invalid"};
  if (!StringExtensionsUtil::IsEnglishName(name)) {
    return Words{.fa = "شما باید نام خود را به صورت انگلیسی وارد کنید", .en = "You have to use English letters"};
  }
  return {};
}

void ProfileEditing::OnClickOpenEditNamePanel() {
  // Tells the profile's panel in which field the player types their new name, so that it checks the characters.
  ProfilePanel::instance->nameInputField = editNameInputField;
  editNameInputField->SetSilently("");
  UIManager::instance->OpenPopup(editNamePanel);
}

void ProfileEditing::OnClickCloseEditNamePanel() {
  Close(editNamePanel);
  MarkHintDone();
}

void ProfileEditing::OnClickSetName() {
  // Removes spaces at both ends of the name, because phones add one after each word.
  editNameInputField->SetText(std::string(Trim(editNameInputField->Text())));
  if (const std::optional<Words> refusal = CheckName(editNameInputField->Text())) {
    editNameInputField->ShowError();
    return Tell(*refusal);
  }
  // A name that hasn't changed closes the panel before any price is checked or confirmation asked.
  // The trimmed text was written back to the field, so this comparison and SetName both see it
  // without the outer spaces.
  if (editNameInputField->Text() == Preferences::GetString("name")) return OnClickCloseEditNamePanel();
  if (!CheckCanPay(NameCost())) return;
  PopupManager::Ask(areYouSure, [this] { SetName(); });
  PopupManager::ShowPrice({.tickets = NameCost()});
}

void ProfileEditing::SetName() {
  // The callbacks hold a Ref and test it, because this component may be gone by the time they run.
  const Ref<ProfileEditing> self = this;
  NameChange::Make(
      editNameInputField->Text(),
      [self](const std::string& name) {
        if (self) self->GetObject().FindAbove<ProfileHelper>()->ShowName(name);
      },
      [self] {
        if (!self) return;
        self->ShowCosts();
        Close(self->editNamePanel);
      });
  MarkHintDone("First_Time_Changed_Profile_Name");
}

// --- The words ---

void ProfileEditing::OnClickOpenEditBioPanel() {
  editBioInputField->SetSilently(bio_);
  UIManager::instance->OpenPopup(editBioPanel);
}

void ProfileEditing::OnClickSetBio() {
  if (editBioInputField->Text() == bio_) return Close(editBioPanel);
  if (!CheckCanPay(BioCost())) return;
  PopupManager::Ask(areYouSure, [this] {
    // The text is copied when the player confirms, so the text that is checked is also the text
    // that is saved, even if the field changes while the server answers.
    const std::string bio = editBioInputField->Text();
    const Ref<ProfileEditing> self = this;
    const auto take = [=](const Post::Respond& reply) {
      const auto answer = models::FromJson<models::ProfanityCheckResponse>(reply.data);
      if (answer && answer->isProfanity) return Tell(politeWordsOnly);
      if (self) self->SetBio(bio);
    };
    Social::CheckProfanity(bio, WhileLoading(take), WhileLoading(&TellOfBrokenLink));
  });
  PopupManager::ShowPrice({.tickets = BioCost()});
}

void ProfileEditing::SetBio(const std::string& bio) {
  // The price must be read before the counter goes up, since the counter selects it. With the
  // prices {0, 10} and no earlier change, this one is free, and ShowCosts below then shows 10.
  if (const int cost = BioCost(); cost > 0) {
    Economy::DecreaseTicket(cost, "SetBio");
    GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, static_cast<float>(cost),
                                        "Ingame", "ChaneBio");
  }
  Economy::SetBioChange(Economy::BioChange() + 1);
  bio_ = bio;
  PlayerData::Save("bio", bio);
  // The header lies in another branch of the page, so the search goes up to the page and down
  // again. ShowBio is told that the profile is the player's own, so an empty bio shows the
  // invitation to write one.
  GetObject().FindAbove<ProfileHelper>()->GetObject().FindBelow<ProfileHeader>()->ShowBio(bio, true);
  ShowCosts();
  Close(editBioPanel);
  ProfileUpload::SaveOnline();
}

// --- Who sees what ---

void ProfileEditing::OnClickVisibilityFriendsToggle(bool isOn) {
  GameSettings::SetProfileFriendsFriendVisibilityType(isOn ? ProfileFriendsVisibilityType::Public
                                                           : ProfileFriendsVisibilityType::Private);
  // ProfileHelper::BackBtn saves the shop data when this flag is set, so the choice is stored when
  // the player leaves the page.
  GetObject().FindAbove<ProfileHelper>()->isProfileEdited = true;
}

}  // namespace veloria
