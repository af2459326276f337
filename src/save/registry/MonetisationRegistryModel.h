#pragma once

#include "save/KeptSubModel.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/records/player/RegistrySaveRecords.h"

namespace mirrowen {

// All that ever happened to each product, presentation rule and offer of the store, as the StoreManager
// writes it down. Neither a reset nor a save without it changes anything.
class MonetisationRegistryModel final : public KeptSubModel<&RegistryModelDto::m_monetisation> {
 public:
  using Records = std::vector<Ref<MonetisationRegistryObjectDto>>;

  const Records& GetRegistryProductRecords() const { return saved().m_products; }
  const Records& GetRegistryPresentationRuleRecords() const { return saved().m_presentationRules; }
  const Records& GetRegistryOfferRecords() const { return saved().m_offers; }
  void SetRegistry(Records products, Records presentationRules, Records offers) {
    edit().m_products = std::move(products);
    edit().m_presentationRules = std::move(presentationRules);
    edit().m_offers = std::move(offers);
  }

  void Reset() override {}
  void LoadFromDto(const RegistryModelDto& dto) override {
    if (dto.m_monetisation) KeptSubModel::LoadFromDto(dto);
  }
};

}  // namespace mirrowen
