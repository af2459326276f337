/*
 * Shows short banners over an object or at a point of the screen. For an object, show asks take
 * for a banner, new or used again, notes it in m_currentBanners and hands it to play, which places
 * it, waits for its end and starts it. The end of the motion drops the entry and returns the
 * banner to the pool. Meanwhile update takes away banners whose screen is leaving and keeps their
 * words below the top. Whoever takes a banner off the list must also remove the controller's
 * listener, since banners are used again.
 */
#include "meta/hud/ScreenBannerController.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/Label.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"
#include "engine/timeline/PlayableDirector.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "meta/hud/RewardImageDisplay.h"
#include "ui/input/UILayerUtil.h"
#include "ui/sound/HapticsController.h"

namespace mirrowen {

COMPONENT_TYPE(ScreenBannerItem, PooledInstance, (m_motion, m_imageDisplay))
COMPONENT_TYPE(ScreenBannerController,
               BaseLayerElement,
               (genericScreenBanner,
                boardFullScreenBanner,
                rechargingScreenBanner,
                chestAlreadyOpeningBanner,
                storageFullBanner,
                cantStoreItemBanner,
                itemRequiredBanner,
                boardStuckBanner,
                noItemsToClone,
                noActiveGeneratorTimersBanner,
                noItemsToSplit,
                openingChestBanner,
                openedChestBanner,
                m_roomAbove))

void ScreenBannerItem::Play() {
  // Without a motion the banner is over at once, so the listener has to be in place before Play is
  // called.
  if (!m_motion) return onComplete.raise(*this);
  CheckLabelBounds();
  // A banner used again may have stopped anywhere in its motion.
  m_motion->setTime(0);
  m_motion->play();
  m_motion->stopped.set(*this, [this](PlayableDirector&) { onComplete.raise(*this); });
}

void ScreenBannerItem::CheckLabelBounds() {
  RectTransform& own = needRect(object());
  // Without this the words would be measured as they were before the new text and place.
  own.layOutNow();
  const float width = Injection::Need<Stage>().size().x, margin = std::ceil(width * 0.02f);
  SceneObject& words = m_motion->object();
  const Rect area = UILayerUtil::CalculateScreenRect(words);
  // Screen units for each unit of the words' own size, needed because the shift is measured on
  // screen but applied to the banner's position.
  const float scale = area.width / std::max(needRect(words).size().x, 1.f);
  // On a screen 1000 wide the margin is 20. Words from 900 to 1010 reach 30 too far, and with a
  // scale of 0.5 the banner moves 60 to the left. Too far left, the first term is negative and
  // moves it right.
  const float beyond = std::min(area.x - margin, 0.f) + std::max(area.x + area.width + margin - width, 0.f);
  own.m_anchoredPosition.x -= beyond / std::max(scale, 0.01f);
}

// Those of another kind make room. The older of two of this kind is used again.
ScreenBannerItem* ScreenBannerController::take(const TemplateOf<ScreenBannerItem>& kind,
                                               const SceneObject& target) {
  std::erase_if(m_currentBanners, [&](const Shown& shown) {
    // The steps after this count on it: the oldest banner is used without a test.
    if (!shown.banner) return true;
    if (shown.target != &target || shown.kind == kind.get()) return false;
    // Removed first, so that a motion stopped by the return cannot reach into the list while it is
    // being filtered.
    shown.banner->onComplete.remove(*this);
    shown.banner->ReturnToPool();
    return true;
  });
  const auto isSame = [&](const Shown& shown) { return shown.target == &target; };
  // One that the next would rise into says it already.
  const bool isSaid = std::ranges::any_of(m_currentBanners, [&](const Shown& shown) {
    return isSame(shown) && shown.banner->m_motion && shown.banner->m_motion->time() < 0.7;
  });
  // Null tells the caller that there is no new banner to fill.
  if (isSaid) return nullptr;
  if (std::ranges::count_if(m_currentBanners, isSame) < 2) {
    return Injection::Need<GenericManagedPool>().Get(kind, object(), false);
  }
  // New entries go to the back, so the first match is the oldest.
  const auto oldest = std::ranges::find_if(m_currentBanners, isSame);
  ScreenBannerItem* banner = oldest->banner.get();
  m_currentBanners.erase(oldest);
  banner->onComplete.remove(*this);
  // Stays off until play has given it its new place.
  banner->object().setActive(false);
  return banner;
}

ScreenBannerItem* ScreenBannerController::show(const TemplateOf<ScreenBannerItem>& kind,
                                               SceneObject& target,
                                               const std::string& message) {
  // Words of the caller's may be no refusal.
  if (message.empty()) Injection::Need<HapticsController>().TriggerHaptic(HapticFeature::BannerError);
  ScreenBannerItem* banner = kind ? take(kind, target) : nullptr;
  if (!banner) return nullptr;
  BaseLayerElement* screen = this;
  // Goes all the way up, so the outermost element counts as the screen; a target below none
  // belongs to the controller.
  for (const SceneObject* at = &target; at; at = at->parent()) {
    if (auto* element = at->find<BaseLayerElement>()) screen = element;
  }
  // Must come before play: a banner without a motion ends inside it, and its listener has to find
  // the entry.
  m_currentBanners.push_back({banner, kind.get(), &target, screen});
  const Rect area = UILayerUtil::CalculateScreenRect(target);
  play(*banner, {area.x + area.width / 2, area.y + area.height / 2}, message);
  return banner;
}

ScreenBannerItem* ScreenBannerController::ShowBannerScreenPosition(const TemplateOf<ScreenBannerItem>& kind,
                                                                   float x,
                                                                   float y,
                                                                   const std::string& message) {
  ScreenBannerItem* banner =
      kind ? Injection::Need<GenericManagedPool>().Get(kind, object(), false) : nullptr;
  if (!banner) return nullptr;
  // Without a target, take passes it over: such banners are neither limited in number nor
  // replaced.
  m_currentBanners.push_back({banner, kind.get(), {}, this});
  play(*banner, {x, y}, message);
  return banner;
}

void ScreenBannerController::update() {
  std::erase_if(m_currentBanners, [this](const Shown& shown) {
    // This relies on the order of the states: Hiding and whatever follows it count as leaving. A
    // screen that is gone counts too.
    const bool isLeft =
        !shown.screen || shown.screen->isToClose() || shown.screen->state() >= UiShowHideState::Hiding;
    if (!isLeft || !shown.banner) return isLeft;
    shown.banner->onComplete.remove(*this);
    shown.banner->ReturnToPool();
    return true;
  });
  // What rises from something at the top stays in sight.
  RectTransform& own = needRect(object());
  const float top = own.rect().y + own.rect().height - m_roomAbove;
  for (const Shown& shown : m_currentBanners) {
    if (!shown.banner->m_motion) continue;
    const Rect words = UILayerUtil::CalculateObjectRect(shown.banner->m_motion->object(), own);
    // With the limit at 900 and words that end at 940, the banner goes down by 40. As the motion
    // goes on, this is measured anew.
    const float beyond = words.y + words.height - top;
    if (beyond > 0) needRect(shown.banner->object()).m_anchoredPosition.y -= beyond;
  }
}

void ScreenBannerController::play(ScreenBannerItem& banner, Vector2 screenPoint, const std::string& message) {
  // An empty message leaves the banner's text untouched.
  if (!message.empty()) banner.object().findBelow<Label>(Inactive::Include)->m_text = message;
  RectTransform& rect = needRect(banner.object());
  rect.m_anchorMin = rect.m_anchorMax = {0.5f, 0.5f};
  rect.m_anchoredPosition = needRect(object()).toLocal(screenPoint);
  // Last among its siblings, it is drawn over the banners already there.
  banner.object().setSiblingIndex(object().children().size());
  banner.object().setActive(true);
  // Added for each showing, hence removed on each way out: here, in take and in update.
  banner.onComplete.add(*this, [this](ScreenBannerItem& done) {
    done.onComplete.remove(*this);
    std::erase_if(m_currentBanners, [&](const Shown& shown) { return shown.banner == &done; });
    done.ReturnToPool();
  });
  banner.Play();
}

void ScreenBannerController::ShowItemRequiredBanner(SceneObject& target, const GameEntityDefinition& item) {
  ScreenBannerItem* banner = show(itemRequiredBanner, target);
  if (banner && banner->m_imageDisplay) banner->m_imageDisplay->SetGameEntity(item);
}

void ScreenBannerController::ShowMessage(SceneObject& target, const std::string& message) {
  // Whoever taps again can still read it.
  const bool isSaid = std::ranges::any_of(m_currentBanners, [&](const Shown& shown) {
    // Compares the words and not the age, so the same message waits for the old one to go, while a
    // different one at the same target goes on to show.
    const Label* words = shown.banner ? shown.banner->object().findBelow<Label>() : nullptr;
    return shown.target == &target && words && words->m_text == message;
  });
  if (!isSaid) show(genericScreenBanner, target, message);
}

}  // namespace mirrowen
