/*
 * Fills the panel for the selected item and carries out what its buttons offer. Selection events
 * set the item, while component changes, timer ticks and failed ads only mark it outdated;
 * update() then rebuilds it at most once a frame. Texts are written at each rebuild, buttons only
 * when the list of offers differs. That list stands for what the buttons show, and a press is
 * checked against it before anything is executed.
 */
#include "board/hud/CoreInfoPanel.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/grid/GridBuyback.h"
#include "board/grid/GridEvents.h"
#include "board/grid/IGridHandler.h"
#include "board/hud/ItemDescription.h"
#include "board/hud/ItemDetailsPopup.h"
#include "board/hud/MergerUIBuybackPanel.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "economy/AdsManager.h"
#include "economy/TimersManager.h"
#include "engine/ComponentType.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/ITutorialManager.h"
#include "meta/hud/CurrencyButtonContent.h"
#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(CoreInfoPanel,
               BaseLayerElement,
               (m_group,
                m_item,
                m_hint,
                m_buyback,
                m_name,
                m_description,
                m_openingTime,
                m_timeLeft,
                m_actions,
                m_highlight),
               (OnInfoButton))

static bool isDrag(const ComponentChange& change) {
  // Both sides are asked, as a drag position that is just added has no previous value, and one
  // just removed has no current one.
  return change.current<GridDragPosition>() || change.previous<GridDragPosition>();
}

void CoreInfoPanel::onCreated() {
  BaseLayerElement::onCreated();
  for (size_t i = 0; i < m_actions.size(); ++i) {
    if (!m_actions[i]) continue;
    // The index is also the value of the action, so the buttons have to follow the order of the
    // enum. It is captured by value because the loop moves on.
    m_actions[i]->clicked.add(*this, [this, i] { press(ItemAction(i)); });
  }
  // There are no offers yet, so this hides the buttons and their columns until an item is
  // selected.
  showOffers();
  // A change of any entity counts, not just of the shown one. The flag is joined with |=, so that
  // a drag can't wipe out an earlier change.
  Injection::Need<Contexts>().game().onComponentChanged.add(
      *this, [this](const GameEntity&, const ComponentChange& change) { m_isOutdated |= !isDrag(change); });
  // Time makes things cheaper, and brings new ads.
  Injection::Need<TimersManager>().onTick.add(*this, [this] { m_isOutdated = true; });
  if (auto* ads = Injection::Get<AdsManager>())
    ads->onAdFailed.add(*this, [this] { m_isOutdated = m_hasAdFailed = true; });
  hearMeta<GridSelectionEvent>(
      *this, [this](const GridSelectionEvent& event) { SetItem(*event.selectedGameEntity); });
  hearMeta<GridRepeatedSelectionEvent>(*this, [this](const auto&) { PingRepeatedSelection(); });
}

GameEntity* CoreInfoPanel::target() const {
  GameEntity* item = m_previewedEntity.get();
  // A dead entity still counts as long as it has its SelectionInput.
  const bool isThere =
      item && item->isEnabled() && (!item->has<DeadComponent>() || item->has<SelectionInput>());
  return isThere ? item : nullptr;
}

void CoreInfoPanel::SetItem(GameEntity& item) {
  // An item that is gone is no target, so selecting it again takes the full way below instead.
  if (&item == target()) return PingRepeatedSelection();
  m_previewedEntity = &item;
  // Has to come before showItem(), which leaves out the ad offer while this is set.
  m_hasAdFailed = false;
  showItem(item);
}

void CoreInfoPanel::PingRepeatedSelection() {
  if (m_highlight && m_highlight->running()) m_highlight->play();
}

void CoreInfoPanel::OnInfoButton() {
  const GameEntity* item = target();
  if (item && item->definition()) ItemDetailsPopup::ShowPopup(*item->definition(), true);
}

void CoreInfoPanel::update() {
  GameEntity* item = target();
  const GridBuyback* sold = Injection::Need<IGridHandler>().buyback();
  // A selected item goes first: the sold one is offered only while there is no target.
  const bool offersBack = !item && sold && sold->Peek();
  setActive(m_item, item != nullptr);
  setActive(m_hint, !item && !offersBack && !isLessonOn());
  if (m_buyback) {
    m_buyback->object().setActive(offersBack);
    if (offersBack) m_buyback->SetItem(*sold);
  }
  if (m_group) m_group->m_alpha = item || offersBack ? 1 : 0.35f;
  // One that is locked is about to change.
  if (item && m_isOutdated && !item->has<LockedComponent>()) showItem(*item);
}

