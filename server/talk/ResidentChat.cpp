#include "server/talk/ResidentChat.h"

#include <algorithm>

namespace veloria::server::talk {

namespace {

// How long residents stay silent in a chat after several people have talked with each other there.
constexpr std::chrono::minutes aWhile{5};
constexpr std::size_t mostAnswers = 4;  // the most answers that residents give in a chat within five minutes
// The shortest time between two rare answers, such as those to questions that residents don't understand.
constexpr std::chrono::minutes betweenRareAnswers{10};

}  // namespace

ResidentChat::ResidentChat(std::shared_ptr<const Phrases> phrases, std::int64_t time)
    : phrases_(std::move(phrases)), chance_(static_cast<std::uint64_t>(time)) {
  constexpr std::int64_t day = 24 * 3600, betweenLines = 120, ofAnEvening = 46;
  // The lines that residents say in the chat come in pairs, of which the second answers the first. So they begin with
  // the first line of a pair.
  next_ = static_cast<std::size_t>(time / day * ofAnEvening + time % day / betweenLines) / 2 * 2;
}

ResidentChat ResidentChat::InAnotherChat() const {
  ResidentChat other(phrases_, static_cast<std::int64_t>(next_));
  other.choices_ = choices_;
  return other;
}

Clock::duration ResidentChat::Between(int least, int most) {
  return std::chrono::seconds(chance_.Range(least, most + 1));
}

ResidentChat::Remark ResidentChat::LineAt(std::size_t place) const {
  const Phrases::Line& line = phrases_->lines[place % phrases_->lines.size()];
  return {.by = line.by, .words = line.words, .answered = {}};
}

std::vector<ResidentChat::Remark> ResidentChat::Former(std::size_t count) const {
  std::vector<Remark> said;
  const std::size_t all = phrases_->lines.size();
  for (std::size_t ago = std::min(count, all); ago > 0; --ago) said.push_back(LineAt(next_ + all - ago));
  return said;
}

void ResidentChat::OnWritten(const std::string& person, const std::string& message, std::string_view text,
                             Clock::time_point now) {
  std::erase_if(heard_, [&](const auto& other) { return now - other.second >= aWhile; });
  heard_[person] = now;
  if (heard_.size() > 1) {
    keepsOutUntil_ = now + aWhile;
    replies_.clear();
  }
  if (keepsOutUntil_ && now < *keepsOutUntil_) return;
  const Phrases::Answers* const answers = phrases_->AnswersTo(text);
  std::erase_if(answered_, [&](Clock::time_point at) { return now - at >= aWhile; });
  if (!answers || answered_.size() >= mostAnswers) return;
  if (answers->isRare) {
    if (rarelyAnswered_ && now - *rarelyAnswered_ < betweenRareAnswers) return;
    rarelyAnswered_ = now;
  }
  // A resident answers after a random number of seconds, as a person would.
  const Clock::time_point due = now + Between(5, 19);
  answered_.push_back(due);
  const std::string& words = Choose(*answers);
  replies_.push_back({due, {.by = next_ + answered_.size(), .words = Words::Same(words), .answered = message}});
}

const std::string& ResidentChat::Choose(const Phrases::Answers& answers) {
  const auto [choice, isFirst] = choices_->try_emplace(&answers);
  const std::size_t count = answers.texts.size();
  if (isFirst) choice->second = static_cast<std::size_t>(chance_.Range(0, static_cast<int>(count)));
  return answers.texts[choice->second++ % count];
}

std::optional<ResidentChat::Remark> ResidentChat::Speak(bool hasListeners, Clock::time_point now) {
  const auto reply = std::ranges::find_if(replies_, [&](const Reply& one) { return one.due <= now; });
  if (reply != replies_.end()) {
    Remark remark = std::move(reply->remark);
    replies_.erase(reply);
    lineComes_ = now + Between(90, 150);
    return remark;
  }
  if (!hasListeners) lineComes_.reset();
  if (!hasListeners || phrases_->lines.empty()) return std::nullopt;
  if (!lineComes_) lineComes_ = now + Between(15, 40);
  const bool keepsOut = keepsOutUntil_ && now < *keepsOutUntil_;
  if (now < *lineComes_ || keepsOut || !replies_.empty()) return std::nullopt;
  lineComes_ = now + Between(90, 150);
  return LineAt(next_++);
}

}  // namespace veloria::server::talk
