/*
 * Shows the clan settings that the player may change, and sends each change to the server. The
 * texts and the level are drafts in the page until they are submitted. The toggles for recruitment
 * and permissions go another way: the clan is loaded again first, and a request follows only if
 * the wanted value still differs. A new value is written to the clan's local data only after the
 * server has answered with the expected word.
 */
#include "social/clans/ClanSettings.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "player/OwnId.h"
#include "social/clans/ClanRequests.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanSettings)

namespace {

const Words saved{.fa = "ذخیره شد", .en = "Saved"};

Clan& Own() { return Clans::data.myClanData; }

}  // namespace

void ClanSettings::Describe(Type& type) {
  VELORIA_FIELDS(ClanSettings, noRights, bioPart, rulesPart, statePart, levelPart, permissionPart, bio, rules,
                 bioCounter, rulesCounter, bioSubmit, rulesSubmit, levelSubmit, state, stateText, newLevel, openClose,
                 editBio, changeMinLevel, acceptRequests);
  VELORIA_OPERATIONS(ClanSettings, EditBioValueChanged, EditRulesValueChanged, EditClanBio, EditClanRules,
                     ChangeClanState, IncreaseMinLevel, DecreaseMinLevel, ChangeMinLevel, ChangeOpenClosePermission,
                     ChangeEditBioPermission, ChangeMinLevelPermission, ChangeRequestPermission);
}

void ClanSettings::InitClanSettings() {
  const bool isCreator = Own().IsCreator(OwnId());
  const AdminPermissions allowed = Own().Permissions();
  bioPart->SetActive(isCreator || allowed.canEditBio == 1);
  statePart->SetActive(isCreator || allowed.canOpenClose == 1);
  levelPart->SetActive(isCreator || allowed.canChangeMinLevel == 1);
  rulesPart->SetActive(isCreator);
  permissionPart->SetActive(isCreator);
  // Must follow the lines that show these parts. The rules and permissions need no test, since a
  // creator sees the other three parts anyway.
  noRights->SetActive(!bioPart->IsActive() && !statePart->IsActive() && !levelPart->IsActive());
  bio->limit = Clans::Rules().longestBio;
  rules->limit = Clans::Rules().longestRules;
  bio->SetSilently(Own().bio);
  rules->SetSilently(Own().rules);
  // The texts were set silently, so the counters are brought up to date by hand.
  EditBioValueChanged();
  EditRulesValueChanged();
  // A draft: the buttons for more and less change only `level_`, and `ChangeMinLevel` sends it.
  level_ = Own().minLevel;
  newLevel->text = std::to_string(level_);
  ShowState();
  ShowPermissions();
}

void ClanSettings::ShowState() {
  state->SetSilently(Own().takesNewMembers);
  stateText->Set({.fa = Own().takesNewMembers ? "باز، همه می‌توانند درخواست بدهند"
                                              : "بسته، کسی نمی‌تواند درخواست بدهد",
                  .en = Own().takesNewMembers ? "Open: everybody may ask to join" : "Closed: nobody can ask to join"});
}

void ClanSettings::ShowPermissions() {
  const AdminPermissions allowed = Own().Permissions();
  openClose->SetSilently(allowed.canOpenClose == 1);
  editBio->SetSilently(allowed.canEditBio == 1);
  changeMinLevel->SetSilently(allowed.canChangeMinLevel == 1);
  acceptRequests->SetSilently(allowed.canAdminsAcceptRequests == 1);
}

void ClanSettings::EditBioValueChanged() { bioCounter->text = bio->LengthText(); }
void ClanSettings::EditRulesValueChanged() { rulesCounter->text = rules->LengthText(); }

// --- Saving: each locks what it saves for ten seconds ---

void ClanSettings::EditClanBio() {
  clans::Lock("EditClanBio", {bioSubmit});
  ClanForm form = OwnClanForm();
  form.bio = bio->Text();
  // The text is captured when it is sent, so typing during the request doesn't change what is
  // stored. The callback doesn't use the page, which may be gone by then.
  clans::AskQuietly("change_bio", form,
                    [written = bio->Text()](const std::string& answer) {
                      if (answer != "bio update") return;
                      Own().bio = written;
                      Clans::changed.Invoke();
                      Tell(saved);
                    },
                    {.fa = clans::tryAgain, .en = "The text couldn't be saved"});
}

void ClanSettings::EditClanRules() {
  clans::Lock("EditClanRules", {rulesSubmit});
  ClanForm form = OwnClanForm();
  // The server gets the text as `WithoutLines` returns it; the clan's local copy keeps what was
  // entered.
  const std::string sent = WithoutLines(rules->Text());
  form.rules = sent;
  clans::AskQuietly("change_rules", form,
                    [written = rules->Text()](const std::string& answer) {
                      if (answer != "rules update") return;
                      Own().rules = written;
                      Clans::changed.Invoke();
                      Tell(saved);
                    },
                    {.fa = clans::tryAgain, .en = "The rules couldn't be saved"});
}

