#pragma once

#include "save/KeptSubModel.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/TipJarAndShopSaveRecords.h"

namespace mirrowen {

// How far the tip jar is. What lies in it is a currency of the player's.
class TipJarModel final : public KeptSubModel<&PlayerModelDto::m_tipJar> {
 public:
  // Never Full: a jar that fills is full once nothing more fits.
  TipJarStatus tipJarStatus() const { return saved().m_status; }
  void MarkAsWaitingForActivation() { edit().m_status = TipJarStatus::Unavailable; }
  void MarkAsPurchaseInProgress() { edit().m_status = TipJarStatus::Purchasing; }
  void MarkAsPurchaseComplete() { edit().m_status = TipJarStatus::Cooldown; }
  void RevertToStateBeforePurchase() { edit().m_status = TipJarStatus::Filling; }
  void MarkAsHibernating() { edit().m_status = TipJarStatus::Hibernation; }

  // The part of the jar that was announced last, 0 before that.
  float lastAnnouncementLevelSeen() const {
    const std::vector<float>& seen = saved().m_announcementLevelsSeen;
    return seen.empty() ? 0 : seen.back();
  }
  void RecordAnnouncementSeen(float percentage) { edit().m_announcementLevelsSeen.push_back(percentage); }
  void ResetAndUpdateSeenAnnouncements(std::vector<float> percentages) {
    edit().m_announcementLevelsSeen = std::move(percentages);
  }

  // Unset until then.
  DateTime ReachedFullStatusDateTime() const { return saved().m_reachedFullStatusDateTime; }
  void SetFullStateStartDateTime(DateTime time) { edit().m_reachedFullStatusDateTime = time; }

  // Empty before the first jar. Each has another one.
  const std::string& activeTipJarId() const { return saved().m_activeTipJarId; }
  void StartTipJarFill() {
    TipJarModelDto& jar = edit();
    jar.m_activeTipJarId = Guid::unique().toString();
    jar.m_announcementLevelsSeen.clear();
    jar.m_reachedFullStatusDateTime = {};
    jar.m_status = TipJarStatus::Filling;
  }

  // Orders have paid into it.
  void OnCollectGems() { RegisterChange(); }

 private:
  // Some saves have zeros where there was no jar yet.
  void mend(TipJarModelDto& jar) override {
    if (Guid id; !Guid::parse(jar.m_activeTipJarId, id) || id.empty()) jar.m_activeTipJarId.clear();
  }
};

}  // namespace mirrowen
