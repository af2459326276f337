#pragma once

#include <string>
#include <vector>

#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "foundation/ModuleTask.h"
#include "meta/inbox/InboxMessage.h"

namespace mirrowen {

// The player's letters, the newest first. What the player did with each is kept by the backend, also for
// letters that are gone.
class InboxManager final : public IManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override { onMessagesStatusChanged.clear(); }
  void Destroy() override;

  // There may be others to be seen, or others that want something.
  Event<> onMessagesStatusChanged;

  const std::vector<Ref<InboxMessage>>& Messages() const { return m_messages; }
  // Those with gifts count until these are taken.
  int32_t GetUnreadMessagesCount() const;
  bool HasUnreadMessages() const { return GetUnreadMessagesCount() > 0; }

  // After the player has opened a letter or taken what it brings.
  void UpdatePlayerData();
  std::string SerializeMessagesStatus() const;
  // Brings the letters from the backend's data.
  void LoadState();

  // For testers: what the player did with the letters is forgotten.
  void ResetAllMessages();

 private:
  void EvaluateConditions();
  void add(const std::string& key, const std::string& text, std::vector<Ref<InboxMessageStatus>>& statuses);

  std::string m_player;  // whose letters these are
  std::vector<Ref<InboxMessage>> m_messages;
  std::vector<Ref<InboxMessageStatus>> m_expiredStatuses;
};

// Loads the letters when the town opens, or as soon as the inbox is switched on, and those of another account
// when the player goes on there with this game.
class FetchInboxTask final : public IModuleTask, public IEnterTask {
 public:
  void Enter() override;

 private:
  void load();

  std::string m_player;  // whose letters are there
};

}  // namespace mirrowen
