/*
 * Runs one preview of a decoration, from loading it to giving the town back. Configure chooses
 * which option to show and which to restore, and fills the load queue. Start shows the option,
 * hides the board and the store, and opens the popup once the queue is complete. The popup answers
 * through OnConfirmSelection or OnCancel, which raise events for the runner's owner; the owner
 * then has to call Cleanup. m_itemBought tells Cleanup whether the old look must come back.
 */
#include "meta/map/MetaItemPreviewRunner.h"

#include "board/grid/GameplayGridController.h"
#include "board/grid/IGridHandler.h"
#include "board/screen/GameplayScreenController.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "engine/audio/Audio.h"
#include "foundation/Injection.h"
#include "foundation/LoadQueue.h"
#include "foundation/Log.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapManager.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapUpgradeToggles.h"
#include "meta/map/MetaItemPreviewDisplayPopup.h"
#include "meta/story/MapUpgradeManager.h"
#include "ui/framework/BaseUILayer.h"
#include "ui/framework/OstrelUIController.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

MetaItemPreviewData MetaItemPreviewData::Of(const ShopItemDefinitionUpgradeOption& shopItem,
                                            const Guid& popup,
                                            const std::string& trackingSource) {
  MetaItemPreviewData data;
  data.shopItem = &shopItem;
  data.itemName = Loc::Translate(shopItem.m_name);
  data.previewDisplayTemplate = popup;
  data.trackingSource = trackingSource;
  data.trackingItemName = shopItem.id();
  return data;
}

MetaItemPreviewRunner::~MetaItemPreviewRunner() = default;

void MetaItemPreviewRunner::Configure(const MetaItemPreviewData& data) {
  m_previewData = data;
  m_upgradeDefinition = data.shopItem ? data.shopItem->m_upgrade.value() : nullptr;
  m_itemBought = false;
  // Start finds the definition missing and cancels, so it doesn't reach the load queue that wasn't
  // made here.
  if (!m_upgradeDefinition) return Log::Error("There is no place in town for " + data.trackingItemName);
  // If the previous selection is 1 and the prize is option 2, a given prize starts with 1 and
  // lookThere changes it to 2. For a preview that isn't given, 2 is shown from the start.
  auto& upgrades = Injection::Need<MapUpgradeManager>();
  // What is given takes the place of what was there before the player's eyes.
  m_shownIndex = data.isGiven ? upgrades.GetPreviousSelectionForUpgrade(*m_upgradeDefinition)
                              : data.shopItem->m_optionIndex;
  // The option that Cleanup restores unless the player confirms.
  m_previousIndex = upgrades.CachePreviousSelectionForUpgrade(*m_upgradeDefinition);
  m_loadQueue = make<LoadQueue>();
  // The popup opens on the queue's onComplete, so a scene that can't be loaded shouldn't hold it
  // back.
  m_loadQueue->ignoreFailedItems = true;
  auto& map = Injection::Need<MapManager>();
  const MapAreaDefinition* const row = m_upgradeDefinition->m_area.value();
  const MapArea* const area = row ? map.areaIndex().GetObject(*row) : nullptr;
  MapScene* const scene = area ? area->unlockedScene() : nullptr;
  if (scene && !scene->isAvailable()) m_loadQueue->Add(Ref(&scene->loadItem()));
  // Takes the item's own option instead of m_shownIndex: a given prize shows the old look first,
  // but needs the new one ready by the time the camera arrives.
  AddAllScenesToLoadQueue(*m_upgradeDefinition, *m_loadQueue, false, data.shopItem->m_optionIndex);
  m_loadQueue->AddAsset(data.previewDisplayTemplate);
}

void MetaItemPreviewRunner::Start() {
  if (!m_upgradeDefinition || !m_previewData.shopItem) return OnCancel();
  clearView();
  // The lambda reads m_shownIndex when it runs, not when it is made. A scene that loads after
  // lookThere has changed the index therefore gets the new look.
  const auto show = [this] { ShowUpgradeOption(*m_upgradeDefinition, m_shownIndex, false); };
  show();
  // What is loaded meanwhile comes as the player has it.
  Injection::Need<MapManager>().sceneIndex().onMapSceneLoaded.add(*this, [show](MapScene&) { show(); });
  // Attached before Start, so that a queue with nothing left to load can't complete unheard.
  m_loadQueue->onComplete.add(*this, [this](AbstractQueueItem&) { activate(); });
  m_loadQueue->Start();
}

