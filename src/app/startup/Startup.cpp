/*
 * Leads the player from the start-up screen into the main scene through a chain of callbacks. The
 * remote config comes first, then the app configuration, whose rules ValidateConfig checks, then
 * the sign-in, which is left out offline. The paths that get through meet in StartServices, which
 * lets the content packs be prepared and then loads the scene. A stage that stops the start shows
 * a popup and doesn't call the next stage. ValidateConfig sets `rules_`, and the questions about
 * updates rely on it.
 */
#include "app/startup/Startup.h"

#include <thread>

#include "app/startup/AssetBundleHUD.h"
#include "app/startup/LogConsole.h"
#include "app/startup/PreStartManager.h"
#include "app/startup/UIPopup.h"
#include "base/DateTime.h"
#include "base/KnownHost.h"
#include "base/WebAddress.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/FrameLoop.h"
#include "engine/draw/Group.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Machine.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Language.h"
#include "engine/ui/Translation.h"
#include "services/arrival/Arrival.h"
#include "services/arrival/HostChoice.h"
#include "services/arrival/StartupTable.h"
#include "services/backend/Social.h"
#include "services/backend/VelorServices.h"
#include "services/packs/AssetBundleStorageHelper.h"
#include "services/plugins/RemoteConfig.h"
#include "ui/language/LanguageManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(Startup)

namespace {

using Form = UIPopup::type;

const Words quit{.fa = "خروج", .en = "Quit"};
const Words great{.fa = "بسیار عالی", .en = "OK"};
const Words letsGo{.fa = "بزن بریم", .en = "Let's go"};
const Words download{.fa = "دریافت", .en = "Download"};
const Words update{.fa = "به‌روزرسانی", .en = "Update"};

const Words theHost{.fa = "میزبان", .en = "The host"};
const Words atHome{.fa = "به خانه", .en = "At home"};
// Shown in two places: when the host's certificate fails although its key is known, and when a
// guest's version is retired but newer than the services.
const Words olderHost{
    .fa =
        "میزبان نسخهٔ قدیمی‌تری از ولوریا دارد. از او بخواهید آن را به‌روز کند تا با هم بازی کنید.",
    .en = "The host has an older version of Veloria. Ask them to update it, so that you can play together."};

const Words closed{.fa = "ولوریا فعلاً بسته است. کمی بعد دوباره سر بزنید.",
                   .en = "Veloria is closed for now. Please look in again later."};
const Words news{.fa = "خبر تازه‌ای برای شما داریم!", .en = "We have news for you!"};
const Words newVersion{
    .fa = "نسخهٔ تازهٔ ولوریا آماده است. آن را دریافت می‌کنید؟",
    .en = "A new version of Veloria is here. Do you want to download it?"};

// Completes a notice that the administrators have written. If it is missing in one language, the text in the other one
// is used for both. If there is none at all, `instead` is used.
Words Written(const Words& text, const Words& instead) {
  if (text.fa.empty() && text.en.empty()) return instead;
  return {.fa = text.fa.empty() ? text.en : text.fa, .en = text.en.empty() ? text.fa : text.en};
}

// Returns what the administrators have written about the newest version, or a text that the game is closed.
Words WhatIsNew(const ConfigRules& rules) {
  return Written({.fa = rules.Config().changes, .en = rules.TextOf("admin_message_en")}, closed);
}

void Quit() { World::Get().Quit(); }

// Whether the game wasn't started before on this day. The picture of a season is seen once a day.
bool IsFirstStartToday() {
  constexpr const char* key = "season_title_day";
  const std::string today = DateTime::Now().Format("yyyy-MM-dd");
  if (Preferences::GetString(key) == today) return false;
  Preferences::SetString(key, today);
  return true;
}

}  // namespace

void Startup::Describe(Type& type) {
  VELORIA_FIELDS(Startup, popup, titlePage, bg, versionLbl, tipsLbl, tipsFa, tipsEn);
}

void Startup::Awake() {
  SetLanguage(LanguageManager::IsFarsi() ? Language::Persian : Language::English);
  AudioManager::ApplySwitches();
}

