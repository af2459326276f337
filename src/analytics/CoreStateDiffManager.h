#pragma once

#include "engine/Json.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

class SimpleTimer;

// Counts what happens on each board: what was merged, made, spawned and used, and which energy came and went.
// Events that tell of a board take it along, and while the player plays one goes out each minute. What nobody
// has been told of yet is kept with the saves.
class CoreStateDiffManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override;

  // What happened there since this was last asked.
  Json TakeStateDiff(const std::string& boardId);
  // Of boards that are gone for good.
  static void CleanupUnusedBoards();

 private:
  void poll() const;

  Weak<SimpleTimer> m_pollTimer;
};

}  // namespace mirrowen
