#pragma once

#include <chrono>
#include <vector>

#include "engine/Async.h"
#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

enum class ExecutionQueueState : int32_t { Stopped, Running, Completed };
enum class ExecutionQueueResult : int32_t { None, Success, Fail, Aborted };
// What a pass through a queue does with its items.
enum class ExecutionQueueCommand { Start, Unload };

// A step that takes a while: it is started once and ends itself, at once or from a later callback.
//
//   class ShowPopupItem : public AbstractQueueItem {
//     void Execute() override { m_popup->onHidden.add(*this, [this] { End(); }); … }
//   };
//
// Items that hold on to something let go of it in an unload pass, after which they can be started anew.
class AbstractQueueItem : public Object {
 public:
  // Each listener hears of one completion; who wants to hear of the next one listens again.
  Event<AbstractQueueItem&> onComplete;

  ExecutionQueueState state() const { return m_state; }
  ExecutionQueueResult result() const { return m_result; }
  bool isRunning() const { return m_state == ExecutionQueueState::Running; }
  // Holds what it was started for.
  bool isLoaded() const {
    return m_command == ExecutionQueueCommand::Start && m_result == ExecutionQueueResult::Success;
  }

  // Does nothing while the item runs.
  void Start() { run(ExecutionQueueCommand::Start); }
  // A load that is still under way ends here.
  void Unload() { run(ExecutionQueueCommand::Unload); }
  // Asks the item to give up what it is doing. It still has to end itself.
  void Cancel();
  // Asks the item to jump to its end; false when it can't.
  virtual bool Skip() { return false; }
  void End(ExecutionQueueResult result = ExecutionQueueResult::Success);
  // As if it had never run: its queue runs it again at its next start. Nobody is told.
  void Reset();

 protected:
  virtual void Execute() = 0;
  // For work that waits: when it breaks off, the item has failed.
  void endWith(Async<> work) { (void)watch(std::move(work)); }
  virtual void ExecuteUnload() { End(); }
  virtual void OnCancel() {}
  virtual void OnComplete() {}
  // Whether it was cancelled since its start: for work that looks, after each wait, whether it is still
  // wanted.
  bool isCancelled() const { return m_isCancelled; }

 private:
  friend class AbstractExecutionQueue;

  void run(ExecutionQueueCommand command);
  Async<> watch(Async<> work);
  // An item that goes over from loading to unloading, or back, begins afresh.
  virtual void setCommand(ExecutionQueueCommand command);

  ExecutionQueueCommand m_command = ExecutionQueueCommand::Start;
  ExecutionQueueState m_state = ExecutionQueueState::Stopped;
  ExecutionQueueResult m_result = ExecutionQueueResult::None;
  bool m_isCancelled = false;
};

// Steps that follow each other. The queue starts them in the order of its list, keeps `concurrentItems`
// running at once, and ends with the first that fails, or when all have completed. Items may be added while
// it runs. A queue is an item itself, so queues nest; an item may stand in several queues, and runs for the
// first that comes to it.
class AbstractExecutionQueue : public AbstractQueueItem {
 public:
  int32_t concurrentItems = 1;
  // Takes a failed item for a completed one.
  bool ignoreFailedItems = false;

  // An item that is in the list already is not added again.
  void Add(const Ref<AbstractQueueItem>& item) { Insert(m_items.size(), item); }
  void Add(const std::vector<Ref<AbstractQueueItem>>& items);
  void Insert(size_t index, const Ref<AbstractQueueItem>& item);
  // A running item goes on, but the queue waits for it no longer.
  void Remove(const AbstractQueueItem& item);
  // Running items go on, and the queue still waits for them.
  void Clear();
  bool empty() const { return m_items.empty(); }
  size_t itemCount() const { return m_items.size(); }
  // As they are now: who walks them may change the queue.
  std::vector<Ref<AbstractQueueItem>> GetItems() const { return m_items; }
  // However they ended.
  std::vector<Ref<AbstractQueueItem>> GetCompletedItems() const;

 protected:
  virtual void OnStart() {}
  // Asked after each item that a pass has started. Whoever answers true calls ProcessQueue again later.
  virtual bool pausesHere(std::chrono::steady_clock::time_point /*passBegan*/) { return false; }
  void ProcessQueue();
  // Stops here and tells nobody. Gives back what was running, which goes on by itself.
  std::vector<Ref<AbstractQueueItem>> stop();

  std::vector<Ref<AbstractQueueItem>> m_currentItems;
  // A pass is under way, and starts whatever there is to start.
  bool m_isProcessing = false;

 private:
  void Execute() final;
  void ExecuteUnload() final { ProcessQueue(); }
  void OnComplete() final { detachRunningItems(); }
  void setCommand(ExecutionQueueCommand command) final;
  std::vector<Ref<AbstractQueueItem>> detachRunningItems();
  Ref<AbstractQueueItem> nextItem();
  bool hasFailed() const;
  void startItem(const Ref<AbstractQueueItem>& item);

  std::vector<Ref<AbstractQueueItem>> m_items;
  // All items before this one were started.
  size_t m_next = 0;
};

class ExecutionQueue : public AbstractExecutionQueue {};

class CancellableExecutionQueue : public AbstractExecutionQueue {
 protected:
  // Cancels what runs, the last first. The queue stops there and tells nobody.
  void OnCancel() override;
};

class SkippableExecutionQueue : public AbstractExecutionQueue {
 public:
  void SetCannotSkip() { m_canSkip = false; }
  bool CanSkip() const { return m_canSkip; }
  // Skips all that runs. When all of it agreed, the queue ends, whatever was still to come.
  bool Skip() override;

 private:
  bool m_canSkip = true;
};

}  // namespace mirrowen
