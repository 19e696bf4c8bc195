#pragma once

#include "chat/packs/ChatPacks.h"

namespace veloria {

// The ready-made phrases for the chat, in packs that the server's configuration lists.
class PreDefineChatManager : public ChatPacks {
 public:
  static inline Ref<PreDefineChatManager> instance;

  PreDefineChatManager();

  void Init();
  std::vector<ChatPack> Packs() const override;

 private:
  std::vector<ChatPack> packs_;
};

}  // namespace veloria
