#include "meta/story/StoryCustomerPopups.h"

#include "board/managers/MultipleBoardsManager.h"
#include "board/orders/GameplayOrder.h"
#include "board/orders/NarrativeOrderManager.h"
#include "content/CMSService.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/ComponentType.h"
#include "foundation/CallFunctionQueueItem.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

COMPONENT_TYPE(StoryCustomerIntroPopup, DefaultSoundsPopupBase, (m_customer), (OnGoButton))
COMPONENT_TYPE(StoryCustomerReceivedPopup, DefaultSoundsPopupBase, (m_customer, m_items))
COMPONENT_TYPE(StoryEndOfContentPopup, PopupBase, (), (OnPlayNowPressed))

template <class T, class F>
static Ref<PopupInstance> show(Ref<VeskAssetReferenceWrapper> MetaModuleSettings::*source, F setUp) {
  auto& popups = Injection::Need<MoravelUIPopupController>();
  const SettingsDatabase* settings = CMS::settings();
  if (!settings) return nullptr;
  const auto parameters = make<PopupInstanceParameters<T>>();
  parameters->SetupFunction = std::move(setUp);
  return popups.ShowPopup<T>(assetGuid(settings->m_metaModule.get()->*source), parameters);
}

static void showCustomer(const Weak<SceneObjectInstancePlaceholder>& place,
                         const CustomerOrderDefinition& order) {
  const CoreCustomerDefinition* customer = order.m_customer.value();
  auto& pool = Injection::Need<AddressableManagedPool>();
  if (place && customer) pool.LinkPlaceholder(assetGuid(customer->m_customerTemplate), *place);
}

Ref<PopupInstance> StoryCustomerIntroPopup::ShowPopup(const StoryCustomerOrderDefinition& order) {
  return show<StoryCustomerIntroPopup>(&MetaModuleSettings::m_storyCustomerIntroPopup,
                                       [order = Ref(&order)](StoryCustomerIntroPopup& popup) {
                                         popup.m_definition = order;
                                         showCustomer(popup.m_customer, *order);
                                       });
}

void StoryCustomerIntroPopup::OnGoButton() {
  const auto& boards = Injection::Need<MultipleBoardsManager>();
  AbstractOrdersManager* orders =
      boards.defaultBoardManager() ? boards.defaultBoardManager()->orders() : nullptr;
  NarrativeOrderManager* story = orders ? orders->narrativeOrderManager() : nullptr;
  const Ref<GameplayOrder> pending(story && m_definition ? story->GetPendingOrderByDefinition(*m_definition)
                                                         : nullptr);
  // There is one place for them: whoever comes while it is taken waits.
  if (pending && !orders->AddActiveOrder(pending, story->narrativeSlot())) {
    if (auto* banners = Injection::Get<ScreenBannerController>()) banners->ShowStoryCustomerWaits(object());
    return;
  }
  CutsceneDefinition* const scene = m_definition ? m_definition->m_introCutscene.value() : nullptr;
  auto* const queue = Injection::Get<ProgressionHandlingQueue>();
  if (scene && queue) {
    queue->Add(make<CutsceneQueueItem>(*scene));
    queue->Add(make<CallFunctionQueueItem>(
        [order = m_definition] { StoryCustomerReceivedPopup::ShowPopup(*order); }, "Story customer"));
  }
  Close();
}

Ref<PopupInstance> StoryCustomerReceivedPopup::ShowPopup(const StoryCustomerOrderDefinition& order) {
  return show<StoryCustomerReceivedPopup>(&MetaModuleSettings::m_storyCustomerReceivedPopup,
                                          [order = Ref(&order)](StoryCustomerReceivedPopup& popup) {
                                            showCustomer(popup.m_customer, *order);
                                            if (popup.m_items) popup.m_items->SetItems(order->GetEntities());
                                          });
}

}  // namespace mirrowen
