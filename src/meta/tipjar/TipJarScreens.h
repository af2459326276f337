#pragma once

#include "board/hud/AbstractCoreDeeplinkItem.h"
#include "engine/assets/Template.h"
#include "meta/hud/FeedbackCells.h"
#include "meta/hud/MetaEntrypointController.h"

namespace mirrowen {

class AssetImage;
class LiveOpsTimer;

// The jar as it is at this moment: how full, how many gems, and how long a full one still waits. Whatever it
// has no part for isn't shown.
class TipJarDisplay final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_amount;
  Weak<ProgressBar> m_fill;
  // Counts for as long as the jar is full.
  Weak<LiveOpsTimer> m_timer;
  // How much must be in it. Once that is reached, the offer comes in its place.
  Weak<Label> m_lockedText;
  Weak<SceneObject> m_offer;
  // A tap there closes its popup while there is nothing to buy.
  Weak<SceneObject> m_beside;
  // One of them is seen: hardly anything in it, half of what fits, nearly all, all.
  Weak<SceneObject> m_empty, m_some, m_most, m_full;
  // The fill from which each of them is.
  float m_someThreshold = 0.5f, m_mostThreshold = 0.75f, m_fullThreshold = 1;

  // Of a template's button, where the jar is one of several offers: leads to its own popup.
  void OnInfoButton();
  void RefreshVisuals();
  TimeSpan GetTimeLeft() const;

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void showFill(float fill);
};

// A mark on the way to a full jar.
class TipJarMilestone final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_goal;
  Weak<SceneObject> m_reached;
};

// Where content has set marks on that way.
class TipJarProgressBar final : public Component {
 public:
  static const ComponentType Type;

  Weak<Label> m_count;
  TemplateOf<TipJarMilestone> m_milestone, m_finalMilestone;

 protected:
  void onEnabled() override;
};

// On the town's screen, while the jar fills.
class TipJarEntrypoint final : public AbstractEntrypointItem {
 public:
  static const ComponentType Type;

  Weak<TipJarDisplay> m_display;

  TimeSpan GetTimeLeft() const override;
  void UpdateViewState() override;
  // The button.
  void OnEntryPointButton();
};

// Beside the customers, once it is full.
class TipJarDeeplink final : public AbstractCoreDeeplinkItem {
 public:
  static const ComponentType Type;

  void ActivateListeners() override;
  bool ShouldBeShown() const override;
  void OnDeeplinkButtonClicked() override;
};

// A customer has tipped: the jar comes in for a moment, and what was given flies to it.
class TipJarFeedbackCell final : public AbstractGameplayFeedbackCell {
 public:
  static const ComponentType Type;

  Weak<AssetImage> m_jar;
  Weak<Label> m_text;

  void Initialise(IFeedbackCellNotifier& owner) override;

 protected:
  void UpdateVisuals() override;
};

}  // namespace mirrowen
