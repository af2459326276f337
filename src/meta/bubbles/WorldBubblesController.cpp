#include "meta/bubbles/WorldBubblesController.h"

#include <algorithm>

#include "content/data/settings/BubbleSettings.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/bubbles/MapProgressionBubbleController.h"
#include "meta/hud/MetaHudController.h"
#include "meta/hud/MetaHudTopBarController.h"
#include "meta/map/IMapView.h"
#include "ui/input/UILayerUtil.h"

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
  keepBelowCounters();
  keepBesideButtons();
  keepApart();
}

static Rect areaOf(const BubbleController& bubble) {
  const RectTransform& rect = needRect(bubble.object());
  const Vector2 size = rect.m_sizeDelta * bubble.object().place.scale.x;
  return {rect.m_anchoredPosition.x - size.x / 2, rect.m_anchoredPosition.y, size.x, size.y};
}

static Vector2 middleOf(const Rect& area) { return {area.x + area.width / 2, area.y + area.height / 2}; }

// So far they go by and by, as the town moves.
static constexpr float soft = 40;

// To one side, 1 or -1, of what stands so far away from it.
static void stepAside(BubbleController& bubble, const Rect& other, float side, float distance) {
  const Rect own = areaOf(bubble);
  const float wide = (own.width + other.width) / 2 - distance,
              high = (own.height + other.height) / 2 - std::abs(middleOf(own).y - middleOf(other).y);
  if (wide > 0 && high > 0)
    needRect(bubble.object()).m_anchoredPosition.x += side * wide * std::min(high / soft, 1.f);
}

// Below the counters at the upper edge, until what they belong to has left the screen.
void WorldBubblesController::keepBelowCounters() {
  const auto* counters = Injection::Get<MetaHudTopBarController>();
  if (!counters || !counters->isVisible()) return;
  const Rect area = UILayerUtil::CalculateObjectRect(counters->object(), needRect(object()));
  for (const auto& bubble : m_allBubbles) {
    if (!bubble) continue;
    const Rect own = areaOf(*bubble);
    const float hidden = own.bottom() - area.y, way = area.bottom() - own.y;
    if (hidden > 0 && way > 0)
      needRect(bubble->object()).m_anchoredPosition.y -= hidden * std::min(way / soft, 1.f);
  }
}

// Beside the buttons at the edges of the screen, until what they belong to has gone behind them.
void WorldBubblesController::keepBesideButtons() {
  const auto* hud = Injection::Get<MetaHudController>();
  const auto* buttons = hud ? hud->entryPointController() : nullptr;
  if (!buttons || !buttons->isVisible()) return;
  for (const auto& button : buttons->all()) {
    if (!button) continue;
    const Rect area = UILayerUtil::CalculateObjectRect(button->object(), needRect(object()));
    for (const auto& bubble : m_allBubbles) {
      if (!bubble) continue;
      const float middle = middleOf(area).x;
      stepAside(*bubble, area, middle < 0 ? 1.f : -1.f, std::abs(middleOf(areaOf(*bubble)).x - middle));
    }
  }
}

// Where the story goes on can always be seen, and whoever else would speak in the same place: all step aside
// from the story's bubble, or else to the right.
void WorldBubblesController::keepApart() {
  std::vector<BubbleController*> shown;
  for (const auto& bubble : m_allBubbles) {
    if (bubble && bubble->object().activeSelf()) shown.push_back(bubble.get());
  }
  std::ranges::stable_sort(
      shown, {}, [](const auto* bubble) { return needRect(bubble->object()).m_anchoredPosition.x; });
  auto first = std::ranges::find_if(
      shown, [](auto* bubble) { return dynamic_cast<MapProgressionBubbleController*>(bubble); });
  if (first == shown.end()) first = shown.begin();
  const auto keepClear = [](auto from, auto to, float side) {
    for (auto bubble = from; bubble != to; ++bubble) {
      for (auto before = from; before != bubble; ++before) {
        const Rect other = areaOf(**before);
        stepAside(**bubble, other, side, side * (middleOf(areaOf(**bubble)).x - middleOf(other).x));
      }
    }
  };
  keepClear(first, shown.end(), 1);
  if (first != shown.end()) keepClear(std::make_reverse_iterator(first + 1), shown.rend(), -1);
}

}  // namespace mirrowen