void MetaItemPreviewRunner::clearView() {
  const auto* const board = Injection::Get<IGridHandler>();
  const GameplayGridController* const grid = board && board->isShown() ? board->gridController() : nullptr;
  if (GameplayScreenController* screen = grid ? grid->screenController() : nullptr) {
    // Analytics and music are set before Hide, so that they already apply while the screen leaves.
    screen->SetAnalyticsDisabled(true);
    screen->maintainMusic = true;
    screen->Hide();
    m_hiddenScreen = screen;
    Injection::Need<SoundPlayer>().SetItemPreviewVolume();
  }
  BaseUILayer* const bank = Injection::Need<OstrelUIController>().GetLayer(DefaultLayers::Store);
  // Remembered so that Cleanup opens the store again only if it was open before.
  m_hasHiddenBank = bank && bank->isShown();
  if (m_hasHiddenBank) bank->Hide();
}

void MetaItemPreviewRunner::activate() {
  auto& popups = Injection::Need<MoravelUIPopupController>();
  // The definition is held weakly and may have gone while the queue was loading.
  if (!m_upgradeDefinition) return OnCancel();
  popups.ShowPopup<MetaItemPreviewDisplayPopup>(
      m_previewData.previewDisplayTemplate,
      about(*this, [](MetaItemPreviewDisplayPopup& popup, MetaItemPreviewRunner& runner) {
        popup.Configure(runner, runner.m_previewData);
        runner.m_previewPopup = &popup;
      }));
  if (!m_hiddenScreen || !m_hiddenScreen->isVisible()) return lookThere();
  // A board that leaves turns the view to the story.
  m_hiddenScreen->onHidden.add(*this, [this](IUiShowHide&) { lookThere(); });
}

void MetaItemPreviewRunner::lookThere() {
  constexpr float speed = 10;
  auto& camera = Injection::Need<MapCamera>();
  const Ref<Tween> way = camera.MoveToLookAtAndDistance(
      m_upgradeDefinition->m_activeCameraPosition, camera.GetDistanceFromZoomFactor(0), speed, false);
  // A decoration that is only offered already has its look, so the camera move is all it needs.
  if (!m_previewData.isGiven) return;
  way->completed.add(*this, [this] {
    Audio::current().play("task-done");
    // Updated before the option is shown, so that scenes loaded from now on agree with it.
    m_shownIndex = m_previewData.shopItem->m_optionIndex;
    ShowUpgradeOption(*m_upgradeDefinition, m_shownIndex, true);
    Injection::Need<MapPicture>().celebrate({});
    if (m_previewPopup) setActive(m_previewPopup->m_confetti, true);
  });
}

void MetaItemPreviewRunner::closePopup() {
  if (m_previewPopup && m_previewPopup->isVisible()) m_previewPopup->Close();
  m_previewPopup = {};
}

// The place is empty until whoever gives the player the new look shows it there.
void MetaItemPreviewRunner::OnConfirmSelection(int32_t option) {
  // Listeners may drop the last reference to the runner while its event is still being raised with
  // its own data.
  const Ref<MetaItemPreviewRunner> alive(this);
  // From here on, neither a loaded scene nor the arriving camera may show the option again, which
  // would undo the empty place below.
  stopListening();
  closePopup();
  // Must be set before the event is raised: a listener that calls Cleanup would otherwise bring
  // back the previous look.
  m_itemBought = true;
  if (m_upgradeDefinition) ShowUpgradeOption(*m_upgradeDefinition, -1, false);
  onSelectionConfirmed.raise(m_previewData.trackingItemName, option);
}

void MetaItemPreviewRunner::OnCancel() {
  const Ref<MetaItemPreviewRunner> alive(this);
  onCancel.raise(m_previewData.trackingItemName, -1);
}

void MetaItemPreviewRunner::Cleanup() {
  stopListening();
  if (m_hiddenScreen) {
    m_hiddenScreen->Show();
    // Switched on again only after Show, so that the return goes as unrecorded as the leaving did.
    m_hiddenScreen->SetAnalyticsDisabled(false);
    m_hiddenScreen = {};
    Injection::Need<SoundPlayer>().ResetItemPreviewVolume();
  }
  // None at the end of the program.
  auto* screen = Injection::Get<OstrelUIController>();
  // The exchange clears the flag as well, so a second Cleanup doesn't open the store again.
  if (std::exchange(m_hasHiddenBank, false) && screen) screen->ShowLayer(DefaultLayers::Store);
  closePopup();
  // An event that gives a prize goes after the town, at the end of the game.
  if (!Injection::Get<MapManager>()) return;
  // After a confirmation the old look stays away. Otherwise it is shown first, and only then are
  // the scenes that are no longer used unloaded.
  if (m_upgradeDefinition && !m_itemBought) {
    ShowUpgradeOption(*m_upgradeDefinition, m_previousIndex, false);
    UnloadUnusedScenes(*m_upgradeDefinition);
  }
  ApplyMapUpgrades();
}

}  // namespace mirrowen
