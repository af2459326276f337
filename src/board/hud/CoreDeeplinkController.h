#pragma once

#include <functional>
#include <vector>

#include "board/hud/AbstractCoreDeeplinkItem.h"
#include "content/data/shared/EntrypointDefinitions.h"
#include "foundation/EventDispatcher.h"
#include "foundation/ManagedPool.h"

namespace mirrowen {

// The place of a shortcut, until its template is there and after.
class DeeplinkPlaceholder final : public SceneObjectInstancePlaceholder {
 public:
  static const ComponentType Type;

  using Setup = std::function<void(AbstractCoreDeeplinkItem&)>;

  // What it stands for.
  const Object* target() const { return m_target.get(); }
  // Null while the template is on its way, and when it holds none.
  AbstractCoreDeeplinkItem* deeplinkItem() const;
  float sortOrder() const { return m_sortOrder; }

 protected:
  void OnReturnToPool() override;

 private:
  friend class CoreDeeplinkController;

  Weak<const Object> m_target;
  float m_sortOrder = 0;
};

// On the shell's bus: a shortcut has its template, and is there if it should be.
struct DeeplinkAttachedEvent : IEvent {
  AbstractCoreDeeplinkItem* item = nullptr;
};

// All shortcuts beside the customers of a board. Each stands for one object, and has its place before the
// customers, behind them, or at the left edge, where the customers pass it by. While it is active, they come
// and go as they like.
class CoreDeeplinkController final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_deeplinkContainer, m_staticDeeplinkContainer, m_endOfOrdersDeeplinkContainer;
  TemplateOf<DeeplinkPlaceholder> m_placeholderTemplate, m_endOfOrdersDeeplinkTemplate;
  // Which shortcuts of features the screen has room for.
  bool m_allowLiveOpDeeplinks = true, m_allowTipJarDeeplink = true;

  // One that is there already stays as it is. `setup` runs as soon as its template is there, and has to place
  // the item. Null without a template.
  DeeplinkPlaceholder* AddDeeplink(const Object& target,
                                   const DeeplinkDefinition& definition,
                                   DeeplinkPlaceholder::Setup setup);
  void RemoveDeeplink(const Object& target);
  DeeplinkPlaceholder* GetByTarget(const Object& target) const;
  // By their sort order.
  std::vector<DeeplinkPlaceholder*> GetAllDeeplinks() const;

  // The first of its kind; null for none.
  template <class T>
  T* GetDeepLinkItem() const {
    for (const DeeplinkPlaceholder* placeholder : GetAllDeeplinks()) {
      if (auto* item = dynamic_cast<T*>(placeholder->deeplinkItem())) return item;
    }
    return nullptr;
  }
  template <class T>
  bool IsDeepLinkItemShown() const {
    const T* item = GetDeepLinkItem<T>();
    return item && item->isShown();
  }

  void ActivateDeepLinkItems();
  void DeactivateDeepLinkItems();

 private:
  void onAttached(DeeplinkPlaceholder& placeholder, const DeeplinkPlaceholder::Setup& setup);
  void sort();

  std::vector<Weak<DeeplinkPlaceholder>> m_dynamicItems;
  bool m_activated = false;
};

}  // namespace mirrowen