void Startup::Start() {
  const auto& first = PreStartManager::instance;
  // Without a picture from a pack the title page is left as it is, and Update alone decides when
  // it appears.
  if (first && first->splashScreen) {
    bg->picture = first->splashScreen;
    titlePage->SetActive(IsFirstStartToday());
  }
  ShowTip();
  versionLbl->text = Application::Version();

  Arrival::Begin();
  RevavIzodaroRemoteConfig::Get([this](const RemoteConfig& config) { OnRemoteConfigsReceived(config); },
                                [this](const std::string& error) {
                                  log::Error("OnRemoteConfigsError : " + error);
                                  // Without a table only the HTTP settings are replaced, by the
                                  // default ones; the server addresses in the preferences stay as
                                  // they are.
                                  startup::ApplyHttpSettings(RevavIzodaroRemoteConfig::DefaultConfig());
                                  FetchAppConfig();
                                });
}

// Usually the menu stands there before anybody could read a title. So the title comes only if the player has to wait
// for the servers, or has to answer a question.
void Startup::Update() {
  constexpr double patience = 0.4;
  // At 0.5 seconds the page appears if loading hasn't begun. If loading began at 0.3 seconds, only
  // an open popup still brings the page up. Nothing here hides it again.
  const bool waits = Time::SinceStart() >= patience && !isLoading_;
  if (waits || popup->GetObject().IsActive()) titlePage->SetActive(true);
}

void Startup::ShowTip() {
  // One index serves both lists, so the shorter one sets the limit: 5 Persian and 4 English tips
  // give a count of 4.
  const std::size_t count = std::min(tipsFa.size(), tipsEn.size());
  if (count == 0) return;
  const auto chosen = static_cast<std::size_t>(World::Get().random.Range(0, static_cast<int>(count)));
  tipsLbl->Set(
      {.fa = "<color=#F8CB52>نکته:</color> " + tipsFa[chosen], .en = "<color=#F8CB52>Tip:</color> " + tipsEn[chosen]});
}

bool Startup::AskAboutMissingHost(const RemoteConfig& config) {
  const std::string host = HostOf(Application::ServicesAddress());
  // An error alone doesn't stop the start: if the address isn't that of a known host, this gives
  // false, and OnRemoteConfigsReceived goes on with the table in `config`.
  if (config.Error == http::ErrorType::None || !KnownHost::IsAt(host)) return false;
  if (KnownHost::HasChanged()) {
    AskAboutNewHost();
    return true;
  }
  const Words silent{
      .fa = "میزبان " + host + " جواب نمی‌دهد. شاید هنوز بازی را باز نکرده است.",
      .en = "The host " + host + " doesn't answer. Perhaps they haven't opened the game yet."};
  const Words unproved{.fa = "میزبان " + host + " گواهی معتبری ندارد، پس شاید کس دیگری باشد.",
                       .en = "The host " + host + " has no valid certificate, so it may be somebody else."};
  const Words full{
      .fa = "بازی نمی‌تواند میزبان را به خاطر بسپارد. حافظه پر است؟",
      .en = "The game can't remember the host. Is the disk full?"};
  // Only a TLS failure leads to the questions about the disk and the key; a timeout, for example,
  // counts as silence. A full disk is tested before the key, so it wins if both apply.
  const bool isSilent = config.Error != http::ErrorType::TlsFailure;
  popup->Show(
      isSilent                  ? silent
      : KnownHost::IsDiskFull() ? full
      : KnownHost::HasKey(host) ? olderHost
                                : unproved,
      Form::Question, [](bool waits) { waits ? World::Get().LoadScene("Scenes/StartUP") : HostChoice::GoHome(); },
      false, {.fa = "دوباره", .en = "Try again"}, theHost, atHome);
  return true;
}

void Startup::AskAboutNewHost() {
  const auto ask = [this](const Words& question, const Words& consent, std::function<void()> goOn) {
    const auto answer = [goOn = std::move(goOn)](bool quits) {
      if (!quits) return goOn();
      // The next start shall not lead to the stranger again.
      HostChoice::Keep("");
      World::Get().Quit();
    };
    popup->Show(question, Form::Question, answer, false, quit, theHost, consent);
  };
  // Two consents are needed. The first only leads to the second question, and nothing is forgotten
  // before that one is answered with yes too. `ask` is captured by copy, because the answer comes
  // after this method has returned.
  ask({.fa =
           "این میزبانی نیست که پیش‌تر با او بازی کردید. شاید کسی خود را جای او جا زده است.",
       .en = "This isn't the host with whom you played before. Somebody may be pretending to be them."},
      {.fa = "میزبان تازه است", .en = "It's a new one"}, [ask] {
        ask({.fa =
                 "آیا میزبان خودش به شما گفته که رایانه یا ولوریای تازه‌ای دارد؟ یک غریبه می‌تواند نامه‌هایتان را بخواند و با حساب شما "
                 "بازی کند.",
             .en = "Has the host told you that their computer or their Veloria is new? A stranger could read your "
                   "messages and play with your account."},
            {.fa = "بله، بازی کنیم", .en = "Yes, play"}, [] {
              // The old host must be forgotten before the scene starts over, because the new start
              // runs through AskAboutMissingHost again.
              KnownHost::Forget();
              World::Get().LoadScene("Scenes/StartUP");
            });
      });
}

