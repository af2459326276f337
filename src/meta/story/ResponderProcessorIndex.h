#pragma once

#include "foundation/ExecutionQueue.h"
#include "foundation/InjectionContext.h"
#include "state/progression/ProgressionResponders.h"
#include "state/progression/RuntimeTypeIndex.h"

namespace mirrowen {

enum class ResponderProcessorAction : int32_t { Activate = 0, Deactivate = 1 };

// Carries out what the beginning or the end of a responder means: lets a character appear, opens a popup. The
// story runs one after the other, so each ends itself with End() when it is done.
class IResponderProcessor : public AbstractQueueItem {
 public:
  virtual void SetResponder(ProgressionResponder& responder, ResponderProcessorAction action) = 0;
};

template <class T>
class AbstractResponderProcessor : public IResponderProcessor {
 public:
  void SetResponder(ProgressionResponder& responder, ResponderProcessorAction action) override {
    m_responder = Ref(&static_cast<T&>(responder));
    m_action = action;
  }

 protected:
  virtual void Activate() = 0;
  virtual void Deactivate() = 0;
  T& responder() const { return *m_responder; }

 private:
  void Execute() final { m_action == ResponderProcessorAction::Activate ? Activate() : Deactivate(); }

  Ref<T> m_responder;
  ResponderProcessorAction m_action = ResponderProcessorAction::Activate;
};

// Which processor serves a kind of responder. Rooms list theirs:
//
//   processors.Add<BubbleResponder, BubbleResponderProcessor>();
class ResponderProcessorIndex final : public RuntimeTypeIndex {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Null for a responder that nothing has to be done for.
  Ref<IResponderProcessor> create(ProgressionResponder& responder, ResponderProcessorAction action) const {
    Ref<IResponderProcessor> processor = RuntimeTypeIndex::create<IResponderProcessor>(responder);
    if (processor) processor->SetResponder(responder, action);
    return processor;
  }
};

}  // namespace mirrowen
