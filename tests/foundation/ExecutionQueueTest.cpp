/*
 * Checks queues that run a limited number of items at a time and are items themselves, so that one
 * can sit inside another. Each Step writes its name into a shared diary when it runs, with "-"
 * when it unloads and "!" when it is cancelled. noteEnd adds "=" and the result when an item
 * completes. takeDiary hands over the text and empties it, so each check sees only what happened
 * since the last one.
 */
#include <gtest/gtest.h>

#include "foundation/ExecutionQueue.h"
#include "support/ConsoleRecorder.h"

namespace mirrowen {
namespace {

// Notes what happens to it, and ends at once or when told to.
class Step : public AbstractQueueItem {
 public:
  // With None the step stays running until the test calls End; any other result ends it inside
  // Execute. The diary is kept by reference and must outlive the step.
  Step(std::string& diary, std::string name, ExecutionQueueResult atOnce = ExecutionQueueResult::None)
      : m_diary(diary), m_name(name), m_atOnce(atOnce) {}

  bool canSkip = true;
  // False means that the step refuses and goes on running.
  bool Skip() override {
    if (canSkip) End();
    return canSkip;
  }

 protected:
  void Execute() override {
    m_diary += m_name + " ";
    if (m_atOnce != ExecutionQueueResult::None) End(m_atOnce);
  }
  void ExecuteUnload() override {
    m_diary += m_name + "- ";
    End();
  }
  void OnCancel() override { m_diary += m_name + "! "; }

 private:
  std::string& m_diary;
  const std::string m_name;
  const ExecutionQueueResult m_atOnce;
};

class ExecutionQueueTests : public testing::Test {
 protected:
  using Result = ExecutionQueueResult;

  Ref<Step> step(AbstractExecutionQueue& queue, std::string name, Result atOnce = Result::None) {
    Ref<Step> item = make<Step>(diary, name, atOnce);
    queue.Add(item);
    return item;
  }
  void noteEnd(AbstractQueueItem& item) {
    item.onComplete.add(listener, [this](AbstractQueueItem& ended) {
      // Indexed by the number of the result, so the words must keep the order of
      // ExecutionQueueResult.
      const char* const results[] = {"none", "success", "fail", "aborted"};
      diary += std::string("=") + results[int(ended.result())] + " ";
    });
  }
  std::string takeDiary() { return std::exchange(diary, {}); }

