#pragma once

#include <unordered_map>

#include "engine/Guid.h"
#include "store/IStoreManager.h"

namespace mirrowen {

class AbstractStoreProduct;
class MonetisationObjectRecordDto;
class MonetisationRegistryModel;
class MonetisationRegistryObjectDto;
class StoreManager;
enum class SeenType : int32_t;

// All that the player was offered and bought, as long as there is a player: for conditions, for offers that
// are made once, and for reports.
class StoreManagerRegistry {
 public:
  explicit StoreManagerRegistry(StoreManager& store) : m_store(store) {}

  // Of what was seen and offered only the last time is kept; of purchases, all.
  void Load(const MonetisationRegistryModel& saved);
  void Save(MonetisationRegistryModel& model) const;

  void RegisterSeen(const AbstractStoreProduct& product, SeenType type);
  void RegisterDeactivate(const AbstractStoreProduct& product);
  void RegisterPurchase(const AbstractStoreProduct& product);

  // By the row of content; without `isActive`, which the store knows.
  StoreRegistryObjectReport GetProductReport(const Guid& definition) const;
  StoreRegistryObjectReport GetOfferReport(const Guid& offer) const;
  const StoreRegistryReport& GetDailyReport() const;

 private:
  using Records = std::vector<Ref<MonetisationRegistryObjectDto>>;

  void add(const AbstractStoreProduct& product, const Ref<MonetisationObjectRecordDto>& record);

  StoreManager& m_store;
  Records m_products, m_offers;
  Records m_presentationRules;  // of a former version; kept as they are
  mutable std::optional<StoreRegistryReport> m_dailyReport;
};

}  // namespace mirrowen
