/*
 * Stores chat messages in one SQLite table and decides who may write, change and remove them. A
 * message in a channel has a channel and no receiver, a private one the reverse, and a removed one
 * neither, though its row stays until it is cleared. New messages pass through Store and edits
 * through Change; both check permission, refresh the author's details and make a quote agree with
 * the stored message. Histories leave out messages whose time is over, and ClearSome deletes those
 * bit by bit.
 */
#include "server/chat/Messages.h"

#include <chrono>

#include "base/SeldomLog.h"
#include "server/chat/Closing.h"
#include "server/clans/Clans.h"
#include "server/configuration/Limits.h"
#include "server/core/MessageProperties.h"
#include "server/core/Refusal.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

constexpr std::int32_t longestHistory = 500;
// The largest chat history that is sent at once, and the largest single message, in bytes. The game cuts its messages
// at 2,000 characters. A history has some hundred messages; a longer one might never arrive over a bad connection.
constexpr std::size_t largestHistory = 48 * 1024;
constexpr std::size_t largestMessage = 16 * 1024;

Json ToJson(const net::Text& text) { return text ? Json(*text) : Json(); }

net::Text ToText(const Json& value) { return value.IsNull() ? net::Text() : value.As<std::string>(); }

// Gives null for missing properties, not an empty record. Change relies on it: its coalesce then
// keeps the stored properties.
Json ToJson(const net::TextMap& properties) {
  if (!properties) return {};
  Json record = Json::Record();
  for (const auto& [key, value] : *properties) record.Set(key, value);
  return record.Write();
}

// Reads the properties of a chat message; gives none when they can't be read. Earlier versions stored damaged
// characters unchanged, and one such message must not make the whole chat unreadable.
net::TextMap ToMap(const Json& value) {
  if (value.IsNull()) return std::nullopt;
  // Collects into a separate map, so that a failure halfway gives no properties at all instead of
  // some of them.
  net::TextMap properties(std::in_place);
  const auto read = [&] {
    for (const auto& [key, text] : Json::Parse(value.As<std::string>()).Members()) {
      properties->emplace(key, text.As<std::string>());
    }
  };
  return log::Guard("A message's properties", read, log::WriteSeldom) ? properties : std::nullopt;
}

// Reads from a database row the fields that messages in channels and private messages have in common.
template <typename Message>
Message Common(const Json& row) {
  Message message;
  // Ids and times are integers in the table but texts in the packets. The ids are compared as
  // texts again when quotes are looked up.
  message.messageId = ToText(row["id"]);
  message.senderId = ToText(row["sender"]);
  message.message = ToText(row["message"]);
  message.properties = ToMap(row["properties"]);
  message.ttl = row["ttl"].As<std::int32_t>();
  message.createAt = ToText(row["created_at"]);
  message.editedAt = ToText(row["edited_at"]);
  return message;
}

net::ChannelMessage ToChannelMessage(const Json& row) {
  auto message = Common<net::ChannelMessage>(row);
  message.channelName = ToText(row["channel"]);
  return message;
}

net::PrivateMessage ToPrivateMessage(const Json& row) {
  auto message = Common<net::PrivateMessage>(row);
  message.receiverId = ToText(row["receiver"]);
  return message;
}

// Turns database rows, which come newest first, into a list of chat messages with the oldest first. Old messages that
// would make the list too large are left out.
template <typename Convert>
auto OldestFirst(const Json::List& rows, const Convert& convert) {
  // Expects rows that have a text. Removed messages have none, but the queries leave them out,
  // since Erase clears the channel and the receiver too.
  std::vector<decltype(convert(Json()))> messages;
  std::size_t size = 0;
  for (const Json& row : rows) {
    size += row["message"].As<std::string>().size() + row.GetChecked("properties", "").size();
    // Stops at the first message that doesn't fit instead of skipping it, so the history has no
    // gap. Three messages of 16 KiB fill the 48 KiB exactly and are kept; a fourth, however short,
    // is left out together with all older ones.
    if (size > largestHistory) break;
    messages.push_back(convert(row));
  }
  std::ranges::reverse(messages);
  return messages;
}

