/*
 * Switches the town between its usual updates and a single chat. A request is stored in the chat
 * state before the transition opens; that state loads the chat's content, plays it and ends
 * itself, which leads back to play.
 */
#include "meta/MetaUpdateFSM.h"

#include "content/data/cutscenes/ChatContent.h"
#include "foundation/LoadQueue.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/chat/ChatState.h"

namespace mirrowen {
namespace {

class ChatRequestedTransition final : public MetaEventTransition<ChatRequestedEvent> {
 public:
  explicit ChatRequestedTransition(MetaChatUpdateState& target) : m_target(&target) {}

 protected:
  void onEvent(const ChatRequestedEvent& event) override { m_target->SetChat(event); }

 private:
  const Weak<MetaChatUpdateState> m_target;
};

}  // namespace

void MetaUpdateState::OnUpdate() {
  ModuleState::OnUpdate();
  // Runners get their turn after the tasks of the state, and none while a chat is on.
  Injection::Need<MetaUpdateExecutor>().Update();
}

void MetaChatUpdateState::OnEnable() {
  // Without a chat the state ends at once, and OnDisable still reports completion.
  if (!m_request.chatDefinition) return EndState();
  m_loadQueue = make<LoadQueue>();
  // What can't be loaded is left out of the chat.
  m_loadQueue->ignoreFailedItems = true;
  AddChatToLoadQueue(*m_request.chatDefinition, *m_loadQueue);
  m_loadQueue->onComplete.add(*this, [this](AbstractQueueItem&) {
    if (m_request.loadedDelegate) m_request.loadedDelegate();
    m_chatState = ChatState::InitializeChat(*m_request.chatDefinition);
  });
  m_loadQueue->Start();
}

void MetaChatUpdateState::OnUpdate() {
  // Nothing happens until loading is complete.
  if (!m_chatState) return;
  m_chatState->UpdateChat();
  if (m_chatState->IsCompleted()) EndState();
}

void MetaChatUpdateState::OnDisable() {
  if (const Ref<ChatState> chat = std::exchange(m_chatState, nullptr)) chat->Cleanup(false);
  if (const Ref<LoadQueue> queue = std::exchange(m_loadQueue, nullptr)) {
    // Stops listening before unloading, so that a state left early can't start its chat
    // afterwards.
    queue->onComplete.remove(*this);
    queue->Unload();
  }
  // The request is emptied before the call, so a new one set by the delegate isn't wiped.
  if (const auto completed = std::exchange(m_request, {}).completedDelegate) completed();
}

MetaUpdateFSM::MetaUpdateFSM() {
  const auto play = make<MetaUpdateState>();
  const auto chat = make<MetaChatUpdateState>();
  AddState(play);
  AddState(chat);
  SetStartState(*play);
  AddTransition(*play, *chat, make<ChatRequestedTransition>(*chat));
  AddTransition<StateCompletedTransition>(*chat, *play);
}

}  // namespace mirrowen
