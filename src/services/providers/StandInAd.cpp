#include "services/providers/StandInAd.h"

#include <algorithm>

#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/canvas/Stage.h"
#include "foundation/Injection.h"

namespace mirrowen {

SCREEN_TYPE(StandInAd, Component, (m_time, m_close, m_patience, m_arrived, m_take, m_seconds))

StandInAd* StandInAd::open() {
  auto* assets = Injection::Get<Assets>();
  auto* world = Injection::Get<World>();
  if (!assets || !world) return nullptr;
  const Ref<Object> source = assets->loadNow(guidOfPath("templates/StandInAd"));
  const auto* card = dynamic_cast<const Template*>(source.get());
  if (!card) return nullptr;
  // Above everything, like an ad of others would be.
  SceneObject& screen = world->root().createChild("ad");
  screen.add<Canvas>().m_sortingOrder = 6000;
  screen.add<Panel>().m_style = "shade";
  return card->instantiate(screen).find<StandInAd>();
}

void StandInAd::onCreated() {
  // Popups come in with their layer; this one is in none.
  object().find<Animator>()->setBool("Show", true);
  m_close->clicked.add(*this, [this] {
    closed.raise(m_passed >= m_seconds);
    object().parent()->destroy();
  });
  if (m_take) m_take->clicked.add(*this, [this] { m_close->clicked.raise(); });
  // It closes nothing else meanwhile, and costs nobody the reward.
  Injection::Need<Stage>().back.add(*this, [this] {
    if (m_passed >= m_seconds) m_close->clicked.raise();
  });
}

// The game's own time stands still meanwhile.
void StandInAd::update() {
  m_passed += float(world().time.unscaledDelta);
  m_time->m_value = std::min(1.0f, m_passed / m_seconds);
  const bool isOver = m_passed >= m_seconds;
  setActive(m_patience, !isOver);
  setActive(m_arrived, isOver);
  if (m_take) m_take->object().setActive(isOver);
}

}  // namespace mirrowen
