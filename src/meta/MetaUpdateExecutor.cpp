/*
 * Keeps weak references to the runners and calls them in the order they registered. Update and
 * AbortAll share one way through the list, which first drops those that are gone.
 */
#include "meta/MetaUpdateExecutor.h"

#include <algorithm>

#include "engine/World.h"
#include "foundation/Injection.h"

namespace mirrowen {

void MetaUpdateExecutor::RegisterExecutor(IMetaUpdatable& runner) {
  std::erase_if(m_updateList, [](const auto& known) { return !known; });
  // A second registration would give the runner two turns a frame.
  if (std::ranges::any_of(m_updateList, [&](const auto& known) { return known == &runner; })) return;
  m_updateList.emplace_back(&runner);
  onExecutorsChanged.raise();
}

void MetaUpdateExecutor::UnregisterExecutor(IMetaUpdatable& runner) {
  if (std::erase_if(m_updateList, [&](const auto& known) { return known == &runner; }))
    onExecutorsChanged.raise();
}

template <class F>
void MetaUpdateExecutor::forEach(F call) {
  std::erase_if(m_updateList, [](const auto& known) { return !known; });
  // Works on a copy: a runner added meanwhile waits for the next pass.
  for (const auto& runner : std::vector(m_updateList)) {
    // Keeps the runner alive through its own call, even if it lets itself go. One destroyed by an
    // earlier runner is skipped.
    const RefBase alive(runner.object());
    if (runner) call(*runner);
  }
}

void MetaUpdateExecutor::Update() {
  forEach([](IMetaUpdatable& runner) { runner.Update(); });
}

void MetaUpdateExecutor::AbortAll() {
  forEach([](IMetaUpdatable& runner) {
    if (auto* aborted = dynamic_cast<IMetaShutdown*>(&runner)) aborted->Abort();
  });
}

void MetaUpdateTask::Initialise() {
  m_executor = make<MetaUpdateExecutor>();
  Injection::Map<MetaUpdateExecutor>(m_executor);
}

}  // namespace mirrowen
