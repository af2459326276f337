/*
 * Joins the letters from the player data and the title data to the records of what the player did
 * with them, and writes those records back. FetchInboxTask starts LoadState when another player id
 * is seen; LoadState gathers the records of backend and device in m_expiredStatuses, and add()
 * moves each one out again whose letter turns up. What is left there belongs to letters that no
 * longer come, and is saved with the rest. UpdatePlayerData must follow a change to a letter: it
 * tells listeners, then writes to the device and the backend.
 */
#include "meta/inbox/InboxManager.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/settings/BackendDataKey.h"
#include "content/data/settings/InboxMessageDefinition.h"
#include "content/data/settings/InboxMessageStatus.h"
#include "content/framework/VeskJson.h"
#include "engine/Json.h"
#include "engine/Preferences.h"
#include "engine/TimeText.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/inbox/PlayerDataUriBuilder.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "services/IPlayerDataService.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "services/ITitleDataService.h"
#include "services/PlayerDataKeys.h"
#include "services/TitleDataPrefix.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

static constexpr const char* messagePrefix = "inboxMessage";

void InboxManager::Initialize() {
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      *this, ConditionUpdater::Progression | ConditionUpdater::FeatureFlag, [this] { EvaluateConditions(); });
  // Before that nobody knows which letters are there.
  if (auto* server = IServiceManager::Find<IServerTimeService>())
    server->onServerTimeReceived.add(*this, [this](DateTime) { onMessagesStatusChanged.raise(); });
}

void InboxManager::Destroy() {
  m_messages.clear();
  m_expiredStatuses.clear();
}

int32_t InboxManager::GetUnreadMessagesCount() const {
  return int32_t(std::ranges::count_if(m_messages, [](const Ref<InboxMessage>& message) {
    return message->IsVisible() && !message->ShouldAppearAsRead();
  }));
}

// Counts before and after, so that nothing is raised or written when the conditions change nothing
// that the player can see as unread.
void InboxManager::EvaluateConditions() {
  const int32_t before = GetUnreadMessagesCount();
  for (const Ref<InboxMessage>& message : m_messages) message->TryReevaluateConditions();
  if (GetUnreadMessagesCount() != before) UpdatePlayerData();
}

// Letters whose conditions aren't met give no status and are left out. At the next load they count
// as new again, and their dates and conditions are tested afresh.
std::string InboxManager::SerializeMessagesStatus() const {
  Json list = Json::list();
  const auto add = [&](const InboxMessageStatus& status) {
    Json entry = Json::object();
    entry.set("m_id", status.m_id);
    entry.set("m_read", status.m_read);
    entry.set("m_claimed", status.m_claimed);
    entry.set("m_firstInteractionDate", toIsoText(status.m_firstInteractionDate));
    entry.set("m_lastSeenOnBackend", toIsoText(status.m_lastSeenOnBackend));
    list.add(std::move(entry));
  };
  for (const Ref<InboxMessage>& message : m_messages) {
    if (const auto status = message->ToStatus()) add(*status);
  }
  // Kept without a letter, so that one which comes again is known as received, with its read and
  // claimed marks.
  for (const Ref<InboxMessageStatus>& status : m_expiredStatuses) add(*status);
  Json all = Json::object();
  all.set("m_messagesStatus", std::move(list));
  return all.write();
}

// The backend may hear of a gift only after the game was ended and started again. So that it isn't given
// twice, the device remembers, too.
static constexpr const char* statusKey = "InboxStatus";

// The kept text is the player id, a line break and then the JSON. For player "AB" the text
// "AB\n{...}" gives "{...}", while "ABC\n{...}" gives nothing: the line break keeps an id from
// matching a longer one.
static std::string statusOnDevice() {
  const std::string kept = Injection::Need<Preferences>().getText(statusKey);
  const std::string player = PlayerDataUriBuilder::playerId() + "\n";
  return kept.starts_with(player) ? kept.substr(player.size()) : "";
}

// Listeners are told even when nothing may be written, since the screens depend on the letters in
// memory. Writing needs m_player, which LoadState sets, to be the player who is signed in now.
void InboxManager::UpdatePlayerData() {
  onMessagesStatusChanged.raise();
  // Who has signed in since has the same letters, and has done other things with them.
  if (m_player != PlayerDataUriBuilder::playerId()) return;
  auto& preferences = Injection::Need<Preferences>();
  preferences.setText(statusKey, m_player + "\n" + SerializeMessagesStatus());
  preferences.save();
  if (auto* data = IServiceManager::Find<IPlayerDataService>()) {
    data->SavePlayerDataValue(
        PlayerDataKeys::Inbox_MessagesStatus, SerializeMessagesStatus(), UserDataValuePermission::Private);
  }
}

// A taken gift is remembered in the player's granted transactions, on the device and at the
// backend, so each of the three has to be cleared.
void InboxManager::ResetAllMessages() {
  for (const Ref<InboxMessage>& message : m_messages) message->ForgetGifts();
  Injection::Need<Preferences>().setText(statusKey, "");
  if (auto* data = IServiceManager::Find<IPlayerDataService>())
    data->ClearPlayerDataValue(PlayerDataKeys::Inbox_MessagesStatus);
}

