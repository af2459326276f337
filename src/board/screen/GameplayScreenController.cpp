/*
 * Runs the gameplay screen of a board: its child elements, backgrounds, shortcuts, music and the
 * panel that confirms a booster. Showing it reads the board's definition and fills the screen from
 * it, and hiding it gives back what was borrowed and stops the listening. The board manager has to
 * be set before the screen is shown, since without a definition there are no backgrounds,
 * shortcuts or music. The music has its own rule: it can be told to outlast one hiding.
 */
#include "board/screen/GameplayScreenController.h"

#include <utility>

#include "board/GameEvents.h"
#include "board/frame/BoardSaveSystem.h"
#include "board/hud/CoreDeeplinkController.h"
#include "board/hud/MergerUIBoosterConfirmationPanel.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/managers/BoardAssetManager.h"
#include "board/managers/DefaultBoardOwner.h"
#include "board/managers/IBoardManager.h"
#include "board/rules/BoosterTargeting.h"
#include "board/screen/InventoryButtonController.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/BoardScenery.h"
#include "content/data/liveops/LiveOpContentComponents.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "engine/assets/Assets.h"
#include "engine/audio/SoundFile.h"
#include "foundation/Log.h"
#include "foundation/MetaBus.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "save/CoreEvents.h"
#include "ui/sound/SoundPlayer.h"

