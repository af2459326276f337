/*
 * Reports logins and calls for help, and counts unread messages in the provider's storage. Login
 * sets the UserId from which the key of the count is made, so each user has a count of their own.
 * Hear raises the same signals and moves the same count by hand.
 */
#include "services/providers/ProviderSupport.h"

#include "foundation/MoravelStringUtil.h"
#include "services/IPlayerSupportService.h"
#include "services/providers/ReportFile.h"

namespace mirrowen {
namespace {

class Support_PlayerSupportService final : public ServiceBase<ProviderSupport>, public IPlayerSupportService {
 public:
  explicit Support_PlayerSupportService(ProviderSupport& provider)
      : ServiceBase(provider), m_report(make<ReportFile>(provider.serviceManager(), "Support")) {}

  void Login(const std::string& userId) override {
    if (!MoravelStringUtil::IsBlank(userId)) {
      Json details = Json::object();
      details.set("userId", userId);
      m_report->write("login", std::move(details));
    }
    // A blank id isn't reported but still taken over. As it changes which count holds, the
    // listeners are told even if the number is the same.
    m_provider.UserId = userId;
    m_provider.IsTrackingUserId = true;
    onUnreadMessages.raise();
  }
  void NoteCallForHelp(Json player) override {
    m_report->write("help", std::move(player));
    onConversation.raise("conversationStart");
    setUnreadMessages(0);
  }
  int32_t unreadMessages() const override { return m_provider.storage().GetInt(unreadKey()); }
  void setUnreadMessages(int32_t count) {
    // Spares a save and a signal when nothing changes.
    if (count == unreadMessages()) return;
    m_provider.storage().Set(unreadKey(), count);
    m_provider.storage().Save();
    onUnreadMessages.raise();
  }

 private:
  std::string unreadKey() const { return "UnreadMessages " + m_provider.UserId; }

  const Ref<ReportFile> m_report;
};

}  // namespace

void ProviderSupport::Initialize() {
  AbstractProvider::Initialize();
  RegisterService<IPlayerSupportService>(make<Support_PlayerSupportService>(*this), true);
}

bool ProviderSupport::Hear(const std::string& event) {
  // The cast relies on Initialize, which registers this very class under the interface.
  auto& service = static_cast<Support_PlayerSupportService&>(*GetService<IPlayerSupportService>());
  if (event == "answer") {
    // With 2 unread messages this stores 3 and tells the listeners.
    service.setUnreadMessages(service.unreadMessages() + 1);
  } else if (event == "conversationStart" || event == "conversationReopened" || event == "messageAdd") {
    service.onConversation.raise(event);
  } else {
    return false;
  }
  return true;
}

void ProviderSupport::UpdateUserId(const std::string& playerId) {
  GetService<IPlayerSupportService>()->Login(playerId);
}

}  // namespace mirrowen
