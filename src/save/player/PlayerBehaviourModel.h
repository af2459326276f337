#pragma once

#include <optional>

#include "engine/Time.h"
#include "save/records/player/PlayerBehaviourSaveRecords.h"
#include "state/models/AbstractPersistentModel.h"

namespace mirrowen {

class GameplayMergePathDefinition;
class PlayerModelDto;

// One time that the game was played.
struct PlayerBehaviourSession {
  Guid id;
  DateTime startTime;   // in UTC
  std::string version;  // of the game
};

// When the player has played, and what they have seen and done once. Managers ask before they explain or
// offer something again, and say so when they have.
class PlayerBehaviourModel final : public AbstractPersistentSubModel<PlayerModelDto> {
 public:
  // A new session becomes the current one, the first ever the install session. The last twenty are kept.
  void StartSession(const std::string& sessionId, DateTime startTime);

  // The backend account that the save belongs to.
  const std::string& SaveId() const { return m_saveId; }
  // Only for a save that has none yet. False for any other.
  bool UpdateSaveId(const std::string& saveId);

  const std::optional<PlayerBehaviourSession>& installSession() const { return m_installSession; }
  const std::optional<PlayerBehaviourSession>& currentSession() const { return m_currentSession; }
  // The one before the current.
  const PlayerBehaviourSession* GetPreviousSession() const;
  const std::vector<PlayerBehaviourSession>& GetAllPreviousSessions() const { return m_previousSessions; }
  bool DidVersionUpgradeOccurThisSession() const;
  // For testers: as if the game had been there since then.
  void DebugSetInstallTime(DateTime time) {
    if (m_installSession) m_installSession->startTime = time;
    RegisterChange();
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
  BehaviourPropertiesDto& properties() const { return *m_properties; }

  // The sessions go on.
  void Reset() override { m_properties = make<BehaviourPropertiesDto>(); }
  void SaveToDto(PlayerModelDto& dto) override;
  void LoadFromDto(const PlayerModelDto& dto) override;

 private:
  void setFlag(bool BehaviourPropertiesDto::*flag);
  void addSession(PlayerBehaviourSession session);
  void updateVersionBreadcrumbs() const;

  std::string m_saveId;
  std::optional<PlayerBehaviourSession> m_installSession, m_currentSession;
  bool m_isFirstSession = false;  // until a save is loaded that has one
  std::vector<PlayerBehaviourSession> m_previousSessions;
  Ref<BehaviourPropertiesDto> m_properties = make<BehaviourPropertiesDto>();
};

}  // namespace mirrowen
