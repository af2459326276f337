#pragma once

#include <functional>

#include "content/data/shared/EntrypointDefinitions.h"
#include "engine/Time.h"
#include "foundation/InstancePlaceholder.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

class AbstractStorePlacementDefinition;
class EntrypointPlaceholder;

// What an entry point's template carries: knows how much news there is, and how long it is open. Pooled.
class AbstractEntrypointItem : public PooledInstance {
 public:
  static const ComponentType Type;

  virtual int32_t GetBreadcrumbNumber() const { return 0; }
  virtual TimeSpan GetTimeLeft() const { return {}; }
  virtual void Initialise() {}
  virtual void UpdateViewState() {}
  virtual bool HasAlertToShow() const { return false; }

 protected:
  void OnReturnToPool() override { stopListening(); }
};

// The place of an entry point on the HUD, until its template is there and after.
class EntrypointPlaceholder final : public SceneObjectInstancePlaceholder {
 public:
  static const ComponentType Type;

  using Setup = std::function<void(EntrypointPlaceholder&)>;

  // Null while the template is on its way, and when it has none.
  AbstractEntrypointItem* entrypointItem() const;
  // What it stands for.
  const Object* target() const { return m_target.get(); }
  EntrypointLocation location() const { return m_location; }
  const AbstractStorePlacementDefinition* placement() const { return m_placement; }

 protected:
  void OnReturnToPool() override;

 private:
  friend class MetaEntrypointController;

  Weak<const Object> m_target;
  Guid m_look;  // its template
  EntrypointLocation m_location = EntrypointLocation::TopRightVertical;
  const AbstractStorePlacementDefinition* m_placement = nullptr;
};

// Where the offers of a placement of the store stand; by its name in content.
struct EntrypointPlacementMapping {
  std::string m_entrypointPlacement;
  Weak<SceneObject> m_placementParent;
};

// The small buttons along the sides of the town's screen: events, offers, letters, customers of the story.
// Each stands for one object. Those with the most news stand on top, then those that close soonest: so the
// player finds them when they come back from a board, and where they are they stay until one comes or goes.
// Without any it is not there.
class MetaEntrypointController final : public AnimatedLayerElement, public IUiShowHideInterceptor {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_topLeftVertical, m_topRightVertical, m_bottomLeftVertical, m_bottomLeftHorizontal;
  std::vector<EntrypointPlacementMapping> m_entrypointPlacementMapping;
  TemplateOf<EntrypointPlaceholder> m_placeholderTemplate;

  // Added, or removed.
  Event<EntrypointPlaceholder&> onEntryPointChange;

  // One that is there already stays as it is. `setup` runs as soon as its template is there. Null without a
  // template.
  EntrypointPlaceholder* ShowEntryPoint(EntrypointLocation location,
                                        const Object& target,
                                        const Guid& source,
                                        EntrypointPlaceholder::Setup setup = {});
  // Beside the others of its placement, or at the upper left where that has no place of its own.
  EntrypointPlaceholder* ShowEntryPoint(const AbstractStorePlacementDefinition& placement,
                                        const Object& target,
                                        const Guid& source,
                                        EntrypointPlaceholder::Setup setup = {});
  // By the placement's name. Null, with an error, for one that content doesn't have.
  EntrypointPlaceholder* ShowEntryPoint(const std::string& placement,
                                        const Object& target,
                                        const Guid& source,
                                        EntrypointPlaceholder::Setup setup = {});
  void RemoveEntryPoint(const Object& target);
  void RemoveEntryPoint(EntrypointPlaceholder& entrypoint);
  EntrypointPlaceholder* GetByTarget(const Object& target) const;
  const std::vector<Weak<EntrypointPlaceholder>>& all() const { return m_allItems; }
  void MoveEntrypointToTop(EntrypointPlaceholder& entrypoint);
  void ScrollEntrypointListToTop(EntrypointLocation location);

  bool CanShow(IUiShowHide&) override { return !m_allItems.empty(); }

 protected:
  void DoPlace() override;
  void onDestroyed() override;

 private:
  SceneObject& container(EntrypointLocation location) const;
  SceneObject& container(const AbstractStorePlacementDefinition& placement) const;
  EntrypointPlaceholder* add(SceneObject& container,
                             EntrypointLocation location,
                             const AbstractStorePlacementDefinition* placement,
                             const Object& target,
                             const Guid& source,
                             EntrypointPlaceholder::Setup setup);
  void SortEntrypoints();

  std::vector<Weak<EntrypointPlaceholder>> m_allItems;
};

}  // namespace mirrowen