namespace mirrowen {

COMPONENT_TYPE(GameplayScreenController,
               AnimatedLayerElement,
               (m_boardBackgroundContainer,
                m_shelfBackgroundContainer,
                m_goalsController,
                m_inventoryButtonController,
                m_boosterConfirmationPanel))

void GameplayScreenController::SetBoardManager(IBoardManager& boardManager) {
  m_boardManager = &boardManager;
}

IBoardManager* GameplayScreenController::boardManager() const { return m_boardManager.get(); }

GameplayScreenController* GameplayScreenController::Current() {
  // Found by way of the injected board manager, so the result is null while there is no manager or
  // it has no assets.
  const auto* board = Injection::Get<IBoardManager>();
  return board && board->assetManager() ? board->assetManager()->gameplayScreenController() : nullptr;
}

MergerUIGoalsController* GameplayScreenController::goalsController() const { return m_goalsController.get(); }

InventoryButtonController* GameplayScreenController::inventoryButtonController() const {
  return m_inventoryButtonController.get();
}

SceneObject* GameplayScreenController::boosterConfirmationPanel() const {
  return m_boosterConfirmationPanel ? &m_boosterConfirmationPanel->object() : nullptr;
}

void GameplayScreenController::DoShow() {
  tellMeta(GameEvents::PlayCore());
  addDeeplinks();
  // Goes over a copy, so the loop holds even if showing an element changes the list of children.
  // The booster panel is left out because it appears only when a booster is activated.
  for (const Weak<BaseLayerElement>& element : std::vector(children())) {
    if (element && element.object() != m_boosterConfirmationPanel.object()) element->Show();
  }
  // Showing the screen twice in a row would otherwise leave two listeners for the same event.
  m_whileShown.stopListening();
  hearMeta<BoosterActivatedEvent>(m_whileShown, [this](const BoosterActivatedEvent& event) {
    if (!m_boosterConfirmationPanel || !event.activatedBoosterEntity) return;
    m_boosterConfirmationPanel->SetItem(*event.activatedBoosterEntity, event.showConfirmationButton);
    m_boosterConfirmationPanel->Show();
  });
  showBackgrounds();
  startMusic();
  object().name = "Gameplay Grid Screen";
  // The wish to keep the music holds for one hiding only and has to be made again after each
  // showing.
  maintainMusic = false;
  AnimatedLayerElement::DoShow();
}

const BoardDefinition* GameplayScreenController::definition() const {
  return m_boardManager ? m_boardManager->definition() : nullptr;
}

// Events may dress up the town's own board, the last one most. A board that belongs to one stays as it is.
const CoreBackgroundDefinition* GameplayScreenController::scenery() const {
  if (!definition()) return nullptr;
  const CoreBackgroundDefinition* found = definition()->m_gameplayScreenBackground.value();
  // A definition exists only with a board manager, so the pointer is good here.
  if (!dynamic_cast<const DefaultBoardOwner*>(m_boardManager->boardOwner())) return found;
  bool isDressed = false;
  for (const ILiveOpEvent* event : RunningEvents()) {
    const auto* dress = event->eventDefinition().GetComponent<CoreBackgroundOverrideComponent>();
    // An event in any phase but Running doesn't dress the board.
    const bool isOn = event->GetCurrentPhase()->phaseId() == LiveOpPhaseId::Running;
    if (!isOn || !dress || !dress->m_coreBackground.value()) continue;
    found = dress->m_coreBackground.value();
    // exchange returns the old value, so the first override passes quietly and each further one is
    // logged. With three of them there are two warnings, and the third background is shown.
    if (std::exchange(isDressed, true)) {
      Log::Warning(
          "Multiple events have background overrides. Core background might end up in a weird state.");
    }
  }
  return found;
}

void GameplayScreenController::showBackgrounds() {
  const CoreBackgroundDefinition* scenery = this->scenery();
  // All or nothing: if either container is missing, neither background is fetched.
  if (!scenery || !m_shelfBackgroundContainer || !m_boardBackgroundContainer) return;
  auto& pool = Injection::Need<AddressableManagedPool>();
  m_shelfBackground = pool.GetPlaceholder(assetGuid(scenery->m_shelfBackground), *m_shelfBackgroundContainer);
  m_boardBackground = pool.GetPlaceholder(assetGuid(scenery->m_boardBackground), *m_boardBackgroundContainer);
}

void GameplayScreenController::addDeeplinks() {
  CoreDeeplinkController* shortcuts = m_goalsController ? m_goalsController->deeplinkController() : nullptr;
  if (!definition() || !shortcuts) return;
  for (const auto& entry : definition()->m_deeplinks) {
    const DeeplinkDefinition* shortcut = entry.value();
    if (!shortcut) continue;
    // The callback puts the item on this screen, and hands the controller only to items that ask
    // for it through IGameplayScreenDeeplink.
    shortcuts->AddDeeplink(*shortcut, *shortcut, [this](AbstractCoreDeeplinkItem& item) {
      item.Place(this);
      if (auto* part = dynamic_cast<IGameplayScreenDeeplink*>(&item))
        part->SetGameplayScreenController(*this);
    });
  }
}

void GameplayScreenController::startMusic() {
  if (!definition() || !definition()->m_musicClip) return;
  // The load is kept in a member, which also tells stopMusic() that this screen has started some.
  m_music = Injection::Need<Assets>().load(assetGuid(definition()->m_musicClip));
  const auto play = [](AssetLoad& load) {
    auto* music = dynamic_cast<MusicFile*>(load.asset());
    if (auto* sounds = Injection::Get<SoundPlayer>(); sounds && music) sounds->CrossFadeMusic(music);
  };
  // A finished load is played at once; otherwise the music waits for the completed event.
  if (m_music->done()) return play(*m_music);
  m_music->completed.add(*this, play);
}

void GameplayScreenController::stopMusic() {
  // When the music is to be maintained, the load is kept as well, so a later call can still stop
  // it.
  if (!m_music || maintainMusic) return;
  m_music = nullptr;
  if (auto* sounds = Injection::Get<SoundPlayer>()) sounds->CrossFadeMusic(nullptr);
}

void GameplayScreenController::DoHide() {
  // Its items go now, and what was asked of them since the last frame may be paid for.
  Injection::Need<EventDispatcher>().Dispatch(SaveBoardNowEvent{});
  m_whileShown.stopListening();
  tellMeta(GameEvents::CloseCore());
  if (m_shelfBackground) m_shelfBackground->ReturnToPool();
  if (m_boardBackground) m_boardBackground->ReturnToPool();
  stopMusic();
  object().name = "Gameplay Grid Screen (Inactive)";
  AnimatedLayerElement::DoHide();
  // Hides the booster panel too, which DoShow() had left out, in case it was opened meanwhile.
  for (const Weak<BaseLayerElement>& element : std::vector(children())) {
    if (element) element->Hide();
  }
}

// The game was built anew while it was open.
void GameplayScreenController::onDestroyed() {
  // Without this reset stopMusic() would return early and the music would outlive the screen.
  maintainMusic = false;
  stopMusic();
  AnimatedLayerElement::onDestroyed();
}

}  // namespace mirrowen
