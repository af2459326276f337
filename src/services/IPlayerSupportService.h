#pragma once

#include <string>

#include "engine/Event.h"
#include "engine/Json.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Where players write when they need help.
class IPlayerSupportService {
 public:
  virtual void Login(const std::string& userId) = 0;
  // The player looks for help. Those who answer learn who asks, and with what game.
  virtual void NoteCallForHelp(Json player) = 0;
  // Answers that he hasn't read. He reads them where he looks for help.
  virtual int32_t unreadMessages() const = 0;

  // The player has said something, like "conversationStart" or "messageAdd".
  Event<const std::string&> onConversation;
  Event<> onUnreadMessages;

 protected:
  ~IPlayerSupportService() = default;
};

}  // namespace mirrowen
