#pragma once

#include "foundation/InjectionContext.h"
#include "meta/hud/HudElement.h"
#include "meta/hud/MetaEntrypointController.h"
#include "meta/hud/MetaHudButtons.h"
#include "meta/hud/PopupHudHider.h"

namespace mirrowen {

class EntrypointDefinition;
class StoryCustomerOrderDefinition;

// What lies over the town: the way to the board, the story, and all entry points. It hides behind popups.
class MetaHudController final : public HudElement {
 public:
  static const ComponentType Type;
  static constexpr InjectionContext Context = InjectionContext::Meta;

  Weak<MetaHudPlayButton> m_playButton;
  Weak<MetaHudStoryProgressButton> m_storyProgressButton;
  Weak<MetaEntrypointController> m_entryPointController;
  // Those that come with it; all when empty.
  std::vector<Weak<BaseLayerElement>> m_defaultShownElements;

  MetaHudPlayButton* playButton() const { return m_playButton.get(); }
  MetaHudStoryProgressButton* storyProgressButton() const { return m_storyProgressButton.get(); }
  MetaEntrypointController* entryPointController() const { return m_entryPointController.get(); }
  // The element is there, and holds something.
  static bool IsShowingItems(const BaseLayerElement& element);

 protected:
  void DoPlace() override;
  void DoShow() override;
  void DoCompleteHide() override;
  std::vector<Weak<BaseLayerElement>> shownChildren() const override {
    return m_defaultShownElements.empty() ? children() : m_defaultShownElements;
  }

 private:
  void OnPendingOrdersChanged();
  void OnLiveopsUpdated();
  void UpdateEndOfContentEntrypoint();
  void UpdateInboxEntrypoint();
  void UpdateCollectionEntrypoint();
  void UpdateTipJarEntrypoint();
  void UpdateDailyQuestEntrypoint();
  void setEntryPoint(const EntrypointDefinition* definition, bool isWanted);

  Object m_changes;  // in whose name it listens while it is shown
  Ref<PopupHudHider> m_uiHider;
  std::vector<Weak<EntrypointPlaceholder>> m_liveOps;
  std::vector<Weak<const StoryCustomerOrderDefinition>> m_storyCustomers;
};

}  // namespace mirrowen
