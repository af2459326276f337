#pragma once

#include "engine/Time.h"
#include "save/KeptSubModel.h"
#include "save/records/player/PlayerBehaviourSaveRecords.h"
#include "save/records/player/PlayerModelDto.h"

namespace mirrowen {

class GameplayMergePathDefinition;
// One time that the game was played.
using PlayerBehaviourSession = BehaviourSessionDto;

// When the player has played, and what they have seen and done once. Managers ask before they explain or
// offer something again, and say so when they have.
class PlayerBehaviourModel final : public KeptSubModel<&PlayerModelDto::m_behaviour> {
 public:
  PlayerBehaviourModel() { PlayerBehaviourModel::Reset(); }

  // A new session becomes the current one, the first ever the install session. The last twenty are kept.
  void StartSession(const std::string& sessionId, DateTime startTime);

  // The backend account that the save belongs to.
  const std::string& SaveId() const { return saved().m_saveId; }
  // Only for a save that has none yet. False for any other.
  bool UpdateSaveId(const std::string& saveId);

  // Null before the first one.
  const PlayerBehaviourSession* installSession() const { return saved().m_installSession.get(); }
  const PlayerBehaviourSession* currentSession() const { return m_currentSession.get(); }
  // The one before the current.
  const PlayerBehaviourSession* GetPreviousSession() const;
  const std::vector<Ref<PlayerBehaviourSession>>& GetAllPreviousSessions() const {
    return saved().m_previousSessions;
  }
  bool DidVersionUpgradeOccurThisSession() const;
  // For testers: as if the game had been there since then.
  void DebugSetInstallTime(DateTime time) {
    if (installSession()) edit().m_installSession->m_startTime = time;
  }
  // Until the town was seen, and in the whole first session.
  bool IsNewPlayer() const;

  void SetMetaSeen() { setFlag(&BehaviourPropertiesDto::m_playerSeenMeta); }
  void SetCoreSeen() { setFlag(&BehaviourPropertiesDto::m_playerSeenCore); }
  void SetEndOfContentSeen() { setFlag(&BehaviourPropertiesDto::m_playerSeenEndOfContent); }
  void SetSeenIdentityLinkageNotification() {
    setFlag(&BehaviourPropertiesDto::m_seenIdentityLinkageNotification);
  }
  void SetEndOfContentIntroSeen() { setFlag(&BehaviourPropertiesDto::m_eocIntroCutsceneSeen); }
  void IncrementAdsWatched();
  void SetChestWarningSeen(const GameplayMergePathDefinition& mergePath);
  bool HasSeenChestWarning(const GameplayMergePathDefinition& mergePath) const;
  // When the player was last told of an update. Saved with the next change.
  void SetForceUpdateNotification(bool forced);
  const ForceUpdateNotification* GetForceUpdateNotification(bool forced) const;

  // The flags that others read and set themselves: call RegisterChange() then.
  BehaviourPropertiesDto& properties() const { return *saved().m_properties; }

  // The sessions go on.
  void Reset() override { m_record->m_properties = make<BehaviourPropertiesDto>(); }
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  void setFlag(bool BehaviourPropertiesDto::*flag);
  void addCurrentSession();
  void updateVersionBreadcrumbs() const;

  Ref<PlayerBehaviourSession> m_currentSession;
  bool m_isFirstSession = false;  // until a save is loaded that has one
};

}  // namespace mirrowen
