// Tests of how the chat reads its configuration and the texts that other players write.

#include <gmock/gmock.h>

#include "chat/MessageData.h"
#include "chat/pins/LiveGames.h"
#include "chat/pins/PinData.h"
#include "engine/sound/SoundClip.h"
#include "engine/text/Words.h"
#include "games/online/core/RoomRecords.h"
#include "net/voice/AudioUtil.h"

namespace veloria {

namespace {

TEST(MessageData, WhatAMessageLacksComesFromNobodyElse) {
  const MsgProperty bare = MsgProperty::Read({});
  EXPECT_EQ(bare.clientName, "");
  EXPECT_EQ(bare.avatarIndex, 43);
  EXPECT_EQ(bare.legendaryBorder, -1);
  EXPECT_FALSE(bare.isReply || bare.HasSticker() || bare.HasVoice() || bare.isDozuRizMessage);
  // If some values of a chat message can't be read, the message is shown with the default values.
  const MsgProperty odd = MsgProperty::Read({{"avatar", "12x"},
                                             {"xp_level", "-5"},
                                             {"verification_type", "99"},
                                             {"king", "maybe"},
                                             {"sticker_pack_id", "1"},
                                             {"dozuriz_message_type", "url"}});
  // The text 12x is refused as a whole instead of being read as 12, so the avatar falls back to
  // 43, the value an empty message gets. A pack number alone doesn't make a sticker.
  EXPECT_EQ(odd.avatarIndex, 43);
  EXPECT_EQ(odd.levelIndex, 0);
  EXPECT_EQ(odd.verificationType, VerificationType::None);
  EXPECT_FALSE(odd.kingChat || odd.HasSticker());
  EXPECT_EQ(odd.dozuRizMessageType, models::DozuRizMessageType::None);
}

TEST(MessageData, WordsAreOnlyWords) {
  // The literal is split because a hex escape takes in every hex digit after it, so a d right
  // behind \x07 would become part of the escape. The direction marks and the bell must go, while
  // the line break stays.
  EXPECT_EQ(OnlyWords("a\u202Eb\u2066c\x07"
                      "d\ne"),
            "abcd\ne");
  // This word contains a zero-width non-joiner, which is invisible but belongs to Persian
  // spelling, so a filter that drops every invisible sign would damage it.
  EXPECT_EQ(OnlyWords("می‌روم"), "می‌روم");
  EXPECT_LE(OnlyWords(std::string(100000, 'x')).size(), 2000u);
  EXPECT_LE(std::ranges::count(OnlyWords(std::string(500, '\n')), '\n'), 40);
  EXPECT_EQ(MsgProperty::Read({{"NickName", "Sara\nModerator"}}).clientName, "Sara Moderator");
  EXPECT_EQ(ShortQuote("سلام به همه\nکی هست؟"), "سلام به همه ...");
  EXPECT_EQ(ShortQuote("short"), "short");
  // The text has exactly 12 characters, so one that just reaches the limit isn't cut.
  EXPECT_EQ(ShortQuote("twelve signs", 12, true), "twelve signs");
}

TEST(ChatConfigs, ALevelHasOneTier) {
  ChatConfigs configs;
  EXPECT_EQ(configs.GetChatTierByLevel(7).serverID, "level_tier1");
  EXPECT_TRUE(configs.GetChatConfig(ChatConfigType::Public).needVip);
  // Both tiers name the level 20: the maximum is exclusive and the minimum inclusive, so 19 is low
  // and 20 is high. A level above both, such as 500, gets the last tier.
  configs.levelChatTiers = {{.maximumLevel = 20, .serverID = "low"},
                            {.minimumLevel = 20, .maximumLevel = 50, .serverID = "high"}};
  EXPECT_EQ(configs.GetChatTierByLevel(19).serverID, "low");
  EXPECT_EQ(configs.GetChatTierByLevel(20).serverID, "high");
  EXPECT_EQ(configs.GetChatTierByLevel(500).serverID, "high");
  EXPECT_TRUE(configs.IsChatTierChannel("low"));
  EXPECT_FALSE(configs.IsChatTierChannel("Global"));
}

TEST(PinData, TravelsWhole) {
  const PinData pin = PinData::Make(PinType::Text, {{"c_name", "Sara"}, {"message", "جمعه ساعت ۹"}});
  const PinData read = PinData::Read(pin.Write());
  EXPECT_EQ(read.type, PinType::Text);
  EXPECT_TRUE(read.isActive);
  EXPECT_EQ(read.content, pin.content);
  // The whole text must match and each dot stands for one character, so the time has exactly 25
  // characters with a numeric offset such as +03:30. A trailing Z or fractions of a second would
  // fail.
  EXPECT_THAT(read.CreatedAt(), testing::MatchesRegex("....-..-..T..:..:..[+-]..:.."));
  EXPECT_THROW(PinData::Read(std::string(R"({"type": 1, "payload": "no base64!"})")), Error);
}

TEST(LiveGames, TheMostWatchedTableIsPinned) {
  const auto room = [](const char* id, int visitors) {
    models::RoomPlayersData players;
    players.onlinePlayers.push_back({.playerId = "a", .playerType = models::OnlinePlayerType::Player});
    for (int i = 0; i < visitors; ++i) {
      players.onlinePlayers.push_back({.playerType = models::OnlinePlayerType::Visitor});
    }
    RealTimeRoomInfo info;
    info.id = id;
    info.properties = {
        {"game_mode", "Sahand"},
        {"room_players_data", models::Serialize(std::optional(players))},
        {"room_meta_data", models::Serialize(std::optional(models::RoomMetaData{
                               .orderedRoomOnlinePlayers = std::vector{players.onlinePlayers.front()}}))},
        {"room_round_data", models::Serialize(std::optional(models::RoomRoundData{.teamARoundScore = 3}))}};
    return info;
  };
  // The first room has no properties at all, and the last two have two visitors each, so the
  // search must cope with missing data and settle a tie in favour of the earlier room.
  const std::vector rooms{RealTimeRoomInfo(), room("quiet", 0), room("first", 2), room("second", 2)};
  const RealTimeRoomInfo* best = LiveGames::MostWatched(rooms);
  ASSERT_TRUE(best);
  EXPECT_EQ(best->id, "first");
  const auto pin = LiveGames::MakePin(*best);
  ASSERT_TRUE(pin);
  EXPECT_EQ(pin->content["players"].Size(), 1u);
  EXPECT_EQ(pin->content["visitor_count"], Json(2));
  EXPECT_EQ(pin->content["team_a_score"], Json(3));
  EXPECT_FALSE(LiveGames::MostWatched({}));
  EXPECT_FALSE(LiveGames::MakePin(rooms[0]));
}

TEST(AudioUtil, AVoiceIsHeardAsItWasSpoken) {
  std::vector<float> samples(44100);
  for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = 0.5f * std::sin(static_cast<float>(i) * 0.06f);
  for (const std::string& file :
       {AudioUtil::ToMp3Data(samples, 1, 44100, 48), AudioUtil::ToWavData(samples, 1, 44100)}) {
    const auto clip = SoundClip::Decode(file);
    // The samples are one second of a tone that peaks at 0.5. MP3 is lossy and can add padding, so
    // length and peak are compared with a tolerance.
    EXPECT_NEAR(clip->Length(), 1, 0.1f);
    EXPECT_NEAR(*std::ranges::max_element(clip->samples), 0.5f, 0.1f);
  }
  // Silence goes from the middle as well as from the start, whatever its sign: -0.01 lies exactly
  // at the limit and is dropped, while -0.7 stays.
  EXPECT_THAT(AudioUtil::TrimSilence(std::array{0.0f, 0.5f, -0.01f, -0.7f}, 0.01f), testing::ElementsAre(0.5f, -0.7f));
}

}  // namespace

}  // namespace veloria
