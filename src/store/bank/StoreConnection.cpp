/*
 * Gets the platform's store ready and keeps at it while that fails. The constructor listens to the
 * service first and then calls open, which hands over the price points from the content. A failure
 * sets a retry time, and the timers' tick calls open again once it has passed. Each result also
 * goes to the crash reports as breadcrumbs through NoteAvailability.
 */
#include "store/bank/StoreConnection.h"

#include "content/CMSService.h"
#include "content/data/store/MonetisationDatabase.h"
#include "economy/TimersManager.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/IAuthenticationService.h"
#include "services/ServiceManager.h"
#include "state/features/FeatureModel.h"
#include "store/bank/IAPService.h"
#include "store/framework/StorePricePoint.h"

namespace mirrowen {

StoreConnection::StoreConnection() {
  auto& service = Injection::Need<IIAPService>();
  service.onInitialized.add(*this, [] { NoteAvailability({}); });
  service.onInitializationFailed.add(*this, [this](const std::string& reason) { tryAgainLater(reason); });
  Injection::Need<TimersManager>().onTick.add(*this, [this] {
    if (!m_retryTime || Injection::Need<Clock>().steadyNow() < *m_retryTime) return;
    // Reset before open, not after: the service may report a failure from within the call, and the
    // new retry time set then would be lost.
    m_retryTime.reset();
    open();
  });
  // One that is ready since an earlier game says so no more.
  service.IsInitialized() ? NoteAvailability({}) : open();
}

bool StoreConnection::IsThere() {
  return FeatureModel::IsFeatureActive(GameFeature::Monetisation_Feature) &&
         Injection::Need<IIAPService>().IsInitialized();
}

void StoreConnection::NoteAvailability(const std::string& error) {
  const auto* account = IServiceManager::Find<IAuthenticationService>();
  const auto text = [](bool is) { return is ? "True" : "False"; };
  auto* services = Injection::Get<ServiceManager>();
  if (!services) return;
  const auto& reports = services->aggregates.crashReporting;
  reports.SetBreadcrumb("StoreInitializationError", error);
  reports.SetBreadcrumb("StoreIsInitialized", text(IsThere()));
  const bool isSignedIn = account && account->IsLoggedIn();
  // A store that is closed by its feature or by maintenance still gets its breadcrumbs but isn't
  // logged as unavailable.
  const bool isOpen = FeatureModel::IsFeatureActive(GameFeature::Store_Feature) &&
                      !FeatureModel::IsFeatureActive(GameFeature::Store_Maintenance);
  const bool isAvailable = isOpen && isSignedIn && IsThere();
  reports.SetBreadcrumb("BankIsAvailable", text(isAvailable));
  if (isOpen && !isAvailable)
    Log::MessageRelease(std::string("Store unavailable, store: ") + text(IsThere()) +
                        ", signed in: " + text(isSignedIn));
}

void StoreConnection::open() {
  std::vector<IIAPService::Product> products;
  for (const AbstractStorePricePointDefinition& row : *CMS::monetisation()->m_pricePoints) {
    const auto* pricePoint = dynamic_cast<const StorePricePointDefinition*>(&row);
    // Several price points may share a store id; the store gets it once, with the metadata of the
    // first.
    if (!pricePoint || pricePoint->m_storeId.empty() ||
        std::ranges::count(products, pricePoint->m_storeId, &IIAPService::Product::storeId)) {
      continue;
    }
    products.push_back({pricePoint->m_storeId, make<StorePricePoint>(*pricePoint)->Metadata()});
  }
  Injection::Need<IIAPService>().Initialise(products);
}

// Each time it waits longer, up to four minutes.
void StoreConnection::tryAgainLater(const std::string& reason) {
  constexpr int32_t step = 20, most = 12;
  Log::MessageRelease("STORE: Store initialisation failed: " + reason);
  NoteAvailability(reason);
  // The first failure waits 20 seconds, the second 40, the twelfth and all later ones 240.
  m_attempts = std::min(m_attempts + 1, most);
  m_retryTime = Injection::Need<Clock>().steadyNow() + TimeSpan::fromSeconds(step * m_attempts);
}

}  // namespace mirrowen
