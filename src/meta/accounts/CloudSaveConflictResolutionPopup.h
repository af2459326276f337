#pragma once

#include "engine/canvas/Label.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class PlayerModel;

// Shows the progress here beside that in the cloud, and lets the player choose one.
class CloudSaveConflictResolutionPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;
  Weak<Label> m_cloudLevelText, m_cloudCoinsText, m_cloudGemsText, m_cloudDateText;
  Weak<Label> m_localLevelText, m_localCoinsText, m_localGemsText, m_localDateText;

  // When the popup is gone.
  Event<> onUseCloudData, onUseLocalData;

  void Init(PlayerModel& localPlayerModel, PlayerModel& cloudPlayerModel);
  void OnUseCloudDataClick();
  void OnUseLocalDataClick();
};

}  // namespace mirrowen