// Gives null for text that can't be read, so that one broken letter or record doesn't stop the
// others from loading.
template <class T>
static Ref<T> parse(const std::string& text) {
  const auto record = make<T>();
  try {
    VeskJson::Read(*record, text);
  } catch (const std::exception& error) {
    Log::Exception("Inbox: Unable to deserialize " + std::string(T::Record.name) + ": ", error);
    return nullptr;
  }
  return record;
}

// A record with the same id means that the letter was received before, and the message then shares
// that record instead of getting a fresh one.
void InboxManager::add(const std::string& key,
                       const std::string& text,
                       std::vector<Ref<InboxMessageStatus>>& statuses) {
  const std::string id(GetIdFromDataKey(key, messagePrefix));
  const auto definition = id.empty() ? nullptr : parse<InboxMessageDefinition>(text);
  if (!definition) return;
  CMSService::SharedRegistry().PropagateRegistry(*definition);
  const auto known = std::ranges::find(statuses, id, [](const auto& status) { return status->m_id; });
  const bool isNew = known == statuses.end();
  Ref<InboxMessageStatus> status;
  if (isNew) {
    status = make<InboxMessageStatus>();
    status->m_id = id;
  } else {
    status = *known;
  }
  Ref<InboxMessage> message;
  try {
    message = InboxMessage::FromDefinitionAndStatus(definition, status, isNew);
  } catch (const std::exception& error) {
    Log::Exception("Error while trying to build an inbox message " + key + ": ", error);
  }
  if (!message) return;
  // Only now, when the message exists: had building it failed, the record would have to stay in
  // the list to be saved again.
  if (!isNew) statuses.erase(known);
  m_messages.push_back(message);
}

void InboxManager::LoadState() {
  auto* data = IServiceManager::Find<IPlayerDataService>();
  if (!data) return;
  m_player = PlayerDataUriBuilder::playerId();
  m_messages.clear();
  m_expiredStatuses.clear();

  const auto all = make<PlayerInboxMessagesStatus>();
  // The two lists are simply put one after the other, and Merge() then has to bring them together
  // before add() looks for an id.
  for (const std::string& saved :
       {data->GetData(PlayerDataKeys::Inbox_MessagesStatus, ""), statusOnDevice()}) {
    const auto read = saved.empty() ? nullptr : parse<PlayerInboxMessagesStatus>(saved);
    if (!read) continue;
    const auto& statuses = read->m_messagesStatus;
    all->m_messagesStatus.insert(all->m_messagesStatus.end(), statuses.begin(), statuses.end());
  }
  all->Merge();
  m_expiredStatuses = all->m_messagesStatus;
  for (const UserDataValue& letter : data->TryGetRepeatedData(PlayerDataKeys::Inbox_PlayerMessages)) {
    const size_t count = m_messages.size();
    add(letter.Key, letter.Value, m_expiredStatuses);
    // An unchanged count means that add() refused the letter, so back() would be a different one,
    // or there would be none.
    if (m_messages.size() == count) continue;
    if (m_messages.back()->GetDateStatus() != InboxMessage::DateStatus::Expired) continue;
    Log::MessageRelease("Clearing message " + m_messages.back()->Id() +
                        " from player data as it has expired");
    // add() has already taken its record out of m_expiredStatuses, so the record goes with the
    // letter and isn't saved any more. Expired letters from the title data stay in m_messages,
    // where IsVisible() hides them.
    m_messages.pop_back();
    data->ClearPlayerDataValue(letter.Key);
  }
  const auto& title = Injection::Need<ITitleDataProvider>();
  for (const auto& [id, text] : title.TryGetRepeatedTitleData(TitleDataPrefix(messagePrefix)))
    add(id == messagePrefix ? id : std::string(messagePrefix) + ":" + id, text, m_expiredStatuses);
  // Letters of the same date keep the order of loading, the player's own before those of the title
  // data.
  std::ranges::stable_sort(
      m_messages, std::greater(), [](const auto& message) { return message->SentDate(); });
  // The game may have ended between saving a gift and telling others that it was taken. An old letter may
  // come again, too, after the clock was wrong.
  for (const Ref<InboxMessage>& message : m_messages) {
    // True as well when only the granted transaction is there and m_claimed is still false. Read()
    // and CallToAction() do nothing where their mark is already set, so a letter that is complete
    // isn't reported twice.
    if (!message->CtaUsed()) continue;
    message->Read();
    message->CallToAction();
  }
  UpdatePlayerData();
}

void FetchInboxTask::Enter() {
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      *this, ConditionUpdater::FeatureFlag | ConditionUpdater::TimeInterval, [this] { load(); });
}

// Called again and again; m_player makes it one load for each change of player. It is set only
// after the tests have passed, so a load that was put off is tried at the next call.
void FetchInboxTask::load() {
  const std::string player = PlayerDataUriBuilder::playerId();
  if (player.empty() || player == m_player) return;
  if (!FeatureModel::IsFeatureActive(GameFeature::Settings_Inbox)) return;
  // Until that is decided, the game of the other account may still come.
  if (!m_player.empty() && Injection::Need<ModelManager>().cloud().IsGameOfOtherAccount()) return;
  m_player = player;
  Injection::Need<InboxManager>().LoadState();
}

}  // namespace mirrowen
