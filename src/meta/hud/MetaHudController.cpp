#include "meta/hud/MetaHudController.h"

#include <algorithm>

#include "board/managers/IBoardManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/orders/OrderEvents.h"
#include "content/CMSService.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "foundation/Injection.h"
#include "meta/story/EndOfContentManager.h"
#include "ui/framework/PopupUILayer.h"

namespace mirrowen {

COMPONENT_TYPE(MetaHudController,
               BaseLayerElement,
               (m_playButton, m_storyProgressButton, m_entryPointController, m_defaultShownElements))

void MetaHudController::DoPlace() {
  HudElement::DoPlace();
  m_uiHider = make<PopupHudHider>(*this);
}

void MetaHudController::DoShow() {
  if (auto* content = Injection::Get<EndOfContentManager>()) {
    content->onEndOfContentChange.remove(*this);
    content->onEndOfContentChange.add(*this, [this] { UpdateEndOfContentEntrypoint(); });
  }
  if (auto* bus = Injection::Get<EventDispatcher>(InjectionContext::Meta)) {
    bus->Remove<PendingOrdersChangedEvent>(*this);
    bus->Add<PendingOrdersChangedEvent>(*this, [this](const auto&) { OnPendingOrdersChanged(); });
  }
  OnPendingOrdersChanged();
  UpdateEndOfContentEntrypoint();
  HudElement::DoShow();
}

void MetaHudController::DoCompleteHide() {
  HudElement::DoCompleteHide();
  if (auto* content = Injection::Get<EndOfContentManager>()) content->onEndOfContentChange.remove(*this);
  auto* bus = Injection::Get<EventDispatcher>(InjectionContext::Meta);
  if (bus) bus->Remove<PendingOrdersChangedEvent>(*this);
}

// Each has an entry point until the player has taken the order.
void MetaHudController::OnPendingOrdersChanged() {
  const auto* board = Injection::Get<IDefaultBoardManager>();
  const auto* story = board && board->orders() ? board->orders()->narrativeOrderManager() : nullptr;
  if (!story || !m_entryPointController) return;
  const auto former = std::exchange(m_storyCustomers, {});
  for (const Ref<GameplayOrder>& order : story->GetCurrentPendingOrders()) {
    const auto* pending = dynamic_cast<const PredefinedNarrativeGameplayOrder*>(order.get());
    const auto* customer =
        pending ? dynamic_cast<const StoryCustomerOrderDefinition*>(pending->definition.get()) : nullptr;
    if (!customer || !pending->isPending) continue;
    m_storyCustomers.emplace_back(customer);
    m_entryPointController->ShowEntryPoint(
        EntrypointLocation::BottomLeftVertical,
        *customer,
        guidOfPath("templates/MetaHudStoryCustomerButton"),
        [customer = Weak(customer)](EntrypointPlaceholder& entrypoint) {
          auto* button = dynamic_cast<MetaHudStoryCustomerButton*>(entrypoint.entrypointItem());
          if (button && customer) button->Initialize(*customer);
        });
  }
  for (const auto& customer : former) {
    if (customer && std::ranges::count(m_storyCustomers, customer) == 0)
      m_entryPointController->RemoveEntryPoint(*customer);
  }
}

void MetaHudController::UpdateEndOfContentEntrypoint() {
  const auto* manager = Injection::Get<EndOfContentManager>();
  if (!manager || !m_entryPointController) return;
  if (!EndOfContentManager::IsAtEndOfContent()) return m_entryPointController->RemoveEntryPoint(*manager);
  const EntrypointDefinition* definition = CMS::liveOps()->m_settings->m_endOfContentEntrypoint.value();
  if (!definition) return;
  m_entryPointController->ShowEntryPoint(definition->m_location,
                                         *manager,
                                         assetGuid(definition->m_entrypointTemplate),
                                         [](EntrypointPlaceholder& entrypoint) {
                                           if (auto* item = entrypoint.entrypointItem()) item->Initialise();
                                         });
}

}  // namespace mirrowen