  struct Listener : Object {
  } listener;
  std::string diary;
  // Declared after diary and so destroyed before it, as its steps hold a reference to that string.
  Ref<SkippableExecutionQueue> queue = make<SkippableExecutionQueue>();
};

TEST_F(ExecutionQueueTests, KeepsAsManyItemsRunningAsAllowed) {
  std::vector<Ref<Step>> steps;
  for (const char* name : {"1", "2", "3", "4", "5"}) steps.push_back(step(*queue, name));
  queue->concurrentItems = 3;
  noteEnd(*queue);
  queue->Start();
  EXPECT_EQ(takeDiary(), "1 2 3 ");
  // Each end makes room for one more: 2 lets in 4, and 1 lets in 5. An aborted item does not spoil
  // the success of the queue.
  steps[1]->End();
  steps[0]->End(Result::Aborted);
  EXPECT_EQ(takeDiary(), "4 5 ");
  for (const int i : {2, 4, 3}) steps[size_t(i)]->End();
  EXPECT_EQ(takeDiary(), "=success ");

  noteEnd(*queue);
  // All items are complete and do not run again, so this start ends at once. The end is noted once
  // although noteEnd was called twice: the earlier listener is not heard again.
  queue->Start();
  EXPECT_EQ(takeDiary(), "=success ");
}

TEST_F(ExecutionQueueTests, TakesItemsWhileItRuns) {
  const auto first = step(*queue, "first");
  queue->Start();
  const auto last = step(*queue, "last", Result::Success);
  // A second Add of the same item changes nothing, so the list holds first, next and last. The
  // item inserted at 0 stands before the running one and still gets its turn, ahead of last.
  queue->Add(last);
  queue->Insert(0, make<Step>(diary, "next", Result::Success));
  EXPECT_EQ(queue->GetItems().size(), 3u);
  noteEnd(*queue);
  first->End();
  EXPECT_EQ(takeDiary(), "first next last =success ");
}

TEST_F(ExecutionQueueTests, EndsWithTheFirstFailureUnlessItIgnoresThem) {
  const Ref<ExecutionQueue> lenient = make<ExecutionQueue>();
  lenient->ignoreFailedItems = true;
  for (AbstractExecutionQueue* each : {static_cast<AbstractExecutionQueue*>(queue.get()),
                                       static_cast<AbstractExecutionQueue*>(lenient.get())}) {
    step(*each, "a", Result::Aborted);
    step(*each, "b", Result::Fail);
    step(*each, "c", Result::Success);
    noteEnd(*each);
    each->Start();
  }
  // An aborted item stops neither queue. The failure of b ends the first before c starts, while
  // the lenient one runs c and succeeds.
  EXPECT_EQ(takeDiary(), "a b =fail a b c =success ");
}

TEST_F(ExecutionQueueTests, FailsWithAnItemThatThrows) {
  struct Broken : AbstractQueueItem {
    // The queue takes the exception as a failure of the item and reports one error on the console.
    void Execute() override { throw std::runtime_error("broken"); }
  };
  engine::ConsoleRecorder console;
  queue->Add(make<Broken>());
  noteEnd(*queue);
  queue->Start();
  EXPECT_EQ(takeDiary(), "=fail ");
  EXPECT_EQ(console.errors.size(), 1u);
}

TEST_F(ExecutionQueueTests, RunsThousandsOfShortItemsWithoutDeepCalls) {
  // Each item ends inside its own Execute. If the queue started the next one from within that end,
  // the calls would nest 20000 deep and could exhaust the stack.
  for (int i = 0; i < 20000; ++i) step(*queue, "", Result::Success);
  queue->Start();
  EXPECT_EQ(queue->result(), Result::Success);
}

TEST_F(ExecutionQueueTests, CancelsTheLastItemFirstAndTellsNobody) {
  const Ref<CancellableExecutionQueue> outer = make<CancellableExecutionQueue>(),
                                       inner = make<CancellableExecutionQueue>();
  outer->concurrentItems = 2;
  step(*outer, "a");
  outer->Add(inner);
  step(*inner, "b");
  noteEnd(*outer);
  outer->Start();
  // Goes backwards and into the nested queue: b inside inner, then a. The diary has no "=", since
  // a cancelled queue does not raise onComplete and ends as Stopped, not Completed.
  outer->Cancel();
  EXPECT_EQ(takeDiary(), "a b b! a! ");
  EXPECT_EQ(outer->state(), ExecutionQueueState::Stopped);
}

TEST_F(ExecutionQueueTests, SkipsToItsEndWhenAllThatRunsAgrees) {
  queue->concurrentItems = 2;
  const auto a = step(*queue, "a"), b = step(*queue, "b");
  step(*queue, "c");
  noteEnd(*queue);
  queue->Start();
  a->canSkip = false;
  // A refused skip still has effects: b agrees and ends, which lets c start, while a keeps the
  // queue from ending. Once a agrees too, a and c end and the queue succeeds.
  EXPECT_FALSE(queue->Skip());
  EXPECT_EQ(takeDiary(), "a b c ");
  a->canSkip = true;
  EXPECT_TRUE(queue->Skip());
  EXPECT_EQ(takeDiary(), "=success ");

  const Ref<SkippableExecutionQueue> firm = make<SkippableExecutionQueue>();
  firm->SetCannotSkip();
  EXPECT_FALSE(firm->Skip());
}

TEST_F(ExecutionQueueTests, UnloadsInTheOrderOfItsListAndLoadsAgain) {
  const Ref<ExecutionQueue> inner = make<ExecutionQueue>(), other = make<ExecutionQueue>();
  const auto a = step(*queue, "a", Result::Success);
  queue->Add(inner);
  step(*inner, "b", Result::Success);
  const auto late = step(*queue, "late");
  queue->concurrentItems = 10;
  queue->Start();
  EXPECT_EQ(takeDiary(), "a b late ");
  // late is still running, and one unfinished item is enough for the queue not to count as loaded.
  EXPECT_FALSE(queue->isLoaded());

  // It counts for another queue, too.
  other->Add(a);
  other->Start();
  EXPECT_TRUE(other->isLoaded());

  noteEnd(*queue);
  // late has not ended but is unloaded with the others. The nested queue passes the call on to b,
  // in its place between a and late.
  queue->Unload();
  EXPECT_EQ(takeDiary(), "a- b- late- =success ");
  EXPECT_FALSE(queue->isLoaded());
  queue->Unload();
  EXPECT_EQ(takeDiary(), "");

  // Unloading made the items ready to run anew, so all three run again.
  queue->Start();
  late->End();
  EXPECT_EQ(takeDiary(), "a b late ");
  EXPECT_TRUE(queue->isLoaded());
}

TEST_F(ExecutionQueueTests, MayBeDroppedByItsListener) {
  step(*queue, "a", Result::Success);
  // Drops the last lasting reference to the queue while it is still reporting its own end.
  queue->onComplete.add(listener, [this](AbstractQueueItem&) { queue.reset(); });
  queue->Start();
  EXPECT_FALSE(queue);
}

TEST_F(ExecutionQueueTests, GoesOnWithoutAnItemThatIsTakenOut) {
  std::vector<Ref<AbstractQueueItem>> steps;
  for (const char* name : {"1", "2", "3", "4", "5"}) steps.push_back(make<Step>(diary, name));
  queue->Add(steps);
  queue->Add(steps);
  EXPECT_EQ(queue->itemCount(), 5u);
  noteEnd(*queue);
  queue->Start();
  // One item runs at a time here, so this starts 2. Taking out 1, which is done, and 4, which has
  // not started, then changes nothing that runs.
  steps[0]->End();
  queue->Remove(*steps[0]);
  queue->Remove(*steps[3]);
  EXPECT_EQ(takeDiary(), "1 2 ");
  // 2 is running, so its place becomes free and 3 starts at once.
  queue->Remove(*steps[1]);
  EXPECT_EQ(takeDiary(), "3 ");
  // The queue no longer listens to 2; otherwise this failure would end it.
  steps[1]->End(Result::Fail);
  queue->Remove(*steps[1]);
  EXPECT_EQ(takeDiary(), "");
  steps[2]->End();
  EXPECT_EQ(queue->GetCompletedItems(), std::vector{steps[2]});
  steps[4]->End();
  EXPECT_EQ(takeDiary(), "5 =success ");

  // Makes 3 unfinished again. 5 stays complete, so the next start runs 3 alone.
  steps[2]->Reset();
  queue->Start();
  EXPECT_EQ(takeDiary(), "3 ");
}

TEST_F(ExecutionQueueTests, GoesOnAfterAnItemThatLeavesAndFails) {
  struct Deserter : AbstractQueueItem {
    explicit Deserter(AbstractExecutionQueue& queue) : queue(queue) {}
    void Execute() override {
      // The test keeps no reference to this item, so it has to be kept alive on the queue's side
      // until Execute returns. Its failure comes after it has left and does not count, so a still
      // runs.
      queue.Remove(*this);
      End(Result::Fail);
    }
    AbstractExecutionQueue& queue;
  };
  queue->Add(make<Deserter>(*queue));
  step(*queue, "a", Result::Success);
  noteEnd(*queue);
  queue->Start();
  EXPECT_EQ(takeDiary(), "a =success ");
}

}  // namespace
}  // namespace mirrowen
