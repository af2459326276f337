/*
 * Runs items one after another or several at once, each ending itself through End. A queue listens
 * to the completion of every item it starts, and each completion leads back to ProcessQueue, which
 * fills the free places and ends the queue once nothing runs and nothing is left. Start and unload
 * passes share this path: a change of command resets the queue and its items, so that they run
 * again. m_next marks how far the list has been searched, and m_isProcessing keeps passes from
 * running inside each other.
 */
#include "foundation/ExecutionQueue.h"

#include <algorithm>

#include "engine/TypeName.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Log.h"

namespace mirrowen {

void AbstractQueueItem::run(ExecutionQueueCommand command) {
  // Comes before the check, because a new command resets the item to Stopped: Unload during a load
  // gets through, while a second Start returns below.
  setCommand(command);
  if (isRunning()) return;
  m_state = ExecutionQueueState::Running;
  m_result = ExecutionQueueResult::None;
  m_isCancelled = false;
  try {
    command == ExecutionQueueCommand::Start ? Execute() : ExecuteUnload();
  } catch (const std::exception& error) {
    // Nobody is to wait for ever for an item that broke off.
    Log::Exception("While running " + typeName(typeid(*this)), error);
    End(ExecutionQueueResult::Fail);
  }
}

Async<> AbstractQueueItem::watch(Async<> work) {
  try {
    co_await work;
  } catch (const std::exception& error) {
    Log::Exception("While running " + typeName(typeid(*this)), error);
    // Work may break off after the item has ended; the result it gave then stands.
    if (isRunning()) End(ExecutionQueueResult::Fail);
  }
}

void AbstractQueueItem::setCommand(ExecutionQueueCommand command) {
  if (command == m_command) return;
  m_command = command;
  Reset();
}

void AbstractQueueItem::Reset() {
  m_state = ExecutionQueueState::Stopped;
  m_result = ExecutionQueueResult::None;
}

void AbstractQueueItem::Cancel() {
  m_isCancelled = true;
  OnCancel();
}

void AbstractQueueItem::End(ExecutionQueueResult result) {
  const Ref<AbstractQueueItem> self(this);  // a listener may drop the item
  m_state = ExecutionQueueState::Completed;
  m_result = result;
  OnComplete();
  // The listeners are taken out before they are told, so one that listens again from its callback
  // waits for the next completion.
  std::exchange(onComplete, {}).tell(*this);
}

void AbstractExecutionQueue::Add(const std::vector<Ref<AbstractQueueItem>>& items) {
  for (const auto& item : items) Add(item);
}

void AbstractExecutionQueue::Insert(size_t index, const Ref<AbstractQueueItem>& item) {
  if (contains(m_items, item)) return;
  index = std::min(index, m_items.size());
  m_items.insert(m_items.begin() + std::ptrdiff_t(index), item);
  // Moves the search back to a new item placed before it: with m_next at 3, an insert at 1 sets it
  // to 1, and nextItem passes over what has completed or runs.
  m_next = std::min(m_next, index);
  item->setCommand(m_command);
  ProcessQueue();
}

void AbstractExecutionQueue::Remove(const AbstractQueueItem& item) {
  const auto found = std::find(m_items.begin(), m_items.end(), &item);
  if (found == m_items.end()) return;
  // The items behind the gap move down by one: with m_next at 3, removing index 1 makes it 2,
  // which is still the same next item.
  if (found - m_items.begin() < std::ptrdiff_t(m_next)) --m_next;
  const Ref<AbstractQueueItem> removed = *found;
  m_items.erase(found);
  if (std::erase(m_currentItems, removed) == 0) return;
  removed->onComplete.remove(*this);
  ProcessQueue();
}

void AbstractExecutionQueue::Clear() {
  m_items.clear();
  m_next = 0;
}

std::vector<Ref<AbstractQueueItem>> AbstractExecutionQueue::GetCompletedItems() const {
  std::vector<Ref<AbstractQueueItem>> completed;
  for (const auto& item : m_items) {
    if (item->state() == ExecutionQueueState::Completed) completed.push_back(item);
  }
  return completed;
}

void AbstractExecutionQueue::Execute() {
  // Items completed under the same command are not run again. A failed one that stays in the list
  // without a Reset ends the queue with Fail at once, unless failures are ignored.
  m_next = 0;
  OnStart();
  ProcessQueue();
}

void AbstractExecutionQueue::setCommand(ExecutionQueueCommand command) {
  if (command == m_command) return;
  // Must come first, so that items from the old pass no longer report to this queue.
  detachRunningItems();
  m_next = 0;
  AbstractQueueItem::setCommand(command);
  for (const auto& item : m_items) item->setCommand(command);
}

void AbstractExecutionQueue::ProcessQueue() {
  // An item may end, or add others, while it is being started: the pass that started it goes on with them.
  if (!isRunning() || m_isProcessing) return;
  // The listeners told by End may drop the last other reference to the queue.
  const Ref<AbstractExecutionQueue> self(this);
  m_isProcessing = true;
  const auto passBegan = std::chrono::steady_clock::now();
  bool isPaused = false, isFailed = hasFailed();
  while (isRunning() && !isFailed && !isPaused && int32_t(m_currentItems.size()) < concurrentItems) {
    const Ref<AbstractQueueItem> item = nextItem();
    if (!item) break;
    startItem(item);
    if (item->state() == ExecutionQueueState::Stopped) {
      Log::Error(
          "Something went wrong, we tried to start the same item twice in the same loop in the queue. "
          "Probably the item is stopped right after it's started. Only Complete or Fail items instantly.");
      break;
    }
    // One that has left the queue meanwhile fails alone.
    isFailed = !ignoreFailedItems && item->result() == ExecutionQueueResult::Fail && contains(m_items, item);
    isPaused = isRunning() && pausesHere(passBegan);
  }
  m_isProcessing = false;

  // An item may have stopped or ended this queue while it was being started.
  if (!isRunning()) return;
  if (hasFailed()) return End(ExecutionQueueResult::Fail);
  // After a pause nextItem still finds an item, so the queue stays open. An empty queue ends here
  // with Success.
  if (m_currentItems.empty() && !nextItem()) End();
}

void AbstractExecutionQueue::startItem(const Ref<AbstractQueueItem>& item) {
  m_currentItems.push_back(item);
  // Listens before the item runs, since it may end inside run. ProcessQueue then returns at once,
  // and the pass under way goes on.
  item->onComplete.add(*this, [this](AbstractQueueItem& completed) {
    std::erase(m_currentItems, &completed);
    ProcessQueue();
  });
  // An item that another queue has started is only waited for.
  if (!item->isRunning()) item->run(m_command);
  if (item->state() == ExecutionQueueState::Stopped) {
    item->onComplete.remove(*this);
    std::erase(m_currentItems, item);
  }
}

Ref<AbstractQueueItem> AbstractExecutionQueue::nextItem() {
  // m_next stays on the item returned. The next call finds that item running or completed and
  // moves on.
  for (; m_next < m_items.size(); ++m_next) {
    const Ref<AbstractQueueItem>& item = m_items[m_next];
    if (item->state() == ExecutionQueueState::Completed) continue;
    if (!contains(m_currentItems, item)) return item;
  }
  return nullptr;
}

bool AbstractExecutionQueue::hasFailed() const {
  return !ignoreFailedItems && std::ranges::any_of(m_items, [](const auto& item) {
    return item->result() == ExecutionQueueResult::Fail;
  });
}

std::vector<Ref<AbstractQueueItem>> AbstractExecutionQueue::detachRunningItems() {
  for (const auto& item : m_currentItems) item->onComplete.remove(*this);
  return std::exchange(m_currentItems, {});
}

std::vector<Ref<AbstractQueueItem>> AbstractExecutionQueue::stop() {
  // With the state set to Stopped, a later ProcessQueue does nothing.
  m_state = ExecutionQueueState::Stopped;
  onComplete.clear();
  return detachRunningItems();
}

void CancellableExecutionQueue::OnCancel() {
  const auto running = stop();
  for (auto item = running.rbegin(); item != running.rend(); ++item) (*item)->Cancel();
}

bool SkippableExecutionQueue::Skip() {
  if (!m_canSkip) return false;
  const Ref<SkippableExecutionQueue> self(this);
  // A copy, because each item that ends takes itself out of m_currentItems during the loop.
  const auto running = m_currentItems;
  bool isSkipped = true;
  m_isProcessing = true;  // nothing new begins meanwhile
  for (auto item = running.rbegin(); item != running.rend(); ++item) {
    if (!(*item)->isRunning() || !(*item)->Skip()) isSkipped = false;
  }
  m_isProcessing = false;
  // If one item refused, this pass makes up for those that the raised flag held back.
  isSkipped ? End() : ProcessQueue();
  return isSkipped;
}

}  // namespace mirrowen
