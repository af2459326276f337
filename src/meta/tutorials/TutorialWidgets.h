#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "foundation/Engine.h"

namespace mirrowen {

class BaseLayerElement;
class OstrelVideoRunner;

// Parts of screens that have to do with lessons. They name them by what is learnt there: "Game-Storage".

// Asks for a lesson when an element of the screen is shown for the first time, or when its owner wants it.
class TutorialUITrigger final : public Component {
 public:
  static const ComponentType Type;

  bool m_manualTrigger = false;
  Weak<BaseLayerElement> m_layerElement;
  std::string m_tutorialIdentifier;

  void TryTriggerTutorial();
  // Its lesson runs.
  bool isTeaching() const;

 protected:
  void onCreated() override;
};

// Shows a badge while one of these is still to come.
class TutorialNotificationUIController final : public Component {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_notificationBadge;
  std::vector<std::string> m_tutorialsToCheck;

 protected:
  void onEnabled() override;
  void onDisabled() override;

 private:
  void UpdateView();
};

// A lesson's film. What leads on from it, "ShowContinue", comes once the film was seen.
class TutorialVideoPlayer final : public Component {
 public:
  static const ComponentType Type;

  Weak<OstrelVideoRunner> m_videoRunner;
  Weak<Animator> m_animator;

 protected:
  void onEnabled() override;
  void onDisabled() override;
};

}  // namespace mirrowen