// Runs `order` after a fresh load of the clan, because someone else may have changed the same
// setting. If the page is gone or the player has no clan by then, `order` is skipped, which is why
// callers may capture `this` in it.
void ClanSettings::AskFromNowOn(const Words& failure, std::function<void()> order) {
  Clans::Load(WhileLoading([self = Ref<ClanSettings>(this), failure, order = std::move(order)](bool isLoaded) {
    if (!isLoaded) return Tell(failure);
    if (!self || !Clans::HasClan()) return;
    self->ShowState();
    self->ShowPermissions();
    order();
  }));
}

void ClanSettings::ChangeClanState() {
  // Static, because `Ask` keeps only a pointer to it.
  static const Words failure{.fa = clans::tryAgain, .en = "The recruitment couldn't be changed"};
  clans::Lock("ChangeClanState", {state->GetObject()});
  const bool wanted = !Own().takesNewMembers;
  // Shows the stored state again after the tap, until the server agrees.
  ShowState();
  AskFromNowOn(failure, [this, wanted] {
    // The form isn't given the wanted state here, so nothing is sent if the clan already has it.
    // For an open clan `wanted` is false; if the reload shows it closed, the work is done.
    if (Own().takesNewMembers == wanted) return;
    clans::Ask(
        "change_clan_state", OwnClanForm(),
        [self = Ref<ClanSettings>(this), wanted](const std::string& answer) {
          if (answer != "state update") return;
          Own().takesNewMembers = wanted;
          if (self) self->ShowState();
        },
        &failure);
  });
}

void ClanSettings::IncreaseMinLevel() {
  constexpr int highest = 1000;  // the highest level that the server accepts as a condition for joining a clan
  // At 980 with a step of 50, the result is 1000, not 1030.
  level_ = std::min(level_ + Clans::Rules().minLevelStep, highest);
  newLevel->text = std::to_string(level_);
  PlaySound(AudioManager::instance->buttonClickUp);
}

// Lowers the level that players need to join the clan. Usually level 50 is the lowest choice, but new clans begin with
// level 20 and may keep it.
void ClanSettings::DecreaseMinLevel() {
  constexpr int ofNewClans = 20;
  constexpr int usual = 50;
  // Depends on the saved level, not on the draft: saved 20 or 30 gives 20, saved 10 gives 10, and
  // from 50 up the limit is 50. So with 60 saved, a draft of 70 and a step of 50 stop at 50.
  const int lowest = Own().minLevel < usual ? std::min(Own().minLevel, ofNewClans) : usual;
  level_ = std::max(level_ - Clans::Rules().minLevelStep, lowest);
  newLevel->text = std::to_string(level_);
  PlaySound(AudioManager::instance->buttonClickDown);
}

void ClanSettings::ChangeMinLevel() {
  clans::Lock("ChangeMinLevel", {levelSubmit});
  ClanForm form = OwnClanForm();
  form.minLevel = level_;
  clans::AskQuietly("change_min_level", form,
                    [level = level_](const std::string& answer) {
                      if (answer != "level update") return;
                      Own().minLevel = level;
                      Tell(saved);
                    },
                    {.fa = clans::tryAgain, .en = "The level couldn't be changed"});
}

// --- What admins may do ---

void ClanSettings::Switch(int AdminPermissions::* permission, const char* name, const Ref<Toggle>& toggle) {
  static const Words failure{.fa = clans::tryAgain, .en = "The permission couldn't be changed"};
  clans::Lock(name, {toggle->GetObject()});
  const int wanted = Own().Permissions().*permission == 0 ? 1 : 0;
  ShowPermissions();
  AskFromNowOn(failure, [this, permission, wanted] {
    // Read again after the load, because the request carries the whole set: the other permissions
    // must keep their newest values.
    AdminPermissions allowed = Own().Permissions();
    // Puts the new value in and compares the old one: if it was already as wanted, there is
    // nothing to send.
    if (std::exchange(allowed.*permission, wanted) == wanted) return;
    ClanForm form = OwnClanForm();
    const std::string written = allowed.Write();
    form.permission = written;
    clans::Ask(
        "set_permission", form,
        [self = Ref<ClanSettings>(this), written](const std::string& answer) {
          if (answer != "permission update") return;
          Own().permissions = written;
          if (self) self->ShowPermissions();
        },
        &failure);
  });
}

void ClanSettings::ChangeOpenClosePermission() {
  Switch(&AdminPermissions::canOpenClose, "ChangeOpenClosePermission", openClose);
}
void ClanSettings::ChangeEditBioPermission() {
  Switch(&AdminPermissions::canEditBio, "ChangeEditBioPermission", editBio);
}
void ClanSettings::ChangeMinLevelPermission() {
  Switch(&AdminPermissions::canChangeMinLevel, "ChangeMinLevelPermission", changeMinLevel);
}
void ClanSettings::ChangeRequestPermission() {
  Switch(&AdminPermissions::canAdminsAcceptRequests, "ChangeRequestPermission", acceptRequests);
}

}  // namespace veloria