static const ItemOffer* findOffer(const std::vector<ItemOffer>& offers, ItemAction action) {
  const auto found = std::ranges::find(offers, action, &ItemOffer::action);
  return found == offers.end() ? nullptr : &*found;
}

// Nobody pays more than the button has said, even if a gift has just ended.
void CoreInfoPanel::press(ItemAction action) {
  GameEntity* item = target();
  const ItemOffer* offer = findOffer(m_offers, action);
  if (!item || !offer) return;
  // A copy, because showItem() may replace the list and leave the pointer dangling. For the same
  // reason the offer is looked up again afterwards.
  const ItemOffer seen = *offer;
  showItem(*item);
  offer = findOffer(m_offers, action);
  if (!offer) return;
  // Seen at 10 and now 8 in the same currency goes ahead; now 12 stops here, with the button
  // already showing 12 for the next press. What has become free passes in any case.
  const bool isAsSeen = offer->currency == seen.currency && offer->price <= seen.price;
  if (offer->price != 0 && !isAsSeen) return;
  ItemActions::Execute(action, *item);
}

void CoreInfoPanel::showItem(GameEntity& item) {
  // Cleared first, so a change that arrives during the rebuild marks the item outdated again.
  m_isOutdated = false;
  if (!item.definition()) return;
  if (m_name) m_name->m_text = ItemDescription::NameOf(*item.definition());
  if (m_description) m_description->m_text = ItemDescription::TextOf(item);
  std::vector<ItemOffer> offers = ItemActions::GetOffers(item);
  // After a failed ad the offer stays away through all rebuilds, until another item is selected.
  if (m_hasAdFailed)
    std::erase_if(offers, [](const ItemOffer& offer) { return offer.action == ItemAction::WatchAd; });
  // Asked after the removal above, so only an ad that is really offered is noted, and not again
  // once the entity has the component.
  if (findOffer(offers, ItemAction::WatchAd) && !item.has<AdOfferedComponent>())
    ItemActions::NoteAdOffer(item);
  // Spares the buttons when nothing has changed. Times and prices are part of what showOffers()
  // draws, so they are renewed only through a differing list.
  if (offers == m_offers) return;
  m_offers = std::move(offers);
  showOffers();
}

void CoreInfoPanel::showOffers() {
  if (m_timeLeft) {
    const ItemOffer* speedup = findOffer(m_offers, ItemAction::Speedup);
    // The time left comes from the speedup offer alone; without one, or at zero, the label's
    // parent is hidden along with it.
    const bool takesTime = speedup && speedup->time > TimeSpan();
    m_timeLeft->object().parent()->setActive(takesTime);
    if (takesTime) m_timeLeft->m_text = Loc::FormatTimeSpan_DHMS_maxTwo(speedup->time, true);
  }
  for (size_t i = 0; i < m_actions.size(); ++i) {
    Button* button = m_actions[i].get();
    if (!button) continue;
    const ItemOffer* offer = findOffer(m_offers, ItemAction(i));
    button->object().setActive(offer != nullptr);
    if (!offer) continue;
    // An offer that isn't possible now keeps its button visible, but it can't be pressed.
    button->m_interactable = offer->isPossible;
    if (offer->action == ItemAction::OpenChest && m_openingTime) {
      m_openingTime->m_text = Loc::FormatTimeSpan_DHMS_maxTwo(offer->time, false);
    }
    if (auto* price = button->object().find<CurrencyButtonContent>()) {
      // Selling brings something, so its amount is shown as a gain even when it is 0, before the
      // check for free offers.
      if (offer->action == ItemAction::Sell || offer->action == ItemAction::SellBubble) {
        price->SetGain(offer->currency, offer->price);
      } else if (offer->price == 0) {
        price->SetFree(CurrencyId::Gems);
      } else {
        price->SetValue(offer->currency, offer->price);
      }
    }
  }
  // A column without buttons would leave its gap.
  for (const auto& button : m_actions) {
    if (!button) continue;
    SceneObject& column = *button->object().parent();
    // Needs the loop above to be finished, as it counts the buttons that are active now. Buttons
    // sharing a column just set it to the same state again.
    column.setActive(!column.activeChildren().empty());
  }
}

}  // namespace mirrowen