void RequireSize(const net::Text& text, const net::TextMap& properties) {
  // Counts bytes, and the properties with their keys as well as the text. Persian letters take two
  // bytes each in UTF-8, so 2,000 of them come to about 4,000 bytes.
  std::size_t size = text.value_or("").size();
  for (const auto& [key, value] : properties.value_or(std::map<std::string, std::string>())) {
    size += key.size() + value.size();
  }
  if (size > largestMessage) throw Refusal(413, "A message that is too long");
}

}  // namespace

// Puts the stored name and marks of the author in place of those that the client sent, so that
// nobody can write under another name. Authors who aren't among the players keep what their
// message says.
void WriteAuthor(Core& core, const std::string& author, net::TextMap& properties) {
  if (!properties || !players::Exists(core, author)) return;
  const Json exposed = players::PublicProfileOf(core, author);
  const std::string name = players::Text(exposed, "name");
  const std::pair<const char*, std::string> known[] = {
      {"NickName", name},
      {"verification_type", std::to_string(players::Number(exposed, "VERIFICATION_TYPE", 0))},
      {"king", players::Text(exposed, "is_king", "False")}};
  for (const auto& [key, value] : known) {
    // An empty value in the profile leaves the message's own entry alone.
    if (!value.empty()) ReplaceExisting(properties, key, value);
  }
}

void Translate(Core& core, const std::string& reader, net::ChannelMessage& message) {
  if (!IsTranslated(message)) return;
  // Takes the English text out of the properties, so the reader gets the message in one language
  // and a second call has nothing left to translate.
  const auto english = message.properties->extract(inEnglish);
  core.database.Reading(
      [&] { message.message = players::TextFor(core, reader, {.fa = *message.message, .en = english.mapped()}); });
}

Messages::Messages(Core& core) : core_(core) {
  core_.database.Transaction([this] {
    // AUTOINCREMENT keeps SQLite from giving a deleted message's id to a new one, so an old quote
    // can't come to point at another message. Ids also show the order in which messages were
    // stored, which created_at doesn't, as a message can be dated back.
    core_.database.Query(
        "CREATE TABLE IF NOT EXISTS chat_messages ("
        " id INTEGER PRIMARY KEY AUTOINCREMENT, channel TEXT, sender TEXT NOT NULL, receiver TEXT,"
        " message TEXT, properties TEXT, ttl INTEGER NOT NULL,"
        " created_at INTEGER NOT NULL, edited_at INTEGER, ends_at INTEGER NOT NULL)");
    core_.database.Query("CREATE INDEX IF NOT EXISTS chat_of_channel ON chat_messages (channel, id)");
    core_.database.Query("CREATE INDEX IF NOT EXISTS chat_of_sender ON chat_messages (sender, receiver)");
    core_.database.Query("CREATE INDEX IF NOT EXISTS chat_of_receiver ON chat_messages (receiver, sender)");
    core_.database.Query("CREATE INDEX IF NOT EXISTS chat_by_end ON chat_messages (ends_at)");
    // SQLite uses an index on an expression only for queries that contain the same expression.
    // Whoever changes the json_extract here must change it in Erase and in the trigger below as
    // well.
    core_.database.Query(
        "CREATE INDEX IF NOT EXISTS chat_by_answered ON chat_messages (json_extract(properties, '$.r_messageId'))");
    // Serves KnownRow, which must repeat this expression exactly.
    core_.database.Query(
        "CREATE INDEX IF NOT EXISTS chat_by_repeat_key ON chat_messages"
        " (sender, json_extract(properties, '$.repeat_key'))");
    // Holds the private answers whose receivers were away when they were sent, each message at
    // most once.
    core_.database.Query(
        "CREATE TABLE IF NOT EXISTS chat_answers (message INTEGER PRIMARY KEY REFERENCES chat_messages (id)"
        " ON DELETE CASCADE, receiver TEXT NOT NULL)");
    core_.database.Query("CREATE INDEX IF NOT EXISTS answers_of_receiver ON chat_answers (receiver)");
    // With a player go both the messages that they wrote and the private ones that they received.
    core_.database.Query(
        "CREATE TRIGGER IF NOT EXISTS chat_of_deleted AFTER DELETE ON players BEGIN"
        " DELETE FROM chat_messages WHERE sender = OLD.id; DELETE FROM chat_messages WHERE receiver = OLD.id; END");
    // Has to run before the player is deleted: afterwards the trigger above has removed their
    // messages, and the inner query would find no ids.
    core_.database.Query(
        "CREATE TRIGGER IF NOT EXISTS quotes_of_deleted BEFORE DELETE ON players BEGIN"
        " UPDATE chat_messages SET properties = json_set(properties, '$.reply', 'False', '$.r_name', '', '$.r_msg', '')"
        " WHERE json_extract(properties, '$.r_messageId') IN"
        // Turns the message's id into a text by `|| ''`. With a CAST, SQLite couldn't use its index of quoted messages,
        // and the search would be slow.
        "  (SELECT id || '' FROM chat_messages WHERE sender = OLD.id); END");
  });
}

