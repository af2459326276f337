#pragma once

#include <unordered_map>

#include "content/ContentFields.h"
#include "foundation/InstancePlaceholder.h"
#include "ui/injection/InterfaceInjectionManager.h"

namespace mirrowen {

// Beside the placeholder of an injected object: tells its components what they are about.
class InterfaceInjectionContext final : public Component {
 public:
  static const ComponentType Type;

  // Its owner is who wanted the object there.
  UIIdentifiedContentItem* contentItem() const { return m_contentItem.get(); }
  void SetContentItem(UIIdentifiedContentItem* item);
  // Calls at once, and only then, when there is one already.
  template <class Listener>
  void onContentItemSet(const Object& owner, Listener listener) {
    if (m_contentItem) return listener(*this);
    m_onContentItemSet.add(owner, std::move(listener));
  }

 protected:
  void onCreated() override;

 private:
  Weak<UIIdentifiedContentItem> m_contentItem;
  Event<InterfaceInjectionContext&> m_onContentItemSet;
};

// What a component of an injected object is, beside its own class, to learn that.
class IInterfaceInjectedComponent {
 public:
  virtual void InitializeInterfaceInjection(InterfaceInjectionContext& context) = 0;

 protected:
  ~IInterfaceInjectedComponent() = default;
};

// A named place of a screen. What belongs there comes from the shared pool and goes back to it; it may stand
// in for what the place shows otherwise.
class UIIdentifiedContainer final : public Component {
 public:
  static const ComponentType Type;

  CmsItemReference<UIContainerIdentifier> m_place;
  TemplateOf<AbstractInstancePlaceholder> m_placeholderPrefab;
  std::vector<Weak<SceneObject>> m_originalContent;

 protected:
  void onCreated() override;
  void onDestroyed() override;

 private:
  void build();
  void showOriginalContent();
  void handleEnabledChanged(UIIdentifiedContentItem& item);
  void show(UIIdentifiedContentItem& item);

  InterfaceInjectionManager::Items m_availableContent;
  std::unordered_map<const UIIdentifiedContentItem*, Weak<AbstractInstancePlaceholder>> m_placeholders;
};

}  // namespace mirrowen
