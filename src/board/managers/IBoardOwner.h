#pragma once

#include <string>
#include <vector>

#include "engine/Event.h"
#include "foundation/Engine.h"
#include "save/gameplay/BoardId.h"

namespace mirrowen {

enum class CurrencyId : int32_t;
enum class PlayerLevelProceduralOrderMode : int32_t;

class AbstractCustomerOrderDefinition;
class BoardDefinition;
class CoreCustomerDefinition;
class CustomerOrderDefinition;
class IBoardManager;

// Tells a board's orders who can come and what is to be ordered now. Of a list, nothing is null.
class IOrderDataProvider {
 public:
  Event<> onLevelChange;

  virtual std::vector<CoreCustomerDefinition*> Customers_GetAvailable() const = 0;
  virtual std::vector<CoreCustomerDefinition*> Customers_GetTimed() const = 0;
  virtual CoreCustomerDefinition* Customers_GetById(const std::string& id) const = 0;
  // How many orders there can be at once; below 0 as many as there are slots.
  virtual int32_t GetCurrentActiveOrderLimit() const = 0;
  virtual PlayerLevelProceduralOrderMode Procedural_OrdersMode() const = 0;
  virtual int32_t Queue_GetCurrentLevel() const = 0;
  // Orders that were written for a level, in the order in which they come.
  virtual std::vector<AbstractCustomerOrderDefinition*> Queue_GetLevelOrders(int32_t level) const = 0;
  std::vector<AbstractCustomerOrderDefinition*> Queue_GetCurrentLevelOrders() const {
    return Queue_GetLevelOrders(Queue_GetCurrentLevel());
  }
  virtual std::vector<CustomerOrderDefinition*> Narrative_GetAllOrders() const = 0;
  virtual std::vector<CustomerOrderDefinition*> GetAllDefinedOrders() const = 0;
  virtual CustomerOrderDefinition* GetOrderById(const std::string& id) const = 0;
  virtual CurrencyId GetDefaultRewardCurrency() const = 0;

 protected:
  ~IOrderDataProvider() = default;
};

// Whom a board belongs to: the market, or a live event.
class IBoardOwner {
 public:
  virtual BoardId boardId() const = 0;
  virtual std::string boardTrackingId() const = 0;
  virtual BoardDefinition* definition() const = 0;
  // Nobody new comes to the board of an event that is over.
  virtual bool isOpen() const { return true; }
  virtual IOrderDataProvider& OrderDataProvider() = 0;
  // Null until the board has been given to its owner.
  virtual IBoardManager* boardManagerReference() const = 0;
  virtual void SetBoardManagerReference(IBoardManager* board) = 0;

 protected:
  ~IBoardOwner() = default;
};

}  // namespace mirrowen
