/*
 * Runs one show on a stage object of its own below the world's root. Each frame updates the show
 * and then asks whether it is completed; destroying the stage, by completion or by abort, gives
 * the HUD back and shuts the show down. Only a weak reference to the stage is kept, so a finished
 * one needs no deregistration.
 */
#include "meta/MetaPreviewRunner.h"

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "meta/hud/HudVisibilityInterceptor.h"

namespace mirrowen {

COMPONENT_TYPE(MetaPreviewRunner, Component, ())

static Weak<MetaPreviewRunner> s_activeRunner;

MetaPreviewRunner& MetaPreviewRunner::CreateActiveRunner() {
  AbortActiveRunner();
  auto& stage = Injection::Need<World>().root().createChild("preview").add<MetaPreviewRunner>();
  s_activeRunner = &stage;
  return stage;
}

void MetaPreviewRunner::AbortActiveRunner() {
  if (s_activeRunner) s_activeRunner->object().destroy();
  s_activeRunner.reset();
}

bool MetaPreviewRunner::HasActiveRunner() { return bool(s_activeRunner); }

void MetaPreviewRunner::Initialize(const Ref<Object>& completable) {
  m_completable = completable;
  m_interceptor = make<HudVisibilityInterceptor>("MetaPreviewRunner");
  m_interceptor->Enable();
}

void MetaPreviewRunner::update() {
  // Holds the show through this frame, as its Update may abort the stage, which lets go of the
  // member.
  const Ref<Object> shown = m_completable;
  if (auto* updatable = dynamic_cast<IMetaUpdatable*>(shown.get())) updatable->Update();
  const auto* completable = dynamic_cast<const IMetaCompletable*>(shown.get());
  // A stage without anything completable ends at its first update.
  if (!completable || completable->IsCompleted()) object().destroy();
}

void MetaPreviewRunner::onDestroyed() {
  if (m_interceptor) m_interceptor->Disable();
  const Ref<Object> shown = std::exchange(m_completable, nullptr);
  if (auto* shutdown = dynamic_cast<IMetaShutdown*>(shown.get())) shutdown->Shutdown();
}

}  // namespace mirrowen
