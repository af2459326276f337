/*
 * Keeps the HUD over the town in step with the game, mostly by adding and removing entry points.
 * DoShow subscribes the updaters to their managers and then runs each once, which catches up on
 * whatever changed while the HUD was away. Story customers and live events are compared with the
 * lists left by the previous pass; the other features reduce to one condition that goes through
 * setEntryPoint. The subscriptions are made in the name of m_changes and end in DoCompleteHide.
 */
#include "meta/hud/MetaHudController.h"

#include <algorithm>

#include "board/managers/IBoardManager.h"
#include "board/orders/NarrativeOrderManager.h"
#include "board/orders/OrderEvents.h"
#include "content/CMSService.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/liveops/LiveOpsDatabase.h"
#include "content/data/orders/CustomerOrderDefinition.h"
#include "content/data/settings/DailyQuestSettings.h"
#include "content/data/settings/InboxSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shops/TipJarDefinition.h"
#include "content/data/tutorials/TutorialDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "meta/collection/CollectionManager.h"
#include "meta/hud/LiveOpsEntryPoint.h"
#include "meta/inbox/InboxManager.h"
#include "meta/quests/DailyQuestManager.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/tipjar/TipJarManager.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/player/PlayerModel.h"
#include "state/features/FeatureModel.h"
#include "ui/framework/PopupUILayer.h"

namespace mirrowen {

COMPONENT_TYPE(MetaHudController,
               BaseLayerElement,
               (m_playButton, m_storyProgressButton, m_entryPointController, m_defaultShownElements))

namespace {

// It waits for nothing but a quiet moment.
bool isFirstLessonComing(const TutorialManager& lessons) {
  // One waiting tutorial without triggers is enough. When tutorials are disabled the answer is
  // false, whatever waits.
  return !TutorialManager::areTutorialsDisabled &&
         std::ranges::any_of(lessons.waitingTutorials(), [](const Weak<TutorialDefinition>& lesson) {
           return lesson && lesson->m_triggers.empty();
         });
}

// Whoever has never merged has one thing to do, and sees nothing else that could be pressed.
class HudHider final : public PopupHudHider {
 public:
  explicit HudHider(MetaHudController& hud) : PopupHudHider(hud), m_hud(&hud) {}

  bool CanShow(IUiShowHide& part) override {
    // The hider answers for two kinds of element: the HUD itself follows only the popup rule of
    // the base class, its parts follow the rules below.
    if (&part == m_hud.get()) return PopupHudHider::CanShow(part);
    if (!m_hud || !m_hud->isShown()) return false;
    const auto* lessons = Injection::Get<TutorialManager>();
    // Example: m_playerSeenCore is false and a lesson is being taught, so the parts stay away.
    // Once m_playerSeenCore is true, lessons no longer matter here. Without a tutorial manager
    // nothing is held back either.
    return !lessons || Injection::Need<PlayerModel>().behaviour.properties().m_playerSeenCore ||
           !(lessons->isTeaching() || isFirstLessonComing(*lessons));
  }

