#pragma once

#include "meta/hud/HudShowInterceptors.h"
#include "meta/hud/MetaEntrypointController.h"
#include "ui/effects/FlyTargets.h"
#include "ui/framework/AnimatedLayerElement.h"

namespace mirrowen {

class AssetImage;
class StoryCustomerOrderDefinition;

// The base of the HUD's buttons. They act only while they are there.
class MetaHudButton : public AnimatedLayerElement {
 public:
  static const ComponentType Type;

  // The feature without which there is no such button; empty for one that is always there.
  std::string m_feature;
  // It goes once that has come to its end.
  ContentPath m_endsWith = ContentPath::None;
  // How much of that it does by itself.
  AutomaticAction m_automatically = AutomaticAction::ShowAndHide;

 protected:
  void DoPlace() override;
  void DoShow() override;
  void DoHide() override;
  virtual void OnButtonPressed() {}

 private:
  std::vector<Ref<Object>> m_interceptors;
};

// Opens the board. What was given for the board flies here, and a badge tells that something waits there.
class MetaHudPlayButton final : public MetaHudButton, public IFlyTarget {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_pendingRewardsBreadcrumb;
  Weak<Animator> m_animator;
  Weak<SceneObject> m_flyTarget;

  SceneObject& GetTarget() override;
  void OnItemComplete() override;
  // It stays until all has landed.
  void OnSequenceStart() override;
  void OnRewardFlyQueueItemComplete() override;

  void Show() override;
  void Hide() override;

 protected:
  void DoShow() override;
  void OnButtonPressed() override;

 private:
  void ShowPendingRewardsBreadcrumb();

  bool m_blockHiding = false, m_queuedHide = false;
};

// Goes on with the story. Its badge shines as soon as the next task can be paid.
class MetaHudStoryProgressButton final : public MetaHudButton {
 public:
  static const ComponentType Type;

  Weak<Animator> m_animator;
  Weak<SceneObject> m_badge;
  // Lies on something that is there with it.
  Weak<Label> m_savings;

  void UpdateState();

 protected:
  void DoShow() override;
  void OnButtonPressed() override;
};

// For a date that the player has; what it leads to, its template says.
class MetaHudAppointmentButton final : public MetaHudButton {
 public:
  static const ComponentType Type;
};

// How many of something a level asks for, beside its picture.
class MetaLevelGoalController final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_imageHolder;
  Weak<Label> m_counterText;

  void SetCount(int32_t count);
};

class MetaHudSettingsButton final : public MetaHudButton {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_breadcrumb;

 protected:
  void DoShow() override;
  void OnButtonPressed() override;

 private:
  void OnBreadcrumbUpdate();
};

// To the bank. Its badge tells of offers that the player hasn't looked at. There is none while nothing is
// sold.
class MetaHudShopButton final : public MetaHudButton, public IUiShowHideInterceptor {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_breadcrumb;

  // Boards that are played on their own have no bank.
  bool CanShow(IUiShowHide&) override;

 protected:
  void DoPlace() override;
  void DoShow() override;
  void OnButtonPressed() override;

 private:
  void CheckIfShouldShowBreadcrumb();
};

// Beside the place of a story's customer: they are glad to be there.
class StoryCustomerPlaceholderAnimator final : public Component {
 public:
  static const ComponentType Type;

 protected:
  void onEnabled() override;
};

// On the button of whoever of the story waits: calls the player only while there is a place for them at the
// board.
class StoryCustomerAlert final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_badge;

 protected:
  void onEnabled() override;
  void onDisabled() override { stopListening(); }

 private:
  void showAlert();
};

// Somebody of the story who would like to order something. Stands among the entry points.
class MetaHudStoryCustomerButton final : public AbstractEntrypointItem {
 public:
  static const ComponentType Type;

  Weak<AssetImage> m_portrait;

  void Initialize(const StoryCustomerOrderDefinition& definition);
  bool HasAlertToShow() const override { return true; }
  // They wait: events stand before them.
  TimeSpan GetTimeLeft() const override { return TimeSpan::max(); }
  // The button.
  void OnClick();

 protected:
  void OnReturnToPool() override { m_definition.reset(); }

 private:
  Weak<const StoryCustomerOrderDefinition> m_definition;
};

}  // namespace mirrowen
