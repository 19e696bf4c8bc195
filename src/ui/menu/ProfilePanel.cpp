/*
 * Fills the profile from the preferences and the player's results, and redraws it when these
 * change. `Awake` subscribes to two events: newly counted games update the whole profile, while a
 * change in the shop only redraws the pictures. `SetProfileData` also writes, because it saves the
 * name that it shows, whether that was stored before or just made up for a guest.
 */
#include "ui/menu/ProfilePanel.h"

#include "base/Json.h"
#include "base/Log.h"
#include "base/Unicode.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Box.h"
#include "engine/draw/Text.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/InputField.h"
#include "player/OwnId.h"
#include "player/PlayerData.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/economy/Economy.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ProfilePanel)

namespace {

const StartRequest whoThisIs("UIManager.SetProfileData", [] { ProfilePanel::instance->SetProfileData(); });

}  // namespace

void ProfilePanel::Awake() {
  Economy::gamesCounted.Add(*this, [this] { SetProfileData(); });
  ShopInfo::changed.Add(*this, [this] { ShowAvatar(); });
}

void ProfilePanel::Describe(Type& type) {
  VELORIA_FIELDS(ProfilePanel, myName, clientId, hKot, onlineWinCount, offlineWinCount, playCount, challengeWin, win,
                 seats, avatarShines, avatarSparks, shineColor);
  VELORIA_OPERATIONS(ProfilePanel, CheckNameValidation);
}

namespace {

std::string Sum(const Json& wins) {
  int sum = 0;
  // Adds up the wins of all games, so 3 in one and 4 in another give "7". Without entries the
  // result is "0".
  for (const auto& [game, count] : wins.Members()) sum += count.As<int>();
  return std::to_string(sum);
}

}  // namespace

void ProfilePanel::SetProfileData() {
  log::Guard("SetProfileData", [&] {
    std::string guest = std::to_string(World::Get().random.Range(0, 5000));
    // Pads the number to four digits, so 42 becomes "0042" and the name "Guest0042". The range
    // above must not yield more than four digits, because the unsigned subtraction would then wrap
    // round to a huge length.
    guest.insert(0, 4 - guest.size(), '0');
    const std::string name = Preferences::GetString("name", "Guest" + guest);
    PlayerData::Save("name", name);
    for (const Ref<Text>& label : myName) label->text = name;
    for (const Ref<Text>& label : clientId) {
      label->text = OwnId();
      // Hides the field for the player's id while they have none.
      label->GetObject().Parent()->SetActive(!label->text.empty());
    }
    ShowAvatar();
    hKot->text = std::to_string(Economy::Hkot());
    onlineWinCount->text = Sum(Economy::WinOnline());
    offlineWinCount->text = Sum(Economy::WinOffline());
    challengeWin->text = std::to_string(Preferences::GetInt("challenge_complete"));
    playCount->text = std::to_string(Economy::WinCount() + Economy::LoseCount());
    SetWinGamePercentage();
  });
}

void ProfilePanel::ShowAvatar() {
  for (const Ref<BasePlayer>& seat : seats) seat->ShowOwn();
}

void ProfilePanel::SetAvatarBorder(int level) {
  SetBorderColor(level);
  ShowAvatar();
}

void ProfilePanel::SetBorderColor(int level) {
  const int sparks = level < 0 ? 2 : BasePlayer::SparksOf(level);
  // The colours are shifted by one against the sparks: -1 takes colour 0 and lights no spark,
  // while 2, which a negative level also gets, takes colour 3. `at` throws if the list has no such
  // colour.
  for (const Ref<Box>& shine : avatarShines) shine->glow.color = shineColor.at(static_cast<std::size_t>(sparks + 1));
  for (std::size_t i = 0; i < avatarSparks.size(); ++i) avatarSparks[i]->SetActive(static_cast<int>(i) == sparks);
}

void ProfilePanel::SetWinGamePercentage() {
  const int wins = Economy::WinCount();
  const int games = wins + Economy::LoseCount();
  // Avoids a division by zero before the first game. The division drops the fraction, so 2 wins in
  // 3 games give "66 %".
  win->text = std::to_string(games == 0 ? 0 : wins * 100 / games) + " %";
}

void ProfilePanel::CheckNameValidation(const std::string& value) {
  // Works on whole code points, because a Persian letter takes two bytes in UTF-8 and removing
  // single bytes would leave broken text.
  std::u32string letters = ToUtf32(value);
  // Only the last letter is tested, and an empty text passes, which also ends the loop below.
  // "Ali" followed by two Persian letters becomes "Ali" again.
  const auto isRefused = [&] { return !letters.empty() && (letters.back() < 32 || letters.back() > 255); };
  if (!isRefused()) return;
  while (isRefused()) letters.pop_back();  // phones' keyboards insert whole words
  Tell({.fa = "تنها از حروف انگلیسی می‌توانید استفاده کنید",
        .en = "You can only use English characters"});
  nameInputField->SetText(ToUtf8(letters));
}

}  // namespace veloria
