/*
 * Keeps one container for each template or asset and takes pooled copies from it. Register finds
 * or makes the container, and Get asks it for an instance, which is null until its SceneObjectPool
 * exists. A template's pool is made at once, an asset's in build(), when its load is done. Each
 * managed pool creates a scene object below the world's root and gives it to its containers as
 * parent.
 */
#include "foundation/ManagedPool.h"

#include "engine/TypeName.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"

namespace mirrowen {

ManagedPoolContainer::ManagedPoolContainer(Ref<const Template> source, SceneObject& parent)
    : m_pool(make<SceneObjectPool>(std::move(source), parent)) {}

ManagedPoolContainer::ManagedPoolContainer(Ref<AssetLoad> load, SceneObject& parent)
    : m_load(std::move(load)), m_parent(&parent) {
  if (m_load->done()) {
    // A load that is done already builds at once and raises no onReady, so callers check IsReady()
    // or isLoading() before they wait for the event.
    build();
  } else {
    m_load->completed.add(*this, [this](AssetLoad&) {
      build();
      // The listeners are moved out before they are told, so they hear this once. They are told
      // after a failed load too.
      std::exchange(onReady, {}).tell(*this);
    });
  }
}

ManagedPoolContainer::~ManagedPoolContainer() = default;

bool ManagedPoolContainer::isLoading() const { return m_load && !m_load->done(); }

void ManagedPoolContainer::build() {
  // The parent is held weakly. If it went away during the load, nothing is built and the container
  // stays unready.
  if (!m_parent) return;
  if (!m_load->succeeded()) return reportFailedLoad(m_load->guid, m_load->error());
  if (Template* source = m_load->source())
    m_pool = make<SceneObjectPool>(Ref<const Template>(source), *m_parent);
  // Where asset and source are the same object, the copies are all there is to give.
  if (m_load->asset() != m_load->source()) m_shared = Ref<Object>(m_load->asset());
}

PooledInstance* ManagedPoolContainer::Get(SceneObject& target, bool activate) {
  if (!m_pool) return nullptr;
  PooledInstance& instance = m_pool->Get();
  instance.object().setParent(target);
  instance.object().setActive(activate);
  return &instance;
}

GenericManagedPool::GenericManagedPool(World& world)
    : m_object(&world.root().createChild("[GenericManagedPool]")) {}

GenericManagedPool::~GenericManagedPool() {
  m_containers.clear();
  if (m_object) m_object->destroy();
}

const Ref<ManagedPoolContainer>& GenericManagedPool::Register(const Ref<const Template>& source) {
  // A new key first gets an empty entry, which the next line fills. The returned reference points
  // into the map: it survives later insertions, but not Dispose().
  Ref<ManagedPoolContainer>& container = m_containers[source.get()];
  if (!container) container = make<ManagedPoolContainer>(source, *m_object);
  return container;
}

// Without an instance, as from a container that is not ready, there is only the error. An instance
// without the wanted part goes back to its pool.
void GenericManagedPool::refuse(const std::type_info& wanted, PooledInstance* instance) {
  Log::Error("Unable to find " + typeName(wanted) + " on pooled instance");
  if (instance) instance->ReturnToPool();
}

static constexpr std::string_view plainPlaceholder = R"({
  "name": "[Pooled] Generic Placeholder",
  "RectTransform": { "anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0] },
  "SceneObjectInstancePlaceholder": {}
})";

AddressableManagedPool::AddressableManagedPool(World& world)
    : m_object(&world.root().createChild("[AddressableManagedPool]")),
      m_placeholders(world),
      m_plainPlaceholder(make<Template>(plainPlaceholder, "")) {}

AddressableManagedPool::~AddressableManagedPool() {
  Dispose();
  if (m_object) m_object->destroy();
}

const Ref<ManagedPoolContainer>& AddressableManagedPool::Register(const Guid& asset) {
  Ref<ManagedPoolContainer>& container = m_containers[asset];
  Assets& assets = Injection::Need<Assets>();
  // One that was missing may have arrived since.
  const bool hasFailed = container && !container->IsReady() && !container->isLoading();
  // A container that is ready or still loading is kept. A failed one is replaced only once the
  // asset exists; until then callers get the failed one again and no new load starts.
  if (!container || (hasFailed && assets.exists(asset))) {
    container = make<ManagedPoolContainer>(assets.load(asset), *m_object);
  }
  return container;
}

void AddressableManagedPool::Dispose() {
  m_containers.clear();
  m_placeholders.Dispose();
}

}  // namespace mirrowen