 private:
  const Weak<MetaHudController> m_hud;
};

// The album comes with the first card, or the pack to take it from.
bool hasCards() {
  const auto& collection = Injection::Need<CollectionManager>();
  // A waiting pack suffices even with no card owned. Otherwise one room with progress is enough:
  // owned counts of 0, 0 and 1 give true.
  return collection.GetWaitingPack() ||
         std::ranges::any_of(collection.GetAvailableRooms(), [&](const RoomDefinition* room) {
           return collection.GetProgress(*room).owned > 0;
         });
}

}  // namespace

bool MetaHudController::IsShowingItems(const BaseLayerElement& element) {
  return element.isVisible() && !element.object().children().empty();
}

void MetaHudController::DoPlace() {
  HudElement::DoPlace();
  // DoShow dereferences the hider, so placing has to come before the first show.
  m_uiHider = make<HudHider>(*this);
}

void MetaHudController::DoShow() {
  // The HUD may be shown again before an earlier hide has completed; without this each updater
  // would then be subscribed twice.
  m_changes.stopListening();
  for (const Weak<BaseLayerElement>& child : children()) {
    // The play button is left out, so that a player held back by HudHider still has the way to the
    // board.
    if (child && child != m_playButton) child->RegisterInterceptor(*m_uiHider);
  }
  hearMeta<PendingOrdersChangedEvent>(m_changes, [this](const auto&) { OnPendingOrdersChanged(); });
  Injection::Need<ILiveOpsManager>().onEventChange.add(m_changes,
                                                       [this](ILiveOpEvent&) { OnLiveopsUpdated(); });
  Injection::Need<EndOfContentManager>().onEndOfContentChange.add(m_changes,
                                                                  [this] { UpdateEndOfContentEntrypoint(); });
  Injection::Need<InboxManager>().onMessagesStatusChanged.add(m_changes, [this] { UpdateInboxEntrypoint(); });
  Injection::Need<TipJarManager>().onModifiersChanged.add(m_changes, [this] { UpdateTipJarEntrypoint(); });
  Injection::Need<DailyQuestManager>().onChange.add(m_changes, [this] { UpdateDailyQuestEntrypoint(); });
  // The conditions of these two ask whether their feature is on, so a change of activation
  // concerns them as well as their own events.
  Injection::Need<FeatureModel>().onFeatureActivationChanged.add(m_changes, [this] {
    UpdateCollectionEntrypoint();
    UpdateDailyQuestEntrypoint();
  });
  Injection::Need<CollectionManager>().onChange.add(m_changes, [this] { UpdateCollectionEntrypoint(); });
  // The first pass runs before HudElement::DoShow, so the entry points have been requested when
  // the showing begins.
  OnPendingOrdersChanged();
  OnLiveopsUpdated();
  UpdateEndOfContentEntrypoint();
  UpdateInboxEntrypoint();
  UpdateCollectionEntrypoint();
  UpdateTipJarEntrypoint();
  UpdateDailyQuestEntrypoint();
  HudElement::DoShow();
}

void MetaHudController::DoCompleteHide() {
  HudElement::DoCompleteHide();
  // Unlike the buttons, the HUD goes on listening while it hides and stops only when it is gone.
  m_changes.stopListening();
}

// Each has an entry point until the player has taken the order.
void MetaHudController::OnPendingOrdersChanged() {
  const auto& board = Injection::Need<IDefaultBoardManager>();
  const auto* story = board.orders() ? board.orders()->narrativeOrderManager() : nullptr;
  // Leaves m_storyCustomers as it was, so a later pass can still compare with it.
  if (!story || !m_entryPointController) return;
  // The list is emptied and filled anew, while former keeps the last pass. Example: former holds A
  // and B, and B and C are pending now. B and C are requested and stored, and A, found only in
  // former, is removed.
  const auto former = std::exchange(m_storyCustomers, {});
  for (const Ref<GameplayOrder>& order : story->GetCurrentPendingOrders()) {
    const auto* pending = dynamic_cast<const PredefinedNarrativeGameplayOrder*>(order.get());
    const auto* customer =
        pending ? dynamic_cast<const StoryCustomerOrderDefinition*>(pending->definition.get()) : nullptr;
    if (!customer || !pending->isPending) continue;
    m_storyCustomers.emplace_back(customer);
    // The definition is the key of the entry point; RemoveEntryPoint below is given the same
    // object. The callback holds it weakly and leaves the button alone if it has gone.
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
    if (customer && !contains(m_storyCustomers, customer))
      m_entryPointController->RemoveEntryPoint(*customer);
  }
}

void MetaHudController::OnLiveopsUpdated() {
  const auto& manager = Injection::Need<ILiveOpsManager>();
  if (!m_entryPointController) return;
  // Holds the placeholders of the last pass. Those met again are struck off in the loop, and what
  // remains is removed at the end.
  auto former = std::exchange(m_liveOps, {});
  for (ILiveOpEvent* event : manager.GetLiveOpEvents()) {
    const ILiveOpPhase* phase = event->GetCurrentPhase();
    const auto* entry =
        GetSkinItemOrDefault<EntrypointDefinition>(event->eventDefinition().m_skinEntrypoint, nullptr);
    // An event gets no entry point without a skin that defines one, without a current phase, or
    // while its phase forbids it. If it had one, it stays in former and is removed.
    if (!entry || !phase || !phase->CanShowEntrypoint()) continue;
    // The event itself is the key. The cast to a reference throws if an event is not an Object.
    EntrypointPlaceholder* shown = m_entryPointController->ShowEntryPoint(
        entry->m_location,
        dynamic_cast<const Object&>(*event),
        assetGuid(entry->m_entrypointTemplate),
        [event = Weak(event)](EntrypointPlaceholder& entrypoint) {
          auto* item = dynamic_cast<LiveOpsEntryPoint*>(entrypoint.entrypointItem());
          if (item && event) item->SetLiveOp(*event);
        });
    // Relies on ShowEntryPoint returning the same placeholder for an event that already has one.
    // Example: former holds P1 and P2; the event of P1 still runs and gets P1 back, so only P2 is
    // left for removal.
    std::erase(former, shown);
    if (shown) m_liveOps.emplace_back(shown);
  }
  // Also those of events that are no more.
  for (const auto& entrypoint : former) {
    if (entrypoint) m_entryPointController->RemoveEntryPoint(*entrypoint);
  }
}

// Entry points of the game's own features stand for the row that describes them, by which lessons find them.
void MetaHudController::setEntryPoint(const EntrypointDefinition* definition, bool isWanted) {
  if (!definition || !m_entryPointController) return;
  // Removal is requested on each negative answer, whether or not an entry point was shown before.
  if (!isWanted) return m_entryPointController->RemoveEntryPoint(*definition);
  m_entryPointController->ShowEntryPoint(definition->m_location,
                                         *definition,
                                         assetGuid(definition->m_entrypointTemplate),
                                         [](EntrypointPlaceholder& entrypoint) {
                                           // No data is handed over, unlike for customers and live
                                           // events; the item gets only the call to Initialise.
                                           if (auto* item = entrypoint.entrypointItem()) item->Initialise();
                                         });
}

void MetaHudController::UpdateEndOfContentEntrypoint() {
  setEntryPoint(CMS::liveOps()->m_settings->m_endOfContentEntrypoint.value(),
                EndOfContentManager::IsAtEndOfContent());
}

void MetaHudController::UpdateInboxEntrypoint() {
  setEntryPoint(CMS::settings()->m_inboxSettings->m_entrypoint.value(),
                Injection::Need<InboxManager>().HasUnreadMessages());
}

void MetaHudController::UpdateDailyQuestEntrypoint() {
  // Without settings there is no definition to act on, and nothing changes. Otherwise both are
  // needed: at least one quest, and the feature enabled.
  if (const DailyQuestSettingsDefinition* settings = DailyQuestManager::settings())
    setEntryPoint(settings->m_entrypoint.value(),
                  !Injection::Need<DailyQuestManager>().quests().empty() && DailyQuestManager::IsEnabled());
}

void MetaHudController::UpdateCollectionEntrypoint() {
  const auto* album = CollectionManager::config();
  if (!album) return;
  // The cards are only looked through when the feature is active.
  const bool isWanted = FeatureModel::IsFeatureActive(GameFeature::CollectionFeature) && hasCards();
  if (isWanted && IsMissingAssets(*album)) Log::Message("Collection feature requires package download.");
  // RequireAssets is called only when the album is wanted, so a player without cards never gets
  // that far. As long as it answers false, the entry point is taken away or stays away.
  setEntryPoint(album->m_entrypoint.value(), isWanted && RequireAssets(*album));
}

void MetaHudController::UpdateTipJarEntrypoint() {
  if (const TipJarDefinition* definition = TipJarManager::definition())
    setEntryPoint(definition->m_tipJarEntrypoint.value(), Injection::Need<TipJarManager>().IsInProgress());
}

}  // namespace mirrowen
