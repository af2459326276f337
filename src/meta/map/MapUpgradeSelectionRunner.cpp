/*
 * Takes one place in town through a change of look: load the scenes, show an option, ask or
 * confirm, tidy up. A caller runs Configure, the Setup methods it needs and then Start; from there
 * the load queues call each other and end in activate, which opens the popup or confirms at once.
 * m_shownIndex outlives each step, so that scenes arriving late take on the same look.
 * ChangeUpgrade sends another place down the same path.
 */
#include "meta/map/MapUpgradeSelectionRunner.h"

#include <algorithm>
#include <cmath>

#include "content/CMSService.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/settings/MetaModuleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/MetaBus.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapProjection.h"
#include "meta/map/MapUpgradeDisplay.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/story/MapUpgradeManager.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

MapUpgradeSelectionRunner::~MapUpgradeSelectionRunner() = default;

void MapUpgradeSelectionRunner::Configure(MapUpgradeDefinition& upgrade,
                                          SelectionMode mode,
                                          bool moveCamera,
                                          int32_t selectedIndex) {
  m_upgradeDefinition = &upgrade;
  m_selectionMode = mode;
  // Never leaves this false, so activate confirms without asking. MultipleOptions needs two
  // available variants: three options with one of them owned are not asked about.
  m_doSelection = mode == SelectionMode::DebugAlways ||
                  (mode == SelectionMode::MultipleOptions && GetAvailableVariants(upgrade).size() > 1);
  m_moveCamera = moveCamera;
  // Matters to SetupSceneLoadAll, which loads this option even if it isn't owned; Start sets the
  // index anew.
  if (selectedIndex != -1) m_initialSelectedIndex = selectedIndex;
}

void MapUpgradeSelectionRunner::SetupUILoad() {
  if (!m_doSelection) return;
  m_uiLoadQueue = make<LoadQueue>();
  AddSelectorUIToLoadQueue(*m_upgradeDefinition, *m_uiLoadQueue);
}

void MapUpgradeSelectionRunner::SetupSceneLoadAll() {
  m_sceneLoadQueue = make<LoadQueue>();
  AddAllScenesToLoadQueue(*m_upgradeDefinition, *m_sceneLoadQueue, false, m_initialSelectedIndex);
}

void MapUpgradeSelectionRunner::SetupSceneLoadSingle(int32_t option) {
  std::vector<int32_t> options{option};
  const int32_t previous =
      Injection::Need<MapUpgradeManager>().GetPreviousSelectionForUpgrade(*m_upgradeDefinition);
  // The look before is loaded too, so that the map can switch between both. Option 2 after 0
  // queues the scenes of 2 and 0; after 2 or a negative index, just those of 2.
  if (previous >= 0 && previous != option) options.push_back(previous);
  m_sceneLoadQueue = make<LoadQueue>();
  AddSelectedOptionScenesToLoadQueue(*m_upgradeDefinition, *m_sceneLoadQueue, options, false);
}

void MapUpgradeSelectionRunner::Start(int32_t initialSelectedIndex, int32_t confirmedSelection) {
  m_initialSelectedIndex = initialSelectedIndex;
  m_confirmedIndex = confirmedSelection;
  // Comes before the loads because it sets m_shownIndex, which the handler below reads whenever a
  // scene arrives. A later SetOptionVisible therefore counts for scenes still on their way.
  SetOptionVisible(m_initialSelectedIndex, false);
  // What is loaded meanwhile comes as the player has it.
  auto& scenes = Injection::Need<MapManager>().sceneIndex();
  scenes.onMapSceneLoaded.set(*this, [this](MapScene&) {
    if (m_upgradeDefinition) ShowUpgradeOption(*m_upgradeDefinition, m_shownIndex, false);
  });
  startLoads();
}

