#pragma once

#include <typeinfo>
#include <vector>

#include "engine/Async.h"
#include "engine/Event.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"
#include "foundation/ModuleTask.h"

namespace mirrowen {

// Something that happens in town over many frames and has the player's attention: a cutscene, the choice of a
// decoration. It says which of these it is.
class IMetaUpdatable {
 public:
  virtual void Update() = 0;

 protected:
  ~IMetaUpdatable() = default;
};
class IMetaCompletable {
 public:
  virtual bool IsCompleted() const = 0;

 protected:
  ~IMetaCompletable() = default;
};
class IMetaShutdown {
 public:
  // Its owner has no more need of it.
  virtual void Shutdown() = 0;
  // The meta game ends under it.
  virtual void Abort() = 0;

 protected:
  ~IMetaShutdown() = default;
};

// Gives whatever has the player's attention its turn in each frame. While there is any, people in town stay
// where they are, and nothing else begins.
class MetaUpdateExecutor final : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  Event<> onExecutorsChanged;

  // They must be Objects; one that goes without a word is forgotten.
  void RegisterExecutor(IMetaUpdatable& runner);
  void UnregisterExecutor(IMetaUpdatable& runner);

  bool hasExecutors() const { return HasExecutors<IMetaUpdatable>(); }
  template <class T>
  bool HasExecutors() const {
    for (const auto& runner : m_updateList) {
      if (dynamic_cast<T*>(runner.get())) return true;
    }
    return false;
  }
  // Those that are a T and nothing more.
  template <class T>
  std::vector<T*> GetExecutors() const {
    std::vector<T*> found;
    for (const auto& runner : m_updateList) {
      if (runner && typeid(*runner) == typeid(T)) found.push_back(static_cast<T*>(runner.get()));
    }
    return found;
  }

  void Update();
  void AbortAll();

 private:
  // Calls those of now, while the list may change.
  template <class F>
  void forEach(F call);

  std::vector<Weak<IMetaUpdatable>> m_updateList;
};

// Makes the executor, and ends what it runs with the meta game. MetaUpdateState keeps it going.
class MetaUpdateTask final : public IModuleTask, public IInitialiseTask, public IExitTask {
 public:
  void Initialise() override;
  void Exit() override { m_executor->AbortAll(); }

 private:
  Ref<MetaUpdateExecutor> m_executor;
};

}  // namespace mirrowen
