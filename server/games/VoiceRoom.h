#pragma once

#include "models/room/ZoruZada.h"
#include "server/games/Call.h"
#include "server/games/Removals.h"
#include "server/games/Spectators.h"
#include "server/talk/ResidentChat.h"

namespace veloria::server {

// A talk room (Daro Rize), in which people talk instead of playing. Its creator leads it with the help of an admin,
// some members speak and the others listen, until the room's time is over.
class VoiceRoom : public Rules {
 public:
  using Rules::Rules;

  void Read(const Properties& brought) override {
    ReadRecord(brought, setup_);
    RequireShort(setup_);
  }
  void OnCreated() override;
  bool CheckEntry(const std::string& player) override;
  void OnInvited(const std::string& host, const std::string& friendId, bool isOpen) override;
  void OnInactive(const std::string& player) override;
  void OnJoined(const std::string& player) override;
  void OnReturned(const std::string& player) override;
  std::string Owner() const override {
    return setup_.roomState == models::RoomState::Started ? std::string(state_.creatorId) : "";
  }
  void OnLeft(const std::string& player) override;
  void OnDeleted(const std::string& player) override;
  void OnRpc(const std::string& player, const std::string& function, const net::Value::List& arguments) override;
  // In a talk room nobody keeps others waiting, so the server passes on no complaints that somebody is too slow.
  bool PassesOn(const std::string&, const std::string&, std::string_view) const override { return false; }
  // Only those whom the others see in the room, and moderators, read what is written there.
  int ViewOf(const std::string& player) const override {
    return IsMember(player) || services_.isModerator(player) ? 0 : outside;
  }
  // Hides what was said in the room from people who see the room in a list.
  Properties ForView(int view, const Properties& changes) const override;
  Properties ShowTo(const std::string& reader) const override;
  std::map<std::string, VoiceRights> Voices() const override;
  void SeatResidents(std::vector<models::RoomOnlinePlayer> people,
                     const std::shared_ptr<const talk::Phrases>& phrases) override;
  int Residents() const override { return setup_.roomState == models::RoomState::Ended ? 0 : residents_; }
  void OnTick() override;
  void Keep(Keeper& keeper) override;
  bool OutlivesServices() const override { return residents_ == 0; }

 private:
  // If the room's creator is banned from writing, replaces the name and description that they have chosen: the room
  // gets a name made from the creator's own, and no description.
  void ReplaceTextsOf(const std::string& maker);
  void Introduce(const std::string& player, models::RoomOnlinePlayer profile);
  void Begin(const std::string& creator);
  void SetState(const std::string& player, models::OnlinePlayerState state);

  // Makes somebody else the admin of the talk room when its creator and admin are both away, since only these two
  // decide who may speak.
  void ReplaceAbsentAdmin();
  void Appoint(const std::string& admin);

  // --- What members ask for; each function does nothing for a member who may not do this ---
  void ChooseAdmin(const std::string& player, const std::string& member);
  void ChooseSpeaker(const std::string& player, const std::string& member, bool speaks);
  void SendOut(const std::string& player, const std::string& member, bool forEver);
  void Write(const std::string& player, const models::zoruzada::RoomChatData& line);
  void AddLine(models::zoruzada::RoomChatData line);
  void Say(const talk::ResidentChat::Remark& remark);
  // Writes the name and the description of the residents' room in one of its languages.
  void Label(bool inEnglish, models::zoruzada::RoomStaticData& setup, models::zoruzada::RoomDynamicData& state) const;
  // Lets the residents in the room talk in the language of `guest`, if this player is the only guest.
  void SpeakTo(const std::string& guest);
  void Delete(const std::string& player, const std::string& id);
  void Erase(models::zoruzada::RoomChatData& line);
  void SetUp(const std::string& player, const RoomCall& call);
  void Donate(const std::string& player, int amount);
  void BuyTime(const std::string& player, int minutes);

  bool IsLeader(const std::string& player) const { return player == state_.creatorId || player == state_.adminId; }
  bool IsMember(const std::string& player) const;
  Seconds TimeLeft() const;
  // Sends changed records of the room to everybody in it, together with the time that is left until the room closes,
  // since clients count down from it.
  template <models::Model... Records>
  void Push(Pace pace, const Records&... records) {
    pushes_.Add(pace, Properties{models::Property(records)..., RemainingTime()});
  }
  Properties::value_type RemainingTime() const;

  Pushes pushes_{room_};
  Removals removals_{room_};
  models::zoruzada::RoomStaticData setup_;
  models::zoruzada::RoomDynamicData state_;
  models::RoomPlayersData members_;
  models::RoomPlayerDonationData donations_;
  // Players whom a leader of the room has invited, and who may speak as soon as they come.
  std::set<std::string> called_;
  Clock::time_point endsAt_;
  Clock::time_point ledAt_;  // when a leader of the talk room was last present in it
  bool isTimeOffered_ = false;
  int residents_ = 0;
  std::optional<talk::ResidentChat> residentChat_;  // the residents who keep the talk room's guests company
  Words name_, bio_;                                // the name and the description of the residents' room
  // Everything that residents have written in this room, in both languages, by the id of each message.
  std::map<std::string, Words> inBoth_;
  bool speaksEnglish_ = false;
};

}  // namespace veloria::server
