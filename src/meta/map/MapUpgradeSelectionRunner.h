#pragma once

#include <vector>

#include "engine/Event.h"
#include "foundation/EventDispatcher.h"
#include "meta/MetaUpdateExecutor.h"

namespace mirrowen {

class LoadQueue;
class MapUpgradeDefinition;
class MapUpgradeDisplay;

// On the meta game's bus: another option of a place is seen.
struct MetaUpgradeSelectionChangedEvent : IEvent {};
namespace GameEvents {
struct MetaUpgradeRunnerActivatedEvent : IEvent {};
struct MetaUpgradeRunnerCompleteEvent : IEvent {};
}  // namespace GameEvents

enum class SelectionMode : int32_t { Never, MultipleOptions, DebugAlways };

// Changes how a place in town looks. It loads what the options need, shows one after the other on the map,
// and asks the player where there is a choice. Recording the choice is up to its caller:
//
//   runner->Configure(upgrade, SelectionMode::MultipleOptions, true, -1);
//   runner->SetupUILoad();
//   runner->SetupSceneLoadAll();
//   runner->Start(before, -1);
class MapUpgradeSelectionRunner final : public Object, public IMetaCompletable, public IMetaShutdown {
 public:
  ~MapUpgradeSelectionRunner() override;

  Event<> m_onActivate;
  Event<MapUpgradeDefinition&, int32_t> m_onSelectionConfirmed;

  // An index of -1 keeps the option that is shown first.
  void Configure(MapUpgradeDefinition& upgrade, SelectionMode mode, bool moveCamera, int32_t selectedIndex);
  void SetupUILoad();
  void SetupSceneLoadAll();
  void SetupSceneLoadSingle(int32_t option);
  // Shows one option, or with -1 none, and confirms the other where nobody is asked.
  void Start(int32_t initialSelectedIndex, int32_t confirmedSelection);
  void SetOptionVisible(int32_t option, bool animate);
  void SetConfirmedUpgradeVisible(bool visible, bool animate) {
    SetOptionVisible(visible ? m_confirmedIndex : m_initialSelectedIndex, animate);
  }
  void OnConfirmSelection(int32_t option);
  // The player turns to another place before they have chosen for this one.
  void ChangeUpgrade(MapUpgradeDefinition& upgrade);
  void Cleanup();

  MapUpgradeDefinition* upgrade() const { return m_upgradeDefinition.get(); }
  // -1 while nobody is asked.
  int32_t GetSelectedOptionIndex() const;
  int32_t GetInitialIndex() const { return m_initialSelectedIndex; }
  // The popup asks about this place, and nothing is being loaded.
  bool isChoosing() const;

  bool IsCompleted() const override { return m_completed; }
  void Shutdown() override { Cleanup(); }
  void Abort() override {}

 private:
  void startLoads();
  void activate();
  void showSelector();

  Weak<MapUpgradeDefinition> m_upgradeDefinition;
  SelectionMode m_selectionMode = SelectionMode::Never;
  bool m_doSelection = false, m_moveCamera = false, m_completed = false;
  int32_t m_initialSelectedIndex = 0, m_confirmedIndex = 0, m_shownIndex = -1;
  Ref<LoadQueue> m_sceneLoadQueue, m_uiLoadQueue;
  Weak<MapUpgradeDisplay> m_upgradePopUp;
};

}  // namespace mirrowen
