#include "meta/bubbles/WorldBubblesController.h"

#include <algorithm>

#include "content/data/settings/BubbleSettings.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/bubbles/MapProgressionBubbleController.h"
#include "meta/map/IMapView.h"

namespace mirrowen {

BubbleController* WorldBubblesController::AddBubble(IBubbleOwner& owner, const BubbleDefinition& definition) {
  const Ref<Object> asset = Injection::Need<Assets>().loadNow(assetGuid(definition.m_prefab));
  const auto* look = dynamic_cast<Template*>(asset.get());
  if (!look) return nullptr;
  SceneObject& made = look->instantiate(object());
  auto* bubble = made.find<BubbleController>();
  if (!bubble) {
    made.destroy();
    return nullptr;
  }
  bubble->SetBubbleOwner(owner, definition);
  bubble->Place(this);
  bubble->onClosed.add(*this, [this](BaseLayerElement& closed) {
    std::erase_if(m_allBubbles, [&](const auto& known) { return known.get() == &closed; });
    closed.object().destroy();
  });
  m_allBubbles.emplace_back(bubble);
  // The nearest is drawn last.
  std::erase(m_allBubbles, nullptr);
  std::ranges::stable_sort(
      m_allBubbles, std::greater(), [](const auto& shown) { return shown->targetWorldPosition().z; });
  for (const auto& shown : m_allBubbles) shown->object().setSiblingIndex(object().children().size());
  return bubble;
}

void WorldBubblesController::RemoveBubbles(const IBubbleOwner& owner) {
  for (const auto& bubble : std::vector(m_allBubbles)) {
    if (bubble && bubble->owner() == &owner) bubble->Close();
  }
}

void WorldBubblesController::lateUpdate() {
  const auto& view = Injection::Need<IMapView>();
  if (!isVisible()) return;
  const float away = 1 - view.CalculateZoom(), eased = away * away * (3 - 2 * away);
  for (const auto& bubble : std::vector(m_allBubbles)) {
    if (!bubble) continue;
    if (!bubble->IsOwnerInValidState()) {
      bubble->object().setActive(false);
    } else if (bubble->isVisible()) {
      RectTransform& rect = needRect(bubble->object());
      rect.m_anchorMin = rect.m_anchorMax = {0.5f, 0.5f};
      rect.m_anchoredPosition = needRect(object()).toLocal(view.ToScreen(bubble->targetWorldPosition()));
      const float scale = 1 + (bubble->m_farScale - 1) * eased;
      bubble->object().place.scale = {scale, scale, 1};
      bubble->object().setActive(true);
    }
  }
  keepStoryClear();
}

// Beside the buttons at both edges of the screen, until what it belongs to has gone behind them.
void WorldBubblesController::keepBetweenButtons(float& place, float width) const {
  constexpr float buttons = 160;
  const float behind = std::abs(place) - (needRect(object()).size().x - width) / 2 + buttons;
  if (behind > 0) place -= std::copysign(std::max(std::min(behind, width - behind), 0.f), place);
}

// Where the story goes on can always be seen: whoever else would speak in the same place steps aside.
void WorldBubblesController::keepStoryClear() {
  const auto isStory = [](const auto& bubble) {
    return bubble && bubble->object().activeSelf() &&
           dynamic_cast<MapProgressionBubbleController*>(bubble.get());
  };
  const auto found = std::ranges::find_if(m_allBubbles, isStory);
  if (found == m_allBubbles.end()) return;
  const auto sizeOf = [](const BubbleController& bubble) {
    return needRect(bubble.object()).m_sizeDelta * bubble.object().place.scale.x;
  };
  const BubbleController& story = **found;
  keepBetweenButtons(needRect(story.object()).m_anchoredPosition.x, sizeOf(story).x);
  for (const auto& bubble : m_allBubbles) {
    if (!bubble || bubble.get() == &story) continue;
    Vector2& place = needRect(bubble->object()).m_anchoredPosition;
    const Vector2 away = place - needRect(story.object()).m_anchoredPosition;
    const Vector2 room = (sizeOf(story) + sizeOf(*bubble)) * 0.5f;
    const float wide = room.x - std::abs(away.x), high = room.y - std::abs(away.y);
    // By and by, as the town is zoomed.
    constexpr float soft = 40;
    if (wide > 0 && high > 0) place.x += std::copysign(wide * std::min(high / soft, 1.f), away.x);
  }
}

}  // namespace mirrowen
