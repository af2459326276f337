/*
 * Draws the board's ring and bursts, and sets up text and light for the sequence being shown.
 * ChargeRing and Burst paint from their fields alone; BurstClip moves a burst by writing its
 * progress into m_at and hides it with 0 at the end. MatchChainClip and MergeLightClip ask the
 * director above them for its move when they start, and take the chain count or the merged level
 * from the actions on it.
 */
#include "board/view/BoardGraphics.h"

#include <cmath>
#include <numbers>

#include "board/entities/GameComponents.h"
#include "board/entities/GameEntity.h"
#include "board/entities/MoveActions.h"
#include "board/entities/PlayerMoveEntity.h"
#include "board/items/MergePath.h"
#include "board/view/SimpleSequenceDirector.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "engine/ComponentType.h"
#include "engine/Easing.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Theme.h"
#include "engine/draw/Painter.h"

namespace mirrowen {

// Burst's m_at is not among the named fields: BurstClip sets it while the sequence runs.
COMPONENT_TYPE(ChargeRing, Graphic, (m_fillAmount))
COMPONENT_TYPE(Burst, Graphic, (m_count, m_from, m_to, m_size, m_colors))
COMPONENT_TYPE(BurstClip, TimelineClip, ())
COMPONENT_TYPE(MergeLightClip, TimelineClip, (m_disc))
COMPONENT_TYPE(FloatingTextUIController, Component, (m_title, m_text))
COMPONENT_TYPE(MatchChainClip, TimelineClip, ())

namespace {

// A star with four points.
void spark(Painter& painter, Vector2 at, float radius, Color color) {
  // Sets how slim the star is: with a radius of 22 the inner corners lie 5.72 from the middle on
  // both axes.
  const float waist = radius * 0.26f;
  const Vector2 points[] = {{at.x, at.y - radius},
                            {at.x + waist, at.y - waist},
                            {at.x + radius, at.y},
                            {at.x + waist, at.y + waist},
                            {at.x, at.y + radius},
                            {at.x - waist, at.y + waist},
                            {at.x - radius, at.y},
                            {at.x - waist, at.y - waist}};
  painter.polygon(points, color, radius * 0.06f);
}

}  // namespace

void ChargeRing::draw(Painter& painter, Vector2 size) {
  // The given size only decides where the middle is; the ring itself has fixed measures and does
  // not grow with it.
  const Vector2 middle{size.x / 2, size.y / 2};
  const Theme& theme = Theme::current();
  painter.shadow({middle.x - 20, middle.y - 17, 40, 40}, 20, 8, theme.color("ink/0.38"));
  painter.fill({middle.x - 24, middle.y - 24, 48, 48}, theme.color("white"), 24);
  painter.arc(middle, 14, 9, 0, 0.999f, theme.color("sandDeep"));
  // Capped where the ring behind it ends, so 1 and anything above look equally full. At 0 or below
  // only that ring is seen.
  if (m_fillAmount > 0) painter.arc(middle, 14, 9, 0, std::min(m_fillAmount, 0.999f), theme.color("sea"));
}

void Burst::draw(Painter& painter, Vector2 size) {
  if (m_at <= 0 || m_at >= 1 || m_count <= 0) return;
  const Theme& theme = Theme::current();
  const float way = eased(Ease::OutCubic, m_at);
  // Full size until 0.7, then down in a straight line: at 0.85 half is left.
  const float shrink = m_at < 0.7f ? 1 : (1 - m_at) / 0.3f;
  // The factor for the distance depends on the index alone, so a piece keeps its path from frame
  // to frame. With the default 120 and 300, piece 0 gets 0.7 and ends at 246, while piece 4 gets 1
  // and ends at 300.
  for (int32_t i = 0; i < m_count; ++i) {
    // Not all fly equally far.
    const float reach = m_from + (m_to - m_from) * way * (0.7f + 0.3f * float((i * 5) % 7) / 6);
    // Evenly spread: 18 pieces stand 20 degrees apart, and the 0.07 turns them all by about 4
    // degrees.
    const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(m_count) + 0.07f;
    const Vector2 at{size.x / 2 + std::sin(angle) * reach, size.y / 2 - std::cos(angle) * reach};
    // Multiples of four are even, so the larger ones are sparks and not drops.
    const float radius = m_size * shrink * (i % 4 == 0 ? 1.5f : 1);
    if (i % 2 == 0 || m_colors.empty()) {
      spark(painter, at, radius, theme.color("#FFB627"));
      spark(painter, at, radius * 0.62f, theme.color("white"));
    } else {
      // A drop lies along its line of flight. Pieces 1, 3 and 5 take colours 0, 1 and 2, and the
      // remainder starts the list over when it is shorter.
      painter.line({at.x - std::sin(angle) * radius * 0.5f, at.y + std::cos(angle) * radius * 0.5f},
                   {at.x + std::sin(angle) * radius * 0.5f, at.y - std::cos(angle) * radius * 0.5f},
                   radius * 0.5f,
                   m_colors[size_t(i / 2) % m_colors.size()]);
    }
  }
}

void BurstClip::show(float at) const {
  const SceneObject* object = target();
  if (auto* burst = object ? object->find<Burst>() : nullptr) burst->m_at = at;
}

void FloatingTextUIController::DisplayText(const std::string& title, const std::string& text) const {
  if (m_title) m_title->m_text = title;
  if (m_text) m_text->m_text = text;
  if (auto* animator = object().find<Animator>()) animator->setTrigger("Show");
}

static const PlayerMoveEntity* shownMove(const Component& clip) {
  const auto* director = clip.object().findAbove<SimpleSequenceDirector>();
  return director ? director->ownerEntity() : nullptr;
}

void MatchChainClip::clipStarted() {
  const PlayerMoveEntity* move = shownMove(*this);
  const auto* chain = move ? move->find<MatchChainStartAction>() : nullptr;
  const SceneObject* object = target();
  const auto* words = object ? object->find<FloatingTextUIController>() : nullptr;
  // A chain count of 3 is shown as "×3", with an empty title.
  if (chain && words) words->DisplayText("", "×" + std::to_string(chain->chainCount));
}

void MergeLightClip::clipStarted() {
  const PlayerMoveEntity* move = shownMove(*this);
  const auto* levelUp = move ? move->find<LevelUpAction>() : nullptr;
  const auto* level = levelUp && levelUp->entity ? levelUp->entity->find<MergeLevelComponent>() : nullptr;
  const MergePath* path = level ? level->path.get() : nullptr;
  const int32_t from = path ? path->GetExtraCoinSpawnLevel() : -1;
  // A level is read only when from is not negative, which needs a path and therefore a level. If
  // the path gives 5, levels 5 and up get the disc and full size; level 4 gets 0.6 and no disc, as
  // does a move without a LevelUpAction.
  const bool isGreat = from >= 0 && level->level >= from;
  setActive(m_disc, isGreat);
  const float scale = isGreat ? 1 : 0.6f;
  if (SceneObject* light = target()) light->place.scale = {scale, scale, 1};
}

}  // namespace mirrowen
