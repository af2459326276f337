/*
 * Keeps three lists of store records, for products, presentation rules and offers, and copies them
 * into and out of the registry save record. SetRegistry replaces all three at once.
 */
#include "save/registry/MonetisationRegistryModel.h"

#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/records/player/RegistrySaveRecords.h"

namespace mirrowen {

void MonetisationRegistryModel::SetRegistry(Records products, Records presentationRules, Records offers) {
  m_registryProductRecords = std::move(products);
  m_registryPresentationRulesRecords = std::move(presentationRules);
  m_registryOffersRecords = std::move(offers);
  // Comes last, when all three lists are already replaced.
  RegisterChange();
}

void MonetisationRegistryModel::SaveToDto(RegistryModelDto& dto) {
  // A fresh record each time, so nothing of an earlier one in dto remains.
  dto.m_monetisation = make<MonetisationRegistryDto>();
  dto.m_monetisation->m_products = m_registryProductRecords;
  dto.m_monetisation->m_presentationRules = m_registryPresentationRulesRecords;
  dto.m_monetisation->m_offers = m_registryOffersRecords;
}

void MonetisationRegistryModel::LoadFromDto(const RegistryModelDto& dto) {
  if (!dto.m_monetisation) return;
  m_registryProductRecords = dto.m_monetisation->m_products;
  m_registryPresentationRulesRecords = dto.m_monetisation->m_presentationRules;
  m_registryOffersRecords = dto.m_monetisation->m_offers;
}

}  // namespace mirrowen
