#pragma once

#include "store/framework/StoreActiveItem.h"

namespace mirrowen {

class StoreManager;

// Keeps placements, or rules, as active as their controls say. Some are left alone until their owner has them
// looked at: rules that aren't registered automatically, and those whose control rules them out at the start.
class StoreManagerActiveComponent {
 public:
  explicit StoreManagerActiveComponent(StoreManager& store) : m_store(store) {}

  // The owner wants the item's control to decide from here on.
  void StartEvaluationOfDisqualifiedItem(const AbstractStoreActiveItem& item);

 protected:
  ~StoreManagerActiveComponent() = default;

  // Refused for a second one with the same id or guid.
  bool registerItem(const Ref<AbstractStoreActiveItem>& item);
  void unregisterItem(const AbstractStoreActiveItem& item);
  void evaluateAtStart();
  void EvaluateConditions();
  void EvaluateTrigger();
  AbstractStoreActiveItem* find(const std::string& id) const;
  AbstractStoreActiveItem* find(const Guid& guid) const;
  template <class T>
  std::vector<Ref<T>> items() const {
    std::vector<Ref<T>> all;
    for (const Entry& entry : m_items) all.push_back(Ref(static_cast<T*>(entry.item.get())));
    return all;
  }
  // Leaves the item alone again when its owner has to start it.
  void leaveToOwner(const AbstractStoreActiveItem& item);

  virtual void activate(AbstractStoreActiveItem& item) = 0;
  virtual void deactivate(AbstractStoreActiveItem& item) = 0;

  StoreManager& m_store;

 private:
  struct Entry {
    Ref<AbstractStoreActiveItem> item;
    bool isEvaluated = true;
  };
  template <class F>
  void evaluate(F concerns);

  std::vector<Entry> m_items;
};

}  // namespace mirrowen
