/*
 * Keeps the settings of the board in one flat record without methods. Prefabs and scenes are held
 * as asset references, entities as references to table rows, and the price and the move hints as
 * nested records. Numbers start at 0 and flags at false until data fills them.
 */
#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class CurrencyAmount;
class GameEntityDefinition;
class MoveHintSettings;
class ViewEntityDefinition;

// The board. Only the move hints are in use; the rest served boards that ran on their own.
class GameplayModuleSettings : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_hudController;
  Ref<VeskAssetReferenceWrapper> m_boostersController;
  Ref<VeskAssetReferenceWrapper> m_celebrationController;
  Ref<VeskAssetReferenceWrapper> m_gameplayControllerScene;
  // The win, lose, egp, free egp, quit and settings popups each have a hard twin; the effect and
  // start popups have none.
  Ref<VeskAssetReferenceWrapper> m_winPopup;
  Ref<VeskAssetReferenceWrapper> m_hardWinPopup;
  Ref<VeskAssetReferenceWrapper> m_losePopup;
  Ref<VeskAssetReferenceWrapper> m_hardLosePopup;
  Ref<VeskAssetReferenceWrapper> m_egpPopup;
  Ref<VeskAssetReferenceWrapper> m_freeEgpPopup;
  Ref<VeskAssetReferenceWrapper> m_hardEgpPopup;
  Ref<VeskAssetReferenceWrapper> m_freeHardEgpPopup;
  Ref<VeskAssetReferenceWrapper> m_quitConfirmationPopup;
  Ref<VeskAssetReferenceWrapper> m_hardQuitConfirmationPopup;
  Ref<VeskAssetReferenceWrapper> m_settingsPopup;
  Ref<VeskAssetReferenceWrapper> m_hardSettingsPopup;
  Ref<VeskAssetReferenceWrapper> m_egpEffectPopup;
  VeskItemReference<GameEntityDefinition> m_LevelAreaDefinition;
  VeskItemReference<GameEntityDefinition> m_chainEffectDefinition;
  VeskItemReference<GameEntityDefinition> m_itemDestroyEffectDefinition;
  int32_t m_extraMovesToAward = 0;
  // Kept apart from the number of moves it pays for, so the two must be changed together. It can
  // be null, while the number falls back to 0.
  Ref<CurrencyAmount> m_extraMovesCost;
  Ref<VeskAssetReferenceWrapper> m_startLevelPopup;
  VeskItemReference<ViewEntityDefinition> m_playZoneBlinderDefinition;
  int32_t m_lastAutoStartLevelIndex = 0;
  // Nested and possibly null, so check it before reading the hints.
  Ref<MoveHintSettings> m_moveHintSettings;
  // Whole milliseconds, while the duration below is in seconds with a fraction: 500 here is as
  // long as 0.5 there. Convert one before combining the two.
  int32_t m_winSequenceCoinIntervalMilliseconds = 0;
  float m_winSequenceCoinDurationSeconds = 0;
  bool m_disableTapToTop = false;
  int32_t m_baseCoinsForLevelWin = 0;
  float m_boredCustomerTimer = 0;
  int32_t m_timeSkipGraceAttempts = 0;
  int32_t m_timeSkipForgivenessDays = 0;
  MIRROWEN_RECORD(GameplayModuleSettings, VeskItem)
};

}  // namespace mirrowen