void Startup::OnRemoteConfigsReceived(const RemoteConfig& config) {
  if (AskAboutMissingHost(config)) return;
  // The table is stored before the notice is looked for, so even a start that ends here leaves the
  // new addresses in the preferences.
  startup::ApplyTable(config.Properties);
  const auto notice = startup::FindClosingNotice(config.Properties);
  if (!notice) return FetchAppConfig();
  const std::string link = notice->link;
  Refuse(Written(notice->words, news), link.empty() ? quit : letsGo, [link] {
    if (!link.empty()) Application::OpenAddress(link);
    World::Get().Quit();
  });
}

// --- App configuration ---

void Startup::FetchAppConfig() {
  if (Application::IsReachable()) {
    // The reply can come after this component is gone. The Ref then tests false, which a plain
    // `this` couldn't tell.
    const Ref<Startup> self = this;
    Social::GetAppConfig(
        [self](const Post::Respond& reply) {
          if (!self) return;
          // ValidateConfig takes its rules from Arrival, so the reply has to be handed over first.
          Arrival::TakeConfiguration(reply.data);
          self->ValidateConfig([self](bool mayGoOn) {
            if (mayGoOn) self->SignIn();
          });
        },
        [self](const Post::Respond&) {
          if (self) self->StartOffline();
        });
    return;
  }
  // The stored configuration goes through the same checks, so a version that it calls retired is
  // stopped without a network too.
  Arrival::UseStoredConfiguration();
  ValidateConfig([this](bool mayGoOn) {
    if (mayGoOn) StartOffline();
  });
}

void Startup::StartOffline() {
  if (const auto ban = Arrival::FindBan()) return ShowBan(*ban);
  StartServices();
}

// Answers through `result`, at once or when the player has reacted to a popup. The cases stand in
// order of weight, and the first that applies decides: retired, not active, optional update,
// message about a new version. Without rules the start goes on.
void Startup::ValidateConfig(Result result) {
  rules_ = Arrival::Rules();
  if (!rules_) return result(true);
  const std::string store = rules_->MarketLink(VelorServicesSetting::NameOf(VelorServices::Setting().purchaseType));
  if (rules_->IsRetired()) {
    // A guest whose version is newer than the host's services can't solve this with a download, so
    // the notice speaks of the host instead of the store.
    if (!HostChoice::Name().empty() && rules_->IsNewerThanServices()) {
      Refuse(olderHost, quit, Quit, theHost);
      return result(false);
    }
    Refuse(
        {.fa = "این نسخه در دسترس نیست!\nلطفاً به‌روزرسانی کنید.",
         .en = "This version is not available!\nPlease update the game."},
        store.empty() ? quit : download,
        [store] {
          if (store.empty()) return World::Get().Quit();
          Application::OpenAddress(store);
        },
        update);
    return result(false);
  }
  if (!rules_->IsActive()) {
    Refuse(WhatIsNew(*rules_), quit, Quit);
    return result(false);
  }
  // An optional update needs a store link. Without one the question is skipped, and the message
  // about the new version gets its turn.
  if (rules_->HasOptionalUpdate() && !store.empty()) return AskForUpdate(std::move(result));
  if (rules_->HasNewVersionMessage()) return ShowNewVersionMessage(std::move(result));
  result(true);
}

void Startup::AskForUpdate(Result result) {
  const std::string store = rules_->MarketLink(VelorServicesSetting::NameOf(VelorServices::Setting().purchaseType));
  const auto answer = [this, store, result](bool wantsUpdate) {
    if (wantsUpdate) {
      Application::OpenAddress(store);
      return result(false);
    }
    if (rules_->Config().changes.empty()) return result(true);
    // `result` takes the popup's answer as `mayGoOn`, so the start waits until the balloon is
    // answered.
    popup->Show(WhatIsNew(*rules_), Form::Balloon, result, true, great);
  };
  const Words question{.fa = rules_->TextOf("optional_change_box"), .en = rules_->TextOf("optional_change_box_en")};
  popup->Show(Written(question, newVersion), Form::Question, answer, true, download, update);
}

