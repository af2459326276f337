#pragma once

#include <unordered_map>

#include "engine/Guid.h"
#include "foundation/InjectionContext.h"
#include "foundation/InstancePlaceholder.h"

namespace mirrowen {

// Everything that one template or one asset gives: copies of it, and, for a picture, also the picture itself.
// What comes from an asset is ready once that is loaded.
class ManagedPoolContainer : public Object {
 public:
  ManagedPoolContainer(Ref<const Template> source, SceneObject& parent);
  ManagedPoolContainer(Ref<AssetLoad> load, SceneObject& parent);
  ~ManagedPoolContainer() override;

  // Raised once, when the container is ready or its load has failed.
  Event<ManagedPoolContainer&> onReady;

  bool IsReady() const { return m_pool || m_shared; }
  bool isLoading() const;
  // Null while the container is not ready.
  PooledInstance* Get(SceneObject& target, bool activate = true);
  // The asset, where all share it.
  Object* shared() const { return m_shared.get(); }

 private:
  void build();

  Ref<AssetLoad> m_load;
  Weak<SceneObject> m_parent;
  Ref<SceneObjectPool> m_pool;
  Ref<Object> m_shared;
};

// Hands out copies of the templates that screens carry along: cells of lists, rewards that fly.
class GenericManagedPool : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  explicit GenericManagedPool(World& world);
  ~GenericManagedPool() override;

  // Null, with an error, when the template's object has no T.
  template <class T>
  T* Get(const TemplateOf<T>& source, SceneObject& parent, bool activate = true) {
    return partOf<T>(Register(source)->Get(parent, activate));
  }
  const Ref<ManagedPoolContainer>& Register(const Ref<const Template>& source);

  // Destroys all that nobody uses. What is in use stays where it is.
  void Dispose() { m_containers.clear(); }

 private:
  friend class AddressableManagedPool;

  template <class T>
  static T* partOf(PooledInstance* instance) {
    T* part = instance ? instance->object().find<T>() : nullptr;
    if (!part) refuse(typeid(T), instance);
    return part;
  }
  static void refuse(const std::type_info& wanted, PooledInstance* instance);

  Weak<SceneObject> m_object;
  std::unordered_map<const Object*, Ref<ManagedPoolContainer>> m_containers;
};

// Hands out what assets give. Each is loaded when somebody first wants it, and stays until Dispose. A
// placeholder holds the place of what is still on its way.
class AddressableManagedPool : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  explicit AddressableManagedPool(World& world);
  ~AddressableManagedPool() override;

  // Null, with an error, when the asset is not there yet or its object has no T.
  template <class T>
  T* Get(const Guid& asset, SceneObject& parent, bool activate = true) {
    return GenericManagedPool::partOf<T>(Register(asset)->Get(parent, activate));
  }
  const Ref<ManagedPoolContainer>& Register(const Guid& asset);

  // Lets a placeholder show what the asset gives, now or as soon as it is loaded.
  void LinkPlaceholder(const Guid& asset, AbstractInstancePlaceholder& placeholder) {
    placeholder.Link(*Register(asset));
  }
  // The same with a new placeholder below `target`, made from a template.
  template <class T>
  T* GetPlaceholder(const Guid& asset, const TemplateOf<T>& source, SceneObject& target) {
    T* made = m_placeholders.Get(source, target);
    auto* placeholder = made ? made->object().template find<AbstractInstancePlaceholder>() : nullptr;
    if (placeholder) LinkPlaceholder(asset, *placeholder);
    return made;
  }

  // A plain one, which fills the target.
  SceneObjectInstancePlaceholder* GetPlaceholder(const Guid& asset, SceneObject& target) {
    return GetPlaceholder(asset, m_plainPlaceholder, target);
  }

  void Dispose();

 private:
  Weak<SceneObject> m_object;
  GenericManagedPool m_placeholders;
  const TemplateOf<SceneObjectInstancePlaceholder> m_plainPlaceholder;
  std::unordered_map<Guid, Ref<ManagedPoolContainer>> m_containers;
};

}  // namespace mirrowen
