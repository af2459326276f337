#pragma once

#include <functional>
#include <typeindex>
#include <unordered_map>

#include "foundation/ExecutionQueue.h"
#include "foundation/InjectionContext.h"
#include "state/progression/ProgressionResponders.h"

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
class ResponderProcessorIndex final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  template <class Responder, class Processor>
  void Add() {
    m_processors[typeid(Responder)] = [] { return Ref<IResponderProcessor>(make<Processor>()); };
  }

  // Null for a responder that nothing has to be done for.
  Ref<IResponderProcessor> create(ProgressionResponder& responder, ResponderProcessorAction action) const {
    const auto found = m_processors.find(typeid(responder));
    if (found == m_processors.end()) return nullptr;
    Ref<IResponderProcessor> processor = found->second();
    processor->SetResponder(responder, action);
    return processor;
  }

 private:
  std::unordered_map<std::type_index, std::function<Ref<IResponderProcessor>()>> m_processors;
};

}  // namespace mirrowen
