/*
 * Turns a product written as JSON in the player's data into a sale in the store. Enter looks for
 * it at once and again at each "StoreDebug" notification, and InvokeDebugCheck does so after
 * fetching the data anew. All of these end in CheckUserData, which takes the text out of the data,
 * parses it and hands the product to Offer. Offer wraps it in a rule and activates that.
 */
#include "debug/StoreDebugTask.h"

#include "content/CMSService.h"
#include "content/data/store/ActivationControls.h"
#include "content/data/store/PresentationRuleDefinitions.h"
#include "content/data/store/StoreProductDefinition.h"
#include "content/framework/VeskJson.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/IPlayerDataService.h"
#include "services/IServiceManager.h"
#include "services/NotificationConsumed.h"
#include "services/PlayerDataKeys.h"
#include "state/environment/EnvironmentModel.h"
#include "store/framework/StoreHierarchyUtil.h"
#include "store/framework/StoreManager.h"

namespace mirrowen {

void StoreDebugTask::Enter() {
  CheckUserData();
  // Registered with the task itself as the owner. The handler captures nothing, as CheckUserData
  // is static.
  Injection::Need<EventDispatcher>().Add<GameEvents::NotificationConsumed>(
      *this, [](const GameEvents::NotificationConsumed& message) {
        if (message.notificationId == "StoreDebug") CheckUserData();
      });
}

Async<> StoreDebugTask::InvokeDebugCheck() {
  // The answer has to be there before the check, which reads what the service holds by then.
  co_await answerOf(IServiceManager::Find<IPlayerDataService>()->FetchPlayerData());
  CheckUserData();
}

void StoreDebugTask::CheckUserData() {
  const auto* environments = Injection::Get<EnvironmentModel>();
  auto* data = IServiceManager::Find<IPlayerDataService>();
  // Outside a test configuration the text isn't even read, and it stays in the data.
  if (!environments || !environments->IsTestConfigActive() || !data) return;
  const std::string text = data->GetData(PlayerDataKeys::QA_BankSaleDebug, "");
  if (text.empty()) return;
  // Cleared before parsing, so that a text that can't be read is logged once and not met again at
  // the next check.
  data->ClearPlayerDataValue(PlayerDataKeys::QA_BankSaleDebug);
  Ref<AbstractStoreProductDefinition> product;
  try {
    product = Ref(static_cast<AbstractStoreProductDefinition*>(
        VeskJson::Create(AbstractStoreProductDefinitionInheritance, text).get()));
  } catch (const std::exception& error) {
    Log::Exception("The sale for testers can't be read", error);
  }
  // Still null when parsing has thrown, and then nothing is offered.
  if (product) Offer(*product);
}

void StoreDebugTask::Offer(AbstractStoreProductDefinition& product) {
  CMSService::SharedRegistry().PropagateRegistry(product);
  const auto sale = make<StorePresentationRuleDefinition>();
  sale->setId("StoreDebugTask");
  // Derived from the fixed id instead of drawn at random, so one sale after another carries the
  // same identity.
  sale->setGuid(StoreHierarchyUtil::CreateGuidFromString(sale->id()));
  sale->m_registeredAutomatically = false;
  sale->m_activation = make<ScriptedActivationControlDefinition>();
  sale->m_products.emplace_back(&product);
  auto& rules = Injection::Need<StoreManager>().PresentationRules;
  StorePresentationRule& rule = rules.AddDynamicRule(*sale);
  // The products come into being with the rule, so they can be marked only now, and they are
  // marked before the rule is activated.
  for (const Ref<AbstractStoreProduct>& offered : rule.GetProductsRecursive())
    offered->IsDynamicProduct = true;
  rules.ActivateOrStartEvaluatingItem(rule);
}

}  // namespace mirrowen
