#pragma once

#include <string>
#include <vector>

#include "engine/Time.h"
#include "foundation/EventDispatcher.h"

namespace mirrowen {

class ChatDefinition;
class ChatDisplay;
class ChatNode;
class ChatNodeInstance;
class LoadQueue;
class PopupInstance;

// On the meta game's bus.
struct ChatCompletedEvent : IEvent {
  std::string chatId;
  int32_t seconds = 0;
  bool skipped = false;
};

// What a chat shows.
void AddChatToLoadQueue(const ChatDefinition& chat, LoadQueue& loadQueue);

// Plays a chat: one line after the other, each when the player has read the one before. All that it shows
// must be loaded. Whoever plays it updates it in every frame until it is completed, and then cleans up.
class ChatState final : public Object {
 public:
  // The first lines are there at once when they have been read before.
  static Ref<ChatState> InitializeChat(const ChatDefinition& chat, int32_t readLines = 0);
  explicit ChatState(const ChatDefinition& chat);
  ~ChatState() override;

  void UpdateChat();
  bool IsCompleted() const;
  // How many have begun.
  int32_t lines() const { return int32_t(m_begun); }
  // Reports it.
  void Cleanup(bool skipped);
  // Closes the display, which takes a moment; null when there is none.
  ChatDisplay* Abort();

 private:
  void show();
  void AdvanceNode();
  bool StartNode(const ChatNode& node);

  const Ref<const ChatDefinition> m_chat;
  std::vector<Ref<const ChatNode>> m_nodes;
  size_t m_begun = 0, m_readLines = 0;
  bool m_nextButtonClicked = false;
  Weak<ChatNodeInstance> m_current;
  Ref<PopupInstance> m_popup;
  Weak<ChatDisplay> m_display;  // once it is this chat's turn
  const TimeSpan m_conversationStartTime;
};

}  // namespace mirrowen