// Three outcomes: with `option` on and `force` off the player may follow the link, and the start
// goes on after either answer. A forced version is refused and `result` is never called, so the
// start stops. Otherwise a balloon passes its answer on to `result`.
void Startup::ShowNewVersionMessage(Result result) {
  const Words message = WhatIsNew(*rules_);
  const std::string link = rules_->TextOf("android_link");
  if (rules_->Flag("option", false) && !rules_->Config().force) {
    popup->Show(
        message, Form::Question,
        [this, link, result](bool wantsLink) {
          if (wantsLink) {
            popup->CloseWindows();
            Application::OpenAddress(link);
          }
          result(true);
        },
        true, letsGo);
  } else if (rules_->IsForced()) {
    Refuse(message, link.empty() ? quit : great, [link] {
      if (link.empty()) return World::Get().Quit();
      Application::OpenAddress(link);
    });
  } else {
    popup->Show(message, Form::Balloon, result, true, great);
  }
}

// --- Sign-in ---

void Startup::ShowBan(const Words& reason) {
  const std::string id = "\nid:" + Preferences::GetString("client_id_tmp");
  Refuse({.fa = reason.fa + id, .en = reason.en + id}, quit, Quit);
}

void Startup::Refuse(const Words& why, const Words& key, std::function<void()> onKey, const Words& title) {
  // The notice's own key answers true. Guests get the form with a second key, whose false leads
  // home.
  const bool isGuest = !HostChoice::Name().empty();
  const auto answer = [onKey = std::move(onKey)](bool isKey) { isKey ? onKey() : HostChoice::GoHome(); };
  popup->Show(why, isGuest ? Form::Question : Form::Balloon, answer, false, key, title, atHome);
}

// Only a ban stops the start here. After another error the game goes on without the sign-in.
void Startup::SignIn() {
  const Ref<Startup> self = this;
  Arrival::SignIn(
      [self] {
        if (!self) return;
        LogConsole::ShowOnce();
        self->StartServices();
      },
      [self](const Post::Respond& error) {
        if (!self) return;
        if (const auto ban = Arrival::FindBan(error)) return self->ShowBan(*ban);
        self->StartServices();
      });
}

// --- Into the game ---

void Startup::StartServices() {
  if (Application::IsReachable()) {
    const Machine machine = Machine::Present();
    Social::ActionUserStatistics("set", machine.model, "Linux", "Desktop", machine.graphics, machine.graphicsMaker,
                                 Application::DeviceDescription(), std::to_string(std::thread::hardware_concurrency()),
                                 std::to_string(machine.megahertz));
  }
  const auto load = [this] {
    // However often `load` is called, only the first call starts the scene. The mark also ends the
    // wait that Update looks at.
    if (std::exchange(isLoading_, true)) return;
    StartRoutine(LoadMainScene());
  };
  if (AssetBundleStorageHelper::instance) {
    AssetBundleStorageHelper::instance->AssetConfig(load);
  } else {
    load();
  }
}

Routine Startup::LoadMainScene() {
  AssetBundleHUD::Show(0, {.fa = "در حال اجرا", .en = "Running"});
  const auto scene = World::Get().LoadSceneAsync("Scenes/MainGame");
  // A progress of 0.9 counts as complete: 0.45 fills half of the bar, and anything above 0.9 is
  // cut to a full one.
  const auto showProgress = [&] { AssetBundleHUD::Show(Clamp01(scene->Progress() / 0.9f)); };
  for (; scene->Progress() < 0.9f; co_await NextFrame()) showProgress();
  // The loop ends without drawing the last value, so the full bar needs one more call.
  showProgress();
  // The start-up scene ends now. If the player has seen its title, that is kept, and fades slowly over the menu.
  if (IsWindowHidden() || !titlePage->IsActive()) co_return;
  World::Get().Keep(bg->GetObject());
  // Coins that the player gets just now fly below the title picture.
  bg->GetObject().Get<SortingLayer>().layer = "Video";
  bg->GetObject().Get<Animation>().Play();
}

}  // namespace veloria
