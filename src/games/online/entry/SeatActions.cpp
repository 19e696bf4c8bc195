/*
 * Sends friend requests and reports about other players to the back end, and shows the outcome in
 * a popup. For computer players, friend requests and slow-play reports aren't sent; the success
 * message appears at once. A voice report takes three steps: the file storage is opened, the
 * recording is uploaded, and the back end is told the file's ids. Answers may come after this
 * object is gone, so the callbacks check `life_` before they use its members or show a popup.
 */
#include "games/online/entry/SeatActions.h"

#include "base/Words.h"
#include "games/online/core/DebugUtil.h"
#include "net/realtime/voice/RevavIzodaroVoice.h"
#include "services/backend/Social.h"
#include "services/plugins/FileStorageUtil.h"

namespace veloria {

namespace {

constexpr const char* seatsName = "SeatActions";
const Words requested{.fa = "درخواست دوستی انجام شد", .en = "Friend request sent"};
const Words requestedBefore{.fa = "درخواست دوستی قبلاً ارسال شده است", .en = "Friend request already sent"};
const Words requestFailed{.fa = "ارتباط با سرور انجام نشد", .en = "Friend request not sent"};
const Words reported{.fa = "گزارش نت ضعیف ارسال شد", .en = "Slow connection reported"};
const Words reportFailed{.fa = "ارتباط با سرور انجام نشد", .en = "Report not sent"};
const Words voiceReported{.fa = "گزارش صدا ارسال شد", .en = "Voice report sent"};
const Words voiceReportFailed{.fa = "ارسال گزارش صدا انجام نشد", .en = "Voice report not sent"};

// Whether this id belongs to a computer player.
bool IsComputer(const std::string& playerId) { return playerId.starts_with("bot_"); }

}  // namespace

std::function<void(const Words&)> SeatActions::Teller() const {
  // Holds a pointer to the screens instead of `this`, so that copies can outlive the object; once
  // `life_` has expired they stay silent.
  return [screens = &screens_, life = std::weak_ptr(life_)](const Words& words) {
    if (!life.expired()) screens->ShowPopup(words);
  };
}

void SeatActions::SendFriendRequest(const std::string& playerId) {
  if (IsComputer(playerId)) return screens_.ShowPopup(requested);
  Social::SendFriendRequest(
      playerId,
      [tell = Teller(), playerId](const Post::Respond& reply) {
        // A reply equal to the player's id means a new request; any other reply counts as one that
        // was sent before.
        tell(reply.data == playerId ? requested : requestedBefore);
      },
      [tell = Teller()](const Post::Respond&) { tell(requestFailed); });
}

void SeatActions::ReportUser(const std::string& playerId, std::function<void()> onFailed) {
  if (IsComputer(playerId)) return screens_.ShowPopup(reported);
  constexpr int patience = 60;
  Social::ReportClient(
      "low_net", playerId, "دیر ورق میندازه", "", [tell = Teller()](const Post::Respond&) { tell(reported); },
      [tell = Teller(), onFailed = std::move(onFailed)](const Post::Respond& error) {
        DebugUtil::LogError(seatsName, "ReportUser", error.data);
        tell(reportFailed);
        // Runs even if this object is gone, and without a check for an empty function, so callers
        // must pass one that doesn't depend on this object.
        onFailed();
      },
      std::chrono::seconds(patience));
}

void SeatActions::ReportUserVoice(const std::string& playerId, const std::string& reason) {
  constexpr auto patience = std::chrono::seconds(60);
  const std::optional<std::string> recorded = RevavIzodaroAudioRecorder::GetPlayerRecordedVoice(playerId);
  // If the last report about this player couldn't be sent, its voice recording is sent now, together with what was
  // recorded since.
  const std::string voice = std::exchange(unsentVoices_[playerId], {}) + recorded.value_or("");
  // An empty recording counts as reported, but a missing one as failed; in both cases nothing is
  // sent.
  if (voice.empty()) return screens_.ShowPopup(recorded ? voiceReported : voiceReportFailed);

  const auto fail = [=, this, life = std::weak_ptr(life_)](const std::string& problem) {
    DebugUtil::LogError(seatsName, "ReportUserVoice", problem);
    if (life.expired()) return;
    std::string& unsent = unsentVoices_[playerId];
    // A later report may have failed while this one was under way. If it left "B" and this one
    // holds "A", the next report starts with "AB".
    unsent = voice + unsent;
    screens_.ShowPopup(voiceReportFailed);
  };
  const auto tell = [=, tell = Teller()](const RevavIzodaroFileStorageObjectInfo& file) {
    Social::VoiceReport(
        playerId, file.Id, file.ObjectId, reason, [tell](const Post::Respond&) { tell(voiceReported); },
        [fail](const Post::Respond& error) { fail(error.data); }, patience);
  };
  FileStorageUtil::InitFileStorage(
      [=] {
        FileStorageUtil::SendVoiceReport(voice, tell,
                                         [fail](const RevavIzodaroFileStorageError& error) { fail(error.Message); });
      },
      [fail] { fail("InitFileStorage Failed"); });
}

}  // namespace veloria
