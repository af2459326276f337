#pragma once

#include <string>
#include <vector>

#include "foundation/InjectionContext.h"

namespace mirrowen {

// Orders that the story knows by name.
class INarrativeOrderManager {
 public:
  virtual bool IsIdentifiedOrderStarted(const std::string& id) const = 0;
  virtual bool IsIdentifiedOrderCompleted(const std::string& id) const = 0;

 protected:
  ~INarrativeOrderManager() = default;
};

class IGameplayOrderSlot {
 public:
  // An order that is not completed.
  virtual bool hasOpenOrder() const = 0;
  virtual bool isCoolingDown() const = 0;

 protected:
  ~IGameplayOrderSlot() = default;
};

class IOrdersManager {
 public:
  // Null where a board has none.
  virtual const INarrativeOrderManager* narrativeOrderManager() const = 0;
  // By the id of the slot's content; null for one that is not there.
  virtual const IGameplayOrderSlot* GetSlotById(const std::string& id) const = 0;

 protected:
  ~IOrdersManager() = default;
};

// The player's boards, loaded or not. In the meta game's context.
class IMultipleBoardsManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // The main board's orders come first. Null for a board without orders.
  virtual std::vector<const IOrdersManager*> GetAllOrdersManagers() const = 0;

 protected:
  ~IMultipleBoardsManager() = default;
};

}  // namespace mirrowen
