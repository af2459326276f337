#pragma once

#include <vector>

#include "engine/assets/Template.h"
#include "engine/canvas/Graphic.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class AssetImage;
class LoadQueue;
class MapUpgradeDefinition;
class MapUpgradeDisplay;
class MapUpgradeOption;
class MapUpgradeSelectionRunner;

// Shows objects of the map by themselves, as they stand in town.
class MapObjectImage final : public Graphic {
 public:
  static const ComponentType Type;

  std::vector<std::string> m_objects;
  // What is seen before that part of the town is there.
  Weak<SceneObject> m_instead;
  // All that an option brings; nothing for null. What the town can't draw by itself has a picture in content,
  // or else that for the option's place among the others.
  void showOption(const MapUpgradeOption* option, int32_t uiIndex = 0);
  void draw(Painter& painter, Vector2 size) override;

 protected:
  void onEnabled() override;

 private:
  Weak<AssetImage> m_icon;
};

// One look that a place can have, to be tapped.
class MapUpgradeOptionDisplay final : public Component {
 public:
  static const ComponentType Type;

  Weak<MapObjectImage> m_baseIcon;
  Weak<SceneObject> m_activeIcon;

  void Configure(MapUpgradeDisplay& display, const MapUpgradeOption& option, int32_t uiIndex);
  void SetSelected(bool selected);
  const MapUpgradeOption* GetUpgradeOption() const { return m_upgradeOption.get(); }
  void OnClick();

 private:
  Weak<MapUpgradeDisplay> m_display;
  Weak<const MapUpgradeOption> m_upgradeOption;
  int32_t m_uiIndex = 0;
};

// Lets the player choose how a place in town looks. The town above it shows each option as soon as it is
// tapped.
class MapUpgradeDisplay final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  Weak<SceneObject> m_button;
  Weak<SceneObject> m_optionContainer;
  // The second is for places with one look that is free; without it, the first is for all.
  TemplateOf<MapUpgradeOptionDisplay> m_optionTemplate, m_optionTemplate_smallUpgrade;

  void Configure(const MapUpgradeDefinition& upgrade,
                 MapUpgradeSelectionRunner& runner,
                 Ref<LoadQueue> loadQueue);
  void SelectByUIIndex(int32_t index);
  void SelectByUpgradeOptionIndex(int32_t option);
  int32_t selectedUIIndex() const { return m_selectedUIIndex; }
  // Places in the upgrade's own list, in which options that the player doesn't have count too.
  int32_t selectedUpgradeOptionIndex() const;
  const MapUpgradeDefinition* upgrade() const { return m_upgrade.get(); }
  void OnClickConfirm();

 private:
  int32_t optionIndexOf(int32_t uiIndex) const;

  std::vector<Weak<MapUpgradeOptionDisplay>> m_optionList;
  Weak<const MapUpgradeDefinition> m_upgrade;
  Weak<MapUpgradeSelectionRunner> m_runner;
  // Holds the pictures for as long as they are seen.
  Ref<LoadQueue> m_loadQueue;
  int32_t m_selectedUIIndex = -1;
};

}  // namespace mirrowen