// Looks at the latest private message alone. If that is a sticker or a voice message, the result
// is empty, even when earlier ones had words.
std::string LastWords(Core& core, const std::string& author, const std::string& receiver) {
  const Json row = core.database.First(
      "SELECT * FROM chat_messages WHERE sender = ? AND receiver = ? AND ends_at > ? ORDER BY id DESC LIMIT 1",
      {author, receiver, core.NowMilliseconds()});
  if (row.IsNull()) return "";
  const net::PrivateMessage letter = ToPrivateMessage(row);
  const bool hasWords =
      PropertyOf(letter.properties, "sticker_pack_id").empty() && PropertyOf(letter.properties, "voice_id").empty();
  return hasWords ? letter.message.value_or("") : "";
}

std::int64_t Messages::Now() const { return core_.NowMilliseconds(); }

// Checks and saves a new message of either kind, and returns it as it was stored, ready to be
// sent. A channel that is set decides that it is a channel message; otherwise the receiver counts.
template <typename Message>
Message Messages::Store(const std::string& author, Message message, const net::Text& channel, const net::Text& receiver,
                        std::chrono::minutes ago) {
  if (message.message.value_or("").empty() || (channel ? *channel : receiver.value_or("")).empty()) {
    throw Refusal(400, "A message without text or addressee");
  }
  RequireSize(message.message, message.properties);
  message.ttl = std::min(message.ttl, limits::lifeOfWords);
  const std::int64_t now = Now();
  const std::int64_t written = now - std::chrono::milliseconds(ago).count();
  // The lifetime counts from now, not from the earlier date: a message dated back 10 minutes with
  // a lifetime of 30 is still shown for 30 minutes. The product needs 64 bits, since 32 would
  // overflow above 35,791 minutes.
  const std::int64_t end = now + message.ttl * std::int64_t{60'000};
  core_.database.Transaction([&] {
    // Checked in the same transaction as the insertion, so that a ban or a block can't come
    // between the two.
    RequirePermission(author, channel, receiver, message.ttl);
    // Makes room for the new message by deleting one old one of the same author. If the limit were
    // 100, the query would skip the 99 newest and delete the next, so that 100 remain after the
    // insertion.
    core_.database.Query(
        "DELETE FROM chat_messages WHERE id ="
        " (SELECT id FROM chat_messages WHERE sender = ? ORDER BY id DESC LIMIT 1 OFFSET ?)",
        {author, limits::keptWords - 1});
    // The properties must be final before the insertion, because the stored message and the one
    // returned for sending have to agree.
    WriteAuthor(core_, author, message.properties);
    CheckQuote(author, message.properties);
    const Json row = core_.database.First(
        "INSERT INTO chat_messages (channel, sender, receiver, message, properties, ttl, created_at, ends_at)"
        " VALUES (?, ?, ?, ?, ?, ?, ?, ?) RETURNING id",
        {ToJson(channel), author, ToJson(receiver), *message.message, ToJson(message.properties), message.ttl, written,
         end});
    message.messageId = ToText(row["id"]);
  });
  // Overwrites the author and the times that a client may have filled in.
  message.senderId = author;
  message.createAt = std::to_string(written);
  message.editedAt.reset();
  return message;
}

net::ChannelMessage Messages::Add(const std::string& author, net::ChannelMessage message, std::chrono::minutes ago) {
  // Turns a missing channel into an empty one. With no value at all, Store would take the message
  // for a private one; this way it is refused for lack of an addressee. The copy is made before
  // the message is moved.
  const net::Text channel = message.channelName.value_or("");
  return Store(author, std::move(message), channel, std::nullopt, ago);
}

// Finds the message that this author has already stored under the same repeat key. The key counts
// only together with its author, so equal keys of two players don't collide.
Json Messages::KnownRow(const std::string& author, const net::TextMap& properties) {
  if (!properties || !properties->contains(net::repeatKey)) return {};
  Json row;
  core_.database.Reading([&] {
    row = core_.database.First(
        "SELECT * FROM chat_messages WHERE sender = ? AND json_extract(properties, '$.repeat_key') = ?",
        {author, properties->at(net::repeatKey)});
  });
  return row;
}

std::optional<net::ChannelMessage> Messages::Known(const std::string& author, const net::ChannelMessage& message) {
  const Json row = KnownRow(author, message.properties);
  return row.IsNull() ? std::nullopt : std::optional(ToChannelMessage(row));
}

std::optional<net::PrivateMessage> Messages::Known(const std::string& author, const net::PrivateMessage& message) {
  const Json row = KnownRow(author, message.properties);
  return row.IsNull() ? std::nullopt : std::optional(ToPrivateMessage(row));
}

void Messages::RequirePermission(const std::string& author, const net::Text& channel, const net::Text& receiver,
                                 std::int32_t ttl) {
  // The ban holds for channels and private messages alike, and is asked only for authors who are
  // players.
  if (players::Exists(core_, author) && players::BanOf(core_, author)) throw Refusal(403, "The author is muted");
  if (!channel) return RequireWelcome(author, receiver.value_or(""), ttl);
  if (!chat::IsOpenTo(core_, author, *channel)) throw Refusal(403, "The channel is closed to the author");
}

// Decides whether a private message may reach its receiver. A block counts even between friends,
// while friends are free of the two limits after it: the short lifetime and the receiver's wish to
// talk with friends only.
void Messages::RequireWelcome(const std::string& author, const std::string& receiver, std::int32_t ttl) {
  constexpr int friendsOnly = 2;
  // How many minutes a private message between players who aren't friends may exist at most: it can only be a short
  // answer to a public message.
  constexpr std::int32_t longestAnswer = 60;
  if (players::HasBlocked(core_, receiver, author)) throw Refusal(403, "The receiver has blocked the author");
  const Json row = core_.database.First("SELECT id, exposed FROM players WHERE id = ?", {receiver});
  if (row.IsNull()) throw Refusal(404, "The receiver isn't here any more");
  if (players::AreFriends(core_, receiver, author)) return;
  // A lifetime of 60 minutes still passes, and 61 is refused. In Store, the lifetime has been cut
  // to the general limit before it comes here.
  if (ttl > longestAnswer) throw Refusal(403, "The two are no friends");
  if (players::Number(players::PublicProfileOf(core_, row), "private_chat_permissibility", 0) == friendsOnly) {
    throw Refusal(403, "The receiver talks only with friends");
  }
}

net::PrivateMessage Messages::Add(const std::string& author, net::PrivateMessage message) {
  // Copied before the move below; within one call, the message could be emptied before its
  // receiver is read.
  const net::Text receiver = message.receiverId;
  return Store(author, std::move(message), std::nullopt, receiver);
}

// Finds a message only under its own channel, so an id with the wrong channel is refused. A
// missing id or channel also finds nothing, as a comparison with NULL is never true in SQL; Remove
// relies on this when it reads the channel's name.
Json Messages::Row(const net::Text& id, const net::Text& channel) {
  Json row = core_.database.First("SELECT * FROM chat_messages WHERE id = ? AND channel = ? AND ends_at > ?",
                                  {ToJson(id), ToJson(channel), Now()});
  if (row.IsNull()) throw Refusal(404, "There is no such message in this channel");
  return row;
}

// Accepts only messages that the player has sent. Edits and removals of private messages are
// thereby limited to their author.
Json Messages::Row(const net::Text& id, const std::string& player, const net::Text& other) {
  Json row =
      core_.database.First("SELECT * FROM chat_messages WHERE id = ? AND sender = ? AND receiver = ? AND ends_at > ?",
                           {ToJson(id), player, ToJson(other), Now()});
  if (row.IsNull()) throw Refusal(404, "There is no such message of this player to that one");
  return row;
}

Json Messages::Change(const Json& row, const std::string& author, const net::Text& text, net::TextMap properties) {
  if (row["sender"] != Json(author)) throw Refusal(403, "Only authors edit their messages");
  // Asks again for permission, since the author may have been muted or blocked, or the channel
  // closed, after the message was written.
  RequirePermission(author, ToText(row["channel"]), ToText(row["receiver"]), row["ttl"].As<std::int32_t>());
  RequireSize(text, properties);
  WriteAuthor(core_, author, properties);
  DropLink(properties);
  CheckQuote(author, properties);
  // An edit without properties keeps the stored ones. The end of the message stays the same, so
  // editing doesn't prolong its life. RETURNING gives the complete row, which is then sent to the
  // readers.
  return core_.database.First(
      "UPDATE chat_messages SET message = ?, properties = coalesce(?, properties), edited_at = ? WHERE id = ?"
      " RETURNING *",
      {text.value_or(""), ToJson(properties), Now(), row["id"]});
}

net::ChannelMessage Messages::Edit(const std::string& author, const net::UpdateChannelMessageRequest& change) {
  Json row;
  core_.database.Transaction(
      [&] { row = Change(Row(change.messageId, change.channelName), author, change.message, change.properties); });
  return ToChannelMessage(row);
}

net::PrivateMessage Messages::Edit(const std::string& author, const net::UpdatePrivateMessageRequest& change) {
  Json row;
  core_.database.Transaction([&] {
    row = Change(Row(change.messageId, author, change.receiverId), author, change.message, change.properties);
  });
  return ToPrivateMessage(row);
}

// Empties the message but keeps its row, so that a later quote still finds the id and shows the
// notice of removal. Callers run it inside a transaction, because both updates belong together.
void Messages::Erase(const Json& row) {
  core_.database.Query(
      "UPDATE chat_messages SET channel = NULL, receiver = NULL, message = NULL, properties = NULL WHERE id = ?",
      {row["id"]});
  // Replaces the text in messages that quote this one. A quote is always newer than what it
  // quotes, hence `id > ?`. The id is passed as text because the property is a string, and SQLite
  // wouldn't find the number 7 equal to '7' here.
  core_.database.Query(
      "UPDATE chat_messages SET properties = json_set(properties, '$.r_msg', ?)"
      " WHERE id > ? AND json_extract(properties, '$.r_messageId') = ?",
      {removalNotice, row["id"], ToText(row["id"]).value()});
}

// Rebuilds a quote from the stored message, so that a client can't put words into another player's
// mouth. A quote of something that the author may not read is replaced by an empty one.
void Messages::CheckQuote(const std::string& author, net::TextMap& properties) {
  const std::string id = PropertyOf(properties, "r_messageId");
  const Json row = id.empty()
                       ? Json()
                       : core_.database.First("SELECT * FROM chat_messages WHERE id = ? AND ends_at > ?", {id, Now()});
  // For a channel the clan's rule decides, and a private message may be quoted by its two players.
  // A removed message has neither channel nor receiver and may be quoted by anybody, since just
  // the notice is left of it.
  const auto mayRead = [&] {
    const net::Text channel = ToText(row["channel"]), receiver = ToText(row["receiver"]);
    if (channel) return clans::MayUse(core_, author, *channel);
    return !receiver || receiver == author || row["sender"] == Json(author);
  };
  // A moderator's command may quote a message that was deleted long ago. The quote then stays as it is, since it still
  // names the player whom the command concerns.
  if (row.IsNull() && players::IsModerator(core_, author)) return;
  if (row.IsNull() || !mayRead()) return Quote({}, properties);
  Quoted quoted{.sender = row["sender"].As<std::string>(),
                .message = ToText(row["message"]).value_or(removalNotice),
                .properties = ToMap(row["properties"])};
  // Quotes a message that exists in two languages in the language of the player who quotes it.
  const std::string english = PropertyOf(quoted.properties, inEnglish);
  if (!english.empty()) quoted.message = players::TextFor(core_, author, {.fa = quoted.message, .en = english});
  // Happens for removed messages and for unreadable properties. The entries are put in first so
  // that WriteAuthor has something to replace.
  if (!quoted.properties) {
    quoted.properties = {{{"NickName", ""}, {"verification_type", "0"}}};
    WriteAuthor(core_, quoted.sender, quoted.properties);
  }
  Quote(quoted, properties);
  // Writes the quoted message's id in its usual form. A client may have sent "07" for 7, and such a quote wouldn't be
  // found when the quoted message is removed.
  ReplaceExisting(properties, "r_messageId", ToText(row["id"]).value());
}

void Messages::Remove(const std::string& player, const net::RemoveChannelMessageRequest& request) {
  core_.database.Transaction([&] {
    const Json row = Row(request.messageId, request.channelName);
    const bool isOwn = row["sender"] == Json(player);
    // Others' messages can be removed by those who may moderate this channel through its clan, and
    // otherwise by moderators alone; RequireModerator ends the work for everybody else before
    // anything is erased.
    if (!isOwn && !clans::MayModerate(core_, player, *request.channelName)) players::RequireModerator(core_, player);
    Erase(row);
  });
}

void Messages::Remove(const std::string& player, const net::RemovePrivateMessageRequest& request) {
  core_.database.Transaction([&] {
    const Json row = Row(request.messageId, player, request.receiverId);
    Erase(row);
  });
}

// Removes what the author wrote into channels and leaves private messages alone. The channel and
// id of each one are returned, so that the chat can tell those who are reading it.
std::vector<net::RemoveChannelMessageRequest> Messages::EraseWords(const std::string& author) {
  std::vector<net::RemoveChannelMessageRequest> removed;
  core_.database.Transaction([&] {
    // Starts with an empty list, so that no message would be listed twice if this work ran again.
    removed.clear();
    for (const Json& row :
         core_.database.Query("SELECT * FROM chat_messages WHERE sender = ? AND channel IS NOT NULL", {author})) {
      removed.push_back({ToText(row["channel"]), ToText(row["id"])});
      Erase(row);
    }
  });
  return removed;
}

// Keeps new players from writing into the public channel and the tiers for a while. Other channels
// and moderators are exempt, and a setting of 0 turns the rule off.
void Messages::RequireAge(const std::string& author, const net::Text& channel) {
  const std::int64_t minutes = core_.configuration.Setting("public_chat_after").As<std::int64_t>();
  const std::string name = channel.value_or("");
  const bool isPublic = name == chat::publicChannel || chat::IsTier(core_, name);
  if (minutes == 0 || !isPublic || players::IsModerator(core_, author)) return;
  Json row;
  core_.database.Reading([&] {
    // Registration is stored in seconds, unlike the milliseconds of chat messages. With a setting
    // of 10 minutes, whoever registered less than 600 seconds ago is refused.
    row = core_.database.First("SELECT 1 FROM players WHERE id = ? AND registered_at > ?",
                               {author, core_.Now() - minutes * 60});
  });
  if (!row.IsNull()) throw Refusal(403, "The author is too new here");
}

// Decides about listening, not writing, so it asks only for the clan's rule. A chat that
// moderators have closed can still be read.
bool Messages::IsOpenTo(const std::string& player, const std::string& channel) {
  bool isOpen = false;
  core_.database.Reading([&] { isOpen = clans::MayUse(core_, player, channel); });
  return isOpen;
}

std::vector<net::ChannelMessage> Messages::History(const std::string& channel, std::int32_t count) {
  Json::List rows;
  core_.database.Reading([&] {
    // The count comes from a client: -5 becomes 0 and 9,999 becomes 500. Without the lower bound,
    // a negative LIMIT would mean no limit at all in SQLite.
    rows =
        core_.database.Query("SELECT * FROM chat_messages WHERE channel = ? AND ends_at > ? ORDER BY id DESC LIMIT ?",
                             {channel, Now(), std::clamp(count, 0, longestHistory)});
  });
  return OldestFirst(rows, ToChannelMessage);
}

std::vector<net::PrivateMessage> Messages::History(const std::string& player, const std::string& other,
                                                   std::int32_t count) {
  Json::List rows;
  core_.database.Reading([&] {
    // The numbered parameters let the two names serve both directions of the conversation.
    rows = core_.database.Query(
        "SELECT * FROM chat_messages WHERE ((sender = ?1 AND receiver = ?2) OR (sender = ?2 AND receiver = ?1))"
        " AND ends_at > ?3 ORDER BY id DESC LIMIT ?4",
        {player, other, Now(), std::clamp(count, 0, longestHistory)});
  });
  return OldestFirst(rows, ToPrivateMessage);
}

void Messages::ClearSome() {
  core_.database.Transaction([&] {
    // Deletes a limited number at a time, so that a large backlog doesn't hold up the database;
    // the chat's timer calls this again every second. The inner query carries the limit, since
    // SQLite supports LIMIT in a DELETE only when built with that option.
    core_.database.Query(
        "DELETE FROM chat_messages WHERE id IN (SELECT id FROM chat_messages WHERE ends_at <= ? LIMIT ?)",
        {Now(), limits::clearedAtOnce});
  });
}

void Messages::KeepAnswer(const net::PrivateMessage& answer) {
  // Keeps only answers to messages in the public channel, which name that channel in their
  // properties. Other private messages are found through the history.
  if (PropertyOf(answer.properties, "channelName") != chat::publicChannel) return;
  core_.database.Transaction([&] {
    core_.database.Query("INSERT INTO chat_answers (message, receiver) VALUES (?, ?)",
                         {ToJson(answer.messageId), ToJson(answer.receiverId)});
  });
}

std::vector<net::PrivateMessage> Messages::TakeAnswers(const std::string& player) {
  Json::List rows;
  core_.database.Reading([&] {
    // Answers that were removed or have run out in the meantime are left out. The newest come
    // first, as OldestFirst expects.
    rows = core_.database.Query(
        "SELECT chat_messages.* FROM chat_answers JOIN chat_messages ON id = chat_answers.message"
        " WHERE chat_answers.receiver = ? AND chat_messages.receiver IS NOT NULL AND ends_at > ? ORDER BY id DESC",
        {player, Now()});
    // Clears the list together with reading it, so that an answer is handed out once. When nothing
    // is found, no write is needed.
    if (!rows.empty()) core_.database.Query("DELETE FROM chat_answers WHERE receiver = ?", {player});
  });
  return OldestFirst(rows, ToPrivateMessage);
}

std::vector<std::string> Messages::Partners(const std::string& player) {
  std::vector<std::string> partners;
  core_.database.Reading([&] {
    // Picks from each message the player at the other end, so that both directions fall into one
    // group. The highest id in a group is its latest message, which puts the most recent
    // conversation first.
    const Json::List rows = core_.database.Query(
        "SELECT CASE sender WHEN ?1 THEN receiver ELSE sender END AS other FROM chat_messages"
        " WHERE receiver IS NOT NULL AND (sender = ?1 OR receiver = ?1) AND ends_at > ?2"
        " GROUP BY other ORDER BY max(id) DESC",
        {player, Now()});
    for (const Json& row : rows) partners.push_back(row["other"].As<std::string>());
  });
  return partners;
}

}  // namespace veloria::server