// The scenes first, then what asks about them.
void MapUpgradeSelectionRunner::startLoads() {
  // Each call starts at most one queue and leaves; its completion calls this again, which passes
  // over what is loaded. With nothing to load, activate runs while still inside Start.
  for (Ref<LoadQueue>* queue : {&m_sceneLoadQueue, &m_uiLoadQueue}) {
    if (!*queue || (*queue)->empty() || (*queue)->isLoaded()) continue;
    (*queue)->ignoreFailedItems = true;
    (*queue)->onComplete.add(*this, [this](AbstractQueueItem&) { startLoads(); });
    return (*queue)->Start();
  }
  activate();
}

void MapUpgradeSelectionRunner::SetOptionVisible(int32_t option, bool animate) {
  if (!m_upgradeDefinition) return;
  m_shownIndex = option;
  ShowUpgradeOption(*m_upgradeDefinition, option, animate);
  tellMeta(MetaUpgradeSelectionChangedEvent());
}

// Mina sails away once her hull is painted: what can't be seen from the usual place is looked at where it
// lies now.
static Vector3 placeToLookAt(const MapUpgradeDefinition& upgrade, Vector2 view) {
  auto& picture = Injection::Need<MapPicture>();
  const Vector2 usual = MapProjection::ToCanvas(upgrade.m_activeCameraPosition);
  // The first shown object more than half a view away sideways wins. With a view 1000 wide and the
  // usual place at x 300, an object centred at 900 is followed, one at 700 is not.
  for (const auto& object : upgrade.m_colliderList) {
    if (!picture.isShown(object.rowId())) continue;
    const Rect area = picture.areaOf(object.rowId());
    const Vector2 now{area.x + area.width / 2, area.y + area.height / 2};
    // In the middle of what the choices leave free: they cover the lower quarter.
    if (area.width > 0 && std::abs(now.x - usual.x) > view.x / 2)
      return MapProjection::ToPlace(now - Vector2{0, view.y / 8});
  }
  return upgrade.m_activeCameraPosition;
}

// Its author may still have to say from where it is seen.
static bool isWithoutView(const MapUpgradeDefinition& upgrade) {
  // Within 0.1 of the origin counts as not set: (0.05, 0, 0) gives 0.0025, below the squared
  // limit.
  const Vector3 view = upgrade.m_activeCameraPosition;
  return view.x * view.x + view.y * view.y + view.z * view.z <= 0.01f;
}

void MapUpgradeSelectionRunner::activate() {
  // The popup may still be on its way out, from the place before.
  if (m_upgradePopUp && m_upgradePopUp->isVisible() && !m_upgradePopUp->isShown()) {
    // The handler takes itself off before trying again, or the next hiding of the popup would
    // activate once more.
    m_upgradePopUp->onHidden.add(*this, [this](IUiShowHide&) {
      if (m_upgradePopUp) m_upgradePopUp->onHidden.remove(*this);
      activate();
    });
    return;
  }
  // Confirming raises an event whose handlers may let go of the last reference to this runner, and
  // the lines below still use its members.
  const Ref<MapUpgradeSelectionRunner> alive(this);
  // ChangeUpgrade passes -1 as the confirmed index, which becomes option 0 here. Where nobody is
  // asked, the confirmation is raised in this step, before the activation events below.
  m_doSelection ? showSelector() : OnConfirmSelection(std::max(m_confirmedIndex, 0));
  auto& camera = Injection::Need<MapCamera>();
  const bool isTrial = m_selectionMode == SelectionMode::DebugAlways;
  constexpr float nearestOfTrials = 5;
  if (m_moveCamera && isTrial) camera.SetMinDistance(nearestOfTrials);
  if (m_moveCamera && m_upgradeDefinition && !(isTrial && isWithoutView(*m_upgradeDefinition))) {
    constexpr float speed = 10;
    const float distance = camera.GetDistanceFromZoomFactor(0);
    camera.MoveToLookAtAndDistance(
        placeToLookAt(*m_upgradeDefinition, camera.viewSize(distance)), distance, speed, false);
  }
  tellMeta(GameEvents::MetaUpgradeRunnerActivatedEvent());
  m_onActivate.raise();
}

