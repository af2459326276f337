#pragma once

#include <optional>
#include <string_view>

#include "ui/framework/MoravelUIController.h"
#include "ui/framework/UILayerDefinition.h"

namespace mirrowen {

class MoravelUIGreyOutController;
class MoravelUIHighlightController;
class MoravelUIInputInterceptorController;

// The root of this game's screen, with the layers that only this game has. System popups lie in front of
// everything, also of what is lifted and of what keeps touches away.
class OstrelUIController final : public MoravelUIController {
 public:
  static const ComponentType Type;

  struct Layers {
    static const UILayerDefinition CoreHUD, MetaTopBar, CollectionPackReward, ScreenBanners, Tutorials,
        CutsceneOverlay, SettingsTutorials, MetaRewards, InGameNotifications;
  };

  // The second one darkens the settings too, and stands on a child.
  Weak<MoravelUIHighlightController> m_highlightController, m_settingsHighlightController;

  MoravelUIHighlightController* highlightController() const { return m_highlightController.get(); }
  MoravelUIHighlightController* settingsHighlightController() const {
    return m_settingsHighlightController.get();
  }
  MoravelUIGreyOutController* greyOutController() const;
  MoravelUIInputInterceptorController* inputInterceptor() const;

  // What the game knows of this device's notches. Chosen once.
  UIScreenSettings GetUISettings() const override;
  // The row of content that they are from; empty for none.
  const std::string& screenSettingsId() const { return m_screenSettingsId; }

  // Where more is told about a prize: over the shop, and over what was in a pack.
  const UILayerDefinition& LayerOfDetails() const;

  // Finds what tutorials point at: in a layer the object of a name, and below it another by its path. Steps
  // of the path that are parted by "*" may have anything between them. Null when there is none.
  SceneObject* FindElement(const UILayerDefinition& layer,
                           std::string_view name,
                           std::string_view path) const;
  // The first of that very name below an object, or else the last whose name begins so before the search met
  // its first leaf.
  static SceneObject* FindChildWithNameRecursive(const SceneObject& root, std::string_view name);

 protected:
  void CreateDefaultLayers() override;

 private:
  mutable std::optional<UIScreenSettings> m_selectedScreenSettings;
  mutable std::string m_screenSettingsId;
};

}  // namespace mirrowen
