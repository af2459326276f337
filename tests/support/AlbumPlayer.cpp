/*
 * Works through the card album by itself: play() repeats step() until it says that nothing is
 * left, and a step looks at the top popup and taps at most one thing there. The order of the tests
 * in step() is the order of preference: a pack, a prize, a card, a room's album, and last a way
 * out. What tap() can't reach falls through to the next choice or waits for the next step. m_seen
 * and m_missed live on between steps, so that neither the same card nor a missing button holds the
 * loop for ever.
 */
#include "support/AlbumPlayer.h"

#include <gtest/gtest.h>

#include "content/data/collection/CardDefinitions.h"
#include "economy/CurrencyManager.h"
#include "engine/TypeName.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ScrollView.h"
#include "foundation/Injection.h"
#include "meta/collection/AlbumGallery.h"
#include "meta/collection/AlbumScreens.h"
#include "meta/collection/CollectionCardInfoPopup.h"
#include "meta/collection/CollectionCardUIElement.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackHistory.h"
#include "meta/collection/PackOpening.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

void AlbumPlayer::play() {
  constexpr int patience = 600;
  for (int steps = 0; step(); ++steps) {
    // Looked up before the assertion, so that the message can name the popup in which it got
    // stuck.
    const Ref<PopupInstance> top = Injection::Need<MoravelUIPopupController>().GetTopActivePopup();
    const PopupBase* popup = top ? top->instance() : nullptr;
    ASSERT_LT(steps, patience) << "There is no end to " << (popup ? typeName(typeid(*popup)) : "the town")
                               << ", where \"" << m_last << "\" was tapped";
    m_finger.wait(15);  // right after one button, no other takes a touch
  }
}

bool AlbumPlayer::tap(const SceneObject* object) {
  // The check for null lets callers hand over what child() finds without looking at it first.
  if (!object || !m_finger.canReach(*object)) return false;
  m_finger.tap(*object);
  m_last = object->name;
  return true;
}

// A prize that is ready.
bool AlbumPlayer::tapClaim(const SceneObject& screen) {
  for (const Button* button : screen.findAllBelow<Button>()) {
    // A button can bear the name and still be scaled down: at 0.5 it is passed over, at 1 it is
    // tapped.
    const bool isSeen = button->object().place.scale.x > 0.9f;
    if (button->object().name == "claim" && isSeen && tap(&button->object())) return true;
  }
  return false;
}

// False once there is nothing left to do in town.
bool AlbumPlayer::step() {
  const auto& popups = Injection::Need<MoravelUIPopupController>();
  const auto& collection = Injection::Need<CollectionManager>();
  const Ref<PopupInstance> top = popups.GetTopActivePopup();
  if (!top) {
    if (!collection.HasNews()) return false;
    // It comes with the first card, and is away for a moment while packs are opened.
    const auto* button = m_app.world().root().findBelow<CollectionEntrypoint>();
    // A step without the button counts as a wait. The 40th miss since it was last found ends the
    // play, without a failure.
    if (!button) return ++m_missed < 40;
    m_missed = 0;
    (void)tap(button->object().child("button"));
    return true;
  }
  PopupBase* const popup = top->instance();
  // A popup that isn't shown yet costs a step, and play() waits before the next one.
  if (!popup || !popup->isShown()) return true;
  const SceneObject& screen = popup->object();
  if (dynamic_cast<CollectionPackRewardPopup*>(popup)) return tap(screen.child("anywhere")) || true;
  if (tapClaim(screen)) return true;
  if (const auto* info = dynamic_cast<CollectionCardInfoPopup*>(popup)) {
    // The style of the button tells whether the card can be paid for; in another style the popup
    // is closed instead.
    const bool canPay = info->m_buy->object().activeInHierarchy() && info->m_buy->m_style == "sun";
    return tap(canPay ? &info->m_buy->object() : screen.child("close")) || true;
  }
  if (auto* album = dynamic_cast<CollectionCardGalleryPopup*>(popup)) {
    for (const auto& place : album->places()) {
      const CardDefinition& card = *place->m_card->card();
      const bool isOwned = collection.GetCollectedCardCount(card) > 0 && !collection.IsCardPrestiged(card);
      const bool canPay =
          isOwned && Injection::Need<CurrencyManager>().CanAffordToSpendCurrency(
                         CurrencyId::CollectionPoints, float(collection.GetPrestigeCost(card)));
      const auto* points = Injection::Need<CurrencyManager>().GetCurrency(CurrencyId::CollectionPoints);
      const std::pair sight(card.id(), int32_t(points->GetValue()));
      // With 50 points a card is opened once, and again only when the points have changed. It is
      // noted after the tap, so a card out of reach stays a candidate.
      if (!canPay || m_seen.contains(sight) || !tap(&place->m_card->object())) continue;
      m_seen.insert(sight);
      return true;
    }
    // The prize for a full album stands at its end.
    if (album->m_scrollView->normalizedPosition().y > 0.01f) {
      // The next step finds the list at its end, tries the prize again in tapClaim(), and
      // otherwise goes on to the close button.
      album->m_scrollView->setNormalizedPosition({0, 0});
      return true;
    }
  } else if (dynamic_cast<CollectionPopup*>(popup)) {
    const auto covers = screen.findAllBelow<CollectionRoomAlbumCoverUI>();
    for (size_t i = 0; i < covers.size(); ++i) {
      if (!collection.HasNews(*covers[i]->room())) continue;
      // With five covers the first is looked for at 1, the third at 0.5 and the last at 0.
      screen.findBelow<ScrollView>()->setNormalizedPosition({0, 1 - float(i) / float(covers.size() - 1)});
      m_finger.wait(2);
      if (tap(&covers[i]->object())) return true;
    }
  }
  if (tap(screen.child("close")) || tap(screen.child("main"))) return true;
  // The last button is the one that goes on.
  const auto buttons = screen.findAllBelow<Button>();
  // The test comes before the decrement, so the unsigned index is right for an empty list too.
  for (size_t i = buttons.size(); i-- > 0;) {
    if (tap(&buttons[i]->object())) return true;
  }
  return tap(&screen) || true;  // somebody says something
}

}  // namespace mirrowen