void MapUpgradeSelectionRunner::showSelector() {
  if (!m_upgradePopUp) {
    const Ref<Object> source =
        Injection::Need<Assets>().loadNow(assetGuid(CMS::settings()->m_metaModule->m_mapUpgradePopUp));
    auto& screen = Injection::Need<OstrelUIController>();
    const auto* const popup = dynamic_cast<const Template*>(source.get());
    // Without a usable popup nobody can be asked, so the option shown first is confirmed, or
    // option 0 where there was none. The caller still gets its answer.
    if (!popup) return OnConfirmSelection(std::max(m_initialSelectedIndex, 0));
    m_upgradePopUp = popup->instantiate(screen.object()).find<MapUpgradeDisplay>();
    if (!m_upgradePopUp) return OnConfirmSelection(std::max(m_initialSelectedIndex, 0));
    m_upgradePopUp->allowTapThrough = true;
    m_upgradePopUp->m_destroyOnClose = true;  // it holds the pictures of what could be chosen
    screen.AddElement(DefaultLayers::Background, *m_upgradePopUp);
  }
  m_upgradePopUp->Configure(*m_upgradeDefinition, *this, m_uiLoadQueue);
  if (m_initialSelectedIndex >= 0) m_upgradePopUp->SelectByUpgradeOptionIndex(m_initialSelectedIndex);
  m_upgradePopUp->Show();
}

void MapUpgradeSelectionRunner::OnConfirmSelection(int32_t option) {
  const Ref<MapUpgradeSelectionRunner> alive(this);
  stopListening();
  if (m_upgradePopUp) m_upgradePopUp->Hide();
  // Index and flag are set before the event, so that its handlers find the runner completed and
  // SetConfirmedUpgradeVisible works with the new choice.
  m_confirmedIndex = option;
  m_completed = true;
  if (m_doSelection && m_upgradeDefinition) CelebrateUpgradeOption(*m_upgradeDefinition, option);
  if (m_upgradeDefinition) m_onSelectionConfirmed.raise(*m_upgradeDefinition, option);
}

int32_t MapUpgradeSelectionRunner::GetSelectedOptionIndex() const {
  return m_upgradePopUp ? m_upgradePopUp->selectedUpgradeOptionIndex() : -1;
}

bool MapUpgradeSelectionRunner::isChoosing() const {
  // After ChangeUpgrade the popup keeps the earlier place until showSelector configures it; the
  // comparison gives false for that time.
  return m_upgradePopUp && m_upgradePopUp->isShown() &&
         m_upgradePopUp->upgrade() == m_upgradeDefinition.get();
}

void MapUpgradeSelectionRunner::ChangeUpgrade(MapUpgradeDefinition& upgrade) {
  // UnloadUnusedScenes drops what is hidden, so the option last looked at goes on the map first
  // and its scenes stay. Both steps need the old definition and must come before it is replaced.
  SetOptionVisible(GetSelectedOptionIndex(), false);
  if (m_upgradeDefinition) UnloadUnusedScenes(*m_upgradeDefinition);
  if (m_upgradePopUp) m_upgradePopUp->Hide();
  const auto& manager = Injection::Need<MapUpgradeManager>();
  m_upgradeDefinition = &upgrade;
  m_initialSelectedIndex = manager.LookupSelectedIndexForUpgrade(upgrade);
  SetupSceneLoadAll();
  SetupUILoad();
  Start(m_initialSelectedIndex, -1);
}

void MapUpgradeSelectionRunner::Cleanup() {
  stopListening();
  if (m_upgradePopUp) m_upgradePopUp->Close();
  m_upgradePopUp = {};
  // What is shown at this moment stays and the rest goes, so the option that is to remain has to
  // be made visible before Cleanup.
  if (m_upgradeDefinition) UnloadUnusedScenes(*m_upgradeDefinition);
  tellMeta(GameEvents::MetaUpgradeRunnerCompleteEvent());
}

}  // namespace mirrowen
