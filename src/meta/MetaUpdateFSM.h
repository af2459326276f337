#pragma once

#include <functional>

#include "foundation/MetaBus.h"
#include "foundation/ModuleState.h"

namespace mirrowen {

class ChatDefinition;
class ChatState;
class LoadQueue;

// What is updated only while the story may go on: not while a chat has the whole town to itself.
struct IMetaUpdateTask {
  virtual void Update() = 0;
};

// On the meta game's bus: plays a chat by itself, outside of any cutscene.
struct ChatRequestedEvent : IEvent {
  Ref<const ChatDefinition> chatDefinition;
  // Before its first line, and when it is over. Either may be empty.
  std::function<void()> loadedDelegate, completedDelegate;
};

// Open once an event of the kind has come since the state began.
template <class T>
class MetaEventTransition : public AbstractTransition {
 public:
  bool Validate() override { return m_isEventTriggered; }
  void OnEnable() override {
    m_isEventTriggered = false;
    hearMeta<T>(*this, [this](const T& event) {
      onEvent(event);
      m_isEventTriggered = true;
    });
  }
  void OnDisable() override { stopListening(); }

 protected:
  virtual void onEvent(const T&) {}

 private:
  bool m_isEventTriggered = false;
};

// The usual: the story goes on, and whatever has the player's attention gets its turn.
class MetaUpdateState final : public ModuleState<IMetaUpdateTask> {
 protected:
  void UpdateTask(IMetaUpdateTask& task) override { task.Update(); }
  void OnUpdate() override;
  bool VerifyStateCompletion() override { return false; }
};

// A chat that somebody has asked for. The story and its scenes stand still meanwhile.
class MetaChatUpdateState final : public AbstractState {
 public:
  // For the next time that the state begins.
  void SetChat(const ChatRequestedEvent& request) { m_request = request; }

 protected:
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

 private:
  ChatRequestedEvent m_request;
  Ref<LoadQueue> m_loadQueue;
  Ref<ChatState> m_chatState;  // from the moment on when all is loaded
};

class MetaUpdateFSM final : public FiniteStateMachine {
 public:
  MetaUpdateFSM();
};

// What the town does in each frame: first every task that is always updated, then what the machine allows.
class MetaUpdateLifecycleState final : public UpdateModuleState {
 public:
  MetaUpdateLifecycleState() : UpdateModuleState(make<MetaUpdateFSM>()) {}
};

}  // namespace mirrowen
