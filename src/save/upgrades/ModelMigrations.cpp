/*
 * Moves data between models after they are loaded: the store's registry, the live event results
 * and the persistent event data go from the player's save to the registry model. It applies to
 * player saves older than 0.44.0. MigrateLoadedModels finds both models, builds a complete
 * registry record from the player's loaded one, adds starter offers for still older saves, and
 * loads the record into the registry model as if it came from a file.
 */
#include "save/upgrades/ModelMigrations.h"

#include <algorithm>

#include "content/framework/VersionCompareUtil.h"
#include "content/framework/VeskDataVersion.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/CloudSaveRecords.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/MonetisationModelDto.h"
#include "save/records/player/MonetisationRegistryRecords.h"
#include "save/records/player/PurchaseSaveRecords.h"
#include "save/records/player/RegistrySaveRecords.h"
#include "save/records/player/StorePlacementStateRecords.h"
#include "save/registry/RegistryModel.h"

namespace mirrowen {

// The limit is the first argument and the version the second; swapping them would turn the answer
// around.
static bool isOlder(const std::string& version, std::string_view than) {
  return VersionCompareUtil::GameVersion(than, version) == VersionComparisonResult::Lower;
}

// Returns the first model of the wanted type, or null. Null entries fail the cast and are skipped,
// and the list keeps ownership.
template <class Model>
static Model* find(const std::vector<Ref<IPersistentModel>>& models) {
  for (const Ref<IPersistentModel>& model : models) {
    if (auto* found = dynamic_cast<Model*>(model.get())) return found;
  }
  return nullptr;
}

using RegistryObjects = std::vector<Ref<MonetisationRegistryObjectDto>>;

// The former store noted its starter offers as products.
static void addStarterOffers(const PlayerModelDto& player, RegistryObjects& offers) {
  struct Offer {
    std::string_view product;
    const char* id;
    int32_t valueInCents;
  };
  static constexpr Offer oldToNewOfferMapping[] = {
      {"Starter Pack 1", "StarterOffer-Offer 1|195fa9b5-cea9-443c-ad83-3efdf1480256", 499},
      {"Starter Pack 2", "StarterOffer-Offer 2|3f66db99-98a9-4bc6-847b-dca3ab8729e2", 299},
      {"Starter Pack 3", "StarterOffer-Offer 3|141534a6-bf75-48ea-b909-7a28be34fa28", 99},
      {"Starter Pack Chaser", "StarterOffer-Offer Chaser|2f6c59d9-d3b9-4c7e-8766-3c0694c9913a", 499}};
  if (!player.m_purchases || !player.m_purchases->m_catalogTriggeredOffers) return;
  for (const auto& product : player.m_purchases->m_catalogTriggeredOffers->m_completedProducts) {
    const auto mapped =
        std::ranges::find(oldToNewOfferMapping, product ? product->m_productId : "", &Offer::product);
    if (mapped == std::end(oldToNewOfferMapping)) continue;
    const CmsId id = CmsId::parse(mapped->id);
    // An offer that the registry knows already keeps its entry, and the old history is appended to
    // it.
    auto entry = std::ranges::find_if(offers, [&](const auto& o) { return o && o->m_cmsDefinitionId == id; });
    if (entry == offers.end()) {
      // Inserting may move the whole list, so entry has to be taken anew from the result.
      entry = offers.insert(offers.end(), make<MonetisationRegistryObjectDto>());
      (*entry)->m_cmsDefinitionId = id;
    }
    const auto activation = make<MonetisationObjectActivationRecordDto>();
    activation->m_structureId = id;
    // Puts the activation just before the start: a product started at 12:00:00 is activated at
    // 11:59:59, then seen and deactivated at 12:00:00.
    activation->m_dateActivated = product->m_startedTime - TimeSpan::fromSeconds(1);
    activation->m_dateDeactivated = activation->m_dateSeen = product->m_startedTime;
    (*entry)->m_records.push_back(activation);
    // The price comes from the table above. Two purchases of "Starter Pack 1" give two records of
    // 499 cents, and the entry's value becomes 998.
    for (const DateTime time : product->m_purchaseTimes) {
      const auto purchase = make<MonetisationObjectPurchasedRecordDto>();
      purchase->m_structureId = id;
      purchase->m_timestamp = time;
      purchase->m_valueInCents = mapped->valueInCents;
      (*entry)->m_records.push_back(purchase);
    }
    (*entry)->m_valueInCents = mapped->valueInCents * int32_t(product->m_purchaseTimes.size());
  }
}

// Returns true only if data was moved. Both models and the player's loaded record must be there,
// so this has to run after loading.
bool MigrateLoadedModels(const std::vector<Ref<IPersistentModel>>& models) {
  auto* player = find<PlayerModel>(models);
  auto* registry = find<RegistryModel>(models);
  const auto* saved = player ? dynamic_cast<const PlayerModelDto*>(player->loadedRecord().get()) : nullptr;
  if (!registry || !saved || !isOlder(player->LoadedDataVersion(), "0.44.0")) return false;

  const auto moved = make<RegistryModelDto>();
  moved->m_monetisation = make<MonetisationRegistryDto>();
  if (saved->m_monetisation && saved->m_monetisation->m_registry) {
    *moved->m_monetisation = *saved->m_monetisation->m_registry;
  }
  // A narrower limit inside the first: a save from 0.31.3 gets the starter offers and the move,
  // one from 0.40.1 only the move.
  if (isOlder(player->LoadedDataVersion(), "0.32.0"))
    addStarterOffers(*saved, moved->m_monetisation->m_offers);
  moved->m_liveOps = make<LiveOpsRegistryModelDto>();
  // Without a live ops record the registry gets the new, unfilled one made above.
  if (saved->m_liveOps) {
    moved->m_liveOps->m_eventResults = saved->m_liveOps->m_eventResults;
    moved->m_liveOps->m_persistentEventData = saved->m_liveOps->m_persistentEventData;
  }
  moved->m_cloudSaveMetadataDto = make<CloudSaveMetadataDto>();
  registry->LoadFromDto(*VeskDataVersion::Wrap(moved));
  return true;
}

}  // namespace mirrowen
