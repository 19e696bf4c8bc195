/*
 * Collects log lines from the threads that write them and draws them as one text in Update. The
 * listener and the component share one `Heard`, and each locks its mutex before touching it.
 */
#include "app/startup/LogConsole.h"

#include <deque>
#include <mutex>

#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"

namespace veloria {

VELORIA_COMPONENT(LogConsole)

// The latest lines of the log. A mutex protects them, because any thread can write to the log.
struct LogConsole::Heard {
  std::mutex mutex;
  std::deque<std::string> lines;
  bool isNew = false;
};

void LogConsole::Describe(Type& type) { VELORIA_FIELDS(LogConsole, lines); }

void LogConsole::ShowOnce() {
  if (Preferences::GetInt("console") == 1) World::Get().Keep(Instantiate("console", nullptr));
  Preferences::SetInt("console", 0);
}

void LogConsole::Awake() {
  heard_ = std::make_shared<Heard>();
  // The listener owns a share of `Heard`, so the list outlives the component as long as the
  // listener exists.
  log::SetListener([heard = heard_](log::Level level, std::string_view line) {
    constexpr std::size_t most = 24, longest = 160;
    const std::lock_guard lock(heard->mutex);
    heard->lines.push_back((level >= log::Level::Warning ? "! " : "  ") + std::string(line.substr(0, longest)));
    // The 25th line pushes out the oldest, so 24 remain.
    if (heard->lines.size() > most) heard->lines.pop_front();
    heard->isNew = true;
  });
}

void LogConsole::OnDestroy() { log::SetListener({}); }

void LogConsole::Update() {
  const std::lock_guard lock(heard_->mutex);
  // Clears the mark while reading it; frames without a new line keep the old text.
  if (!std::exchange(heard_->isNew, false)) return;
  std::string text;
  for (const std::string& line : heard_->lines) text += line + "\n";
  lines->text = std::move(text);
}

}  // namespace veloria
