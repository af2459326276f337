#pragma once

#include <string>
#include <vector>

#include "engine/Guid.h"
#include "engine/Time.h"
#include "save/records/player/TipJarAndShopSaveRecords.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class PlayerModelDto;

// How far the tip jar is. What lies in it is a currency of the player's.
class TipJarModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  // Never Full: a jar that fills is full once nothing more fits.
  TipJarStatus tipJarStatus() const { return m_tipJarStatus; }
  void MarkAsWaitingForActivation() { setStatus(TipJarStatus::Unavailable); }
  void MarkAsPurchaseInProgress() { setStatus(TipJarStatus::Purchasing); }
  void MarkAsPurchaseComplete() { setStatus(TipJarStatus::Cooldown); }
  void RevertToStateBeforePurchase() { setStatus(TipJarStatus::Filling); }
  void MarkAsHibernating() { setStatus(TipJarStatus::Hibernation); }

  // The part of the jar that was announced last, 0 before that.
  float lastAnnouncementLevelSeen() const {
    return m_announcementLevelsSeen.empty() ? 0 : m_announcementLevelsSeen.back();
  }
  void RecordAnnouncementSeen(float percentage);
  void ResetAndUpdateSeenAnnouncements(std::vector<float> percentages) {
    m_announcementLevelsSeen = std::move(percentages);
    RegisterChange();
  }

  // Unset until then.
  DateTime ReachedFullStatusDateTime() const { return m_reachedFullStatusDateTime; }
  void SetFullStateStartDateTime(DateTime time);

  // Empty before the first jar. Each has another one.
  std::string activeTipJarId() const;
  void StartTipJarFill();

  // Orders have paid into it.
  void OnCollectGems() { RegisterChange(); }

  void Reset() override;
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  void setStatus(TipJarStatus status);

  TipJarStatus m_tipJarStatus = {};
  std::vector<float> m_announcementLevelsSeen;
  DateTime m_reachedFullStatusDateTime;
  Guid m_activeTipJarId;
};

}  // namespace mirrowen
