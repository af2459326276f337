#pragma once

#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class MonetisationRegistryObjectDto;
class RegistryModelDto;

// All that ever happened to each product, presentation rule and offer of the store, as the StoreManager
// writes it down. A reset leaves it alone.
class MonetisationRegistryModel final : public AbstractPersistentSubModel<RegistryModelDto> {
 public:
  using Records = std::vector<Ref<MonetisationRegistryObjectDto>>;

  const Records& GetRegistryProductRecords() const { return m_registryProductRecords; }
  const Records& GetRegistryPresentationRuleRecords() const { return m_registryPresentationRulesRecords; }
  const Records& GetRegistryOfferRecords() const { return m_registryOffersRecords; }
  void SetRegistry(Records products, Records presentationRules, Records offers);

  void Reset() override {}
  void SaveToDto(RegistryModelDto& dto) override;
  void LoadFromDto(const RegistryModelDto& dto) override;

 private:
  Records m_registryProductRecords, m_registryPresentationRulesRecords, m_registryOffersRecords;
};

}  // namespace mirrowen
