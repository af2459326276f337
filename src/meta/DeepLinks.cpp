#include "meta/DeepLinks.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/rewards/RewardDefinition.h"
#include "content/data/shared/SocialDatabase.h"
#include "economy/RewardItemExtensions.h"
#include "economy/RewardScope.h"
#include "economy/RewardsManager.h"
#include "engine/App.h"
#include "engine/Preferences.h"
#include "engine/TimeText.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelSettings.h"
#include "meta/MetaPriorityManager.h"
#include "meta/hud/RewardImageDisplay.h"
#include "meta/hud/ScreenBannerController.h"
#include "meta/inbox/PlayerDataUriBuilder.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "save/CloudSaves.h"
#include "save/ModelManager.h"
#include "save/player/PlayerModel.h"
#include "services/IGiftLinkService.h"
#include "services/IServiceManager.h"
#include "services/StorageServiceSaveResponse.h"
#include "store/IBank.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// What the save remembers is given no second time, whatever became of a question or its answer.
MonetisationModel& given() { return Injection::Need<PlayerModel>().monetisation; }
std::string giftOf(const GiftLinkDefinition& link) { return "link " + link.id(); }

// Empty pieces count.
std::vector<std::string> split(const std::string& text, char separator) {
  std::vector<std::string> pieces;
  size_t begin = 0;
  for (size_t end = text.find(separator); end != text.npos; end = text.find(separator, begin)) {
    pieces.push_back(text.substr(begin, end - begin));
    begin = end + 1;
  }
  pieces.push_back(text.substr(begin));
  return pieces;
}

// The gifts that this account has asked for and that aren't in the player's save yet: whoever hears nothing
// of one may ask for another.
std::string pendingGiftsKey() { return "PendingGiftLink " + PlayerDataUriBuilder::playerId(); }

std::vector<std::string> pendingGifts() {
  const auto& preferences = Injection::Need<Preferences>();
  // Older versions didn't tell accounts apart.
  return split(preferences.getText(pendingGiftsKey(), preferences.getText("PendingGiftLink")), ' ');
}

void setPending(const std::string& gift, bool isPending) {
  std::string text = isPending ? gift : "";
  for (const std::string& other : pendingGifts()) {
    if (other != gift && !other.empty()) text += (text.empty() ? "" : " ") + other;
  }
  auto& preferences = Injection::Need<Preferences>();
  preferences.setText(pendingGiftsKey(), text);
  preferences.save();
}

// The link of a gift that waits for the town. Invitations come only once, and who is on a board may well
// close the game there.
constexpr const char* waitingGiftKey = "WaitingGiftLink";

void keepForLater(const std::string& giftLink) {
  auto& preferences = Injection::Need<Preferences>();
  preferences.setText(waitingGiftKey, giftLink);
  preferences.save();
}

void showPopup(const Ref<VeskAssetReferenceWrapper>& source,
               const Rewards& rewards = {},
               const Ref<MergerRewardUISequenceQueue>& flight = {}) {
  Injection::Need<MoravelUIPopupController>().ShowPopup<PopupBase>(
      assetGuid(source), [rewards, flight](PopupBase& popup) {
        auto* panel = popup.object().findBelow<RewardsPanel>();
        if (!panel) return MergerUIRewardController::Play(flight.get());
        panel->SetRewards(rewards);
        if (flight) flight->LeaveWith(popup, panel);
      });
}

void give(const GiftLinkDefinition& link) {
  if (given().IsTransactionGranted(giftOf(link))) return;
  const Rewards rewards = RewardItemExtensions::GetItems(link.m_rewards);
  const RewardScope scope(RewardScopeFlags::PrioritiseInItemQueue);
  const auto [isGiven, flight] = Injection::Need<RewardsManager>().ApplyRewardWithRewardUIQueue(
      ApplyRewardData(rewards, RewardContext::Gift(), {}, link.id()), {}, FlySourceType::UI);
  if (!isGiven) return;  // the next start tries again
  given().AddGrantedTransaction(giftOf(link));
  auto& models = Injection::Need<ModelManager>();
  models.ForceSave(false)->OnComplete(models, [id = link.id()](const StorageServiceSaveResponse& saved) {
    if (saved.AllRequestsSuccess()) setPending(id, false);
  });
  showPopup(link.m_rewardClaimedPopup, rewards, flight);
}

// How players came to the game, and its page in the store, are links as well; nothing is to be done for them.
bool leadsElsewhere(const std::string& uri) {
  const auto& settings = Injection::Need<MoravelSettings>();
  return uri.find(settings.GetText("links.attribution", "links.mirrowen.example")) != uri.npos ||
         uri.starts_with(settings.GetText("links.store", "https://store.example/mirrowen"));
}

}  // namespace

std::string DeepLinkData::parameter(const std::string& key) const {
  const auto found = parameters.find(key);
  return found == parameters.end() ? std::string() : found->second;
}

static constexpr std::string_view scheme = "mirrowen://";

bool IsDeepLink(const std::string& uri) {
  return uri.size() >= scheme.size() &&
         std::equal(scheme.begin(), scheme.end(), uri.begin(), [](char a, char b) {
           return a == std::tolower(uint8_t(b));
         });
}

// What is in a link may be private, so no error repeats it.
std::optional<DeepLinkData> ParseDeepLink(const std::string& uri) {
  const auto refuse = [](const char* why) {
    Log::Error(std::string("DeepLinks => Failed to parse deep link for uri with exception: ") + why);
    return std::nullopt;
  };
  if (!IsDeepLink(uri)) return refuse("Scheme does not start with expected value of 'mirrowen://'.");
  const std::vector<std::string> parts = split(uri.substr(scheme.size()), '/');
  if (parts.size() != 2) return refuse("URI does not contain expected action and subaction.");
  const std::vector<std::string> wanted = split(parts[1], '?');
  if (wanted.size() > 2) return refuse("URI contains more than one parameter specifier (?).");
  DeepLinkData data{parts[0], wanted[0], {}};
  if (wanted.size() == 1) return data;
  for (const std::string& group : split(wanted[1], '&')) {
    const std::vector<std::string> pair = split(group, '=');
    if (pair.size() != 2 || !data.parameters.try_emplace(pair[0], pair[1]).second)
      return refuse(
          "Parameter group URI contains more than one assignment specifier. There should only be one per "
          "parameter key/value pairing.");
  }
  return data;
}

std::string MakeDeepLink(const std::string& action,
                         const std::string& subAction,
                         const std::string& parameter,
                         const std::string& value) {
  return "mirrowen://" + action + "/" + subAction + "?" + parameter + "=" + value;
}

void DeepLinkManager::Initialize() {
  // Not before the town is open: until then progress from the cloud may take the place of this.
  for (const std::string& id : pendingGifts()) {
    GiftLinkDefinition* const gift = CMS::social()->m_giftLinks->GetById(id);
    if (gift && !given().IsTransactionGranted(giftOf(*gift))) askAgain(*gift);
  }
  const std::string link = std::exchange(Injection::Need<App>().launchLink, {});
  HandleDeepLink(link.empty() ? Injection::Need<Preferences>().getText(waitingGiftKey) : link);
}

// What still waits is opened in the next town: the first one makes way for progress from the cloud, say.
void DeepLinkManager::Destroy() {
  if (!m_promisedDeepLinkUri.empty())
    Injection::Need<App>().launchLink = std::exchange(m_promisedDeepLinkUri, {});
}

void DeepLinkManager::HandleDeepLink(std::string uri) {
  if (uri.empty()) return;
  if (IsDeepLink(uri) && uri.find("://giftlink") != uri.npos) keepForLater(uri);
  if (!m_promisedDeepLinkUri.empty())
    Log::MessageRelease("DeepLinks => Overwriting existing deepLinkURI waiting for promise with new URI");
  m_promisedDeepLinkUri = std::move(uri);
  Log::MessageRelease("The link is opened as soon as nothing else is on the screen");
  waitForTurn();
}

// A link may ask for a gift, and there is one question after the other. While the player signs in, another
// account would give it already, and this game would take it along when it makes way for the other.
bool DeepLinkManager::mayAsk() const {
  return !m_isGiftAskedFor && Injection::Need<ModelManager>().cloud().accountDecisions.retainCount() == 0;
}

void DeepLinkManager::waitForTurn() {
  Injection::Need<MetaPriorityManager>().WhenQuiet(
      *this, 0, MetaIdleFlags::Idle, [this] { mayAsk() ? OnDeepLinkPromiseReady() : waitForTurn(); });
}

void DeepLinkManager::askAgain(GiftLinkDefinition& gift) {
  Injection::Need<MetaPriorityManager>().WhenQuiet(
      gift, 0, MetaIdleFlags::Idle, [this, &gift] { mayAsk() ? checkGift(gift) : askAgain(gift); });
}

void DeepLinkManager::openPopup(const DeepLinkData& link) {
  const std::string id = link.parameter("id");
  if (id.empty()) return Log::Error("URI does not contain parameter for popup ID.");
  if (id != "store") return Log::Warning("DeepLinks => No popup has that ID. There is: store");
  Injection::Need<IBank>().ShowBank();
}

// The backend gives each player a gift once. It may have done so without the game having heard of it.
// Who hears the answer ends with this meta game: the next one asks again.
void DeepLinkManager::checkGift(const GiftLinkDefinition& link) {
  if (std::exchange(m_isGiftAskedFor, true)) return;
  const bool wasAskedBefore = contains(pendingGifts(), link.id());
  setPending(link.id(), true);
  const auto checking = IServiceManager::Find<IGiftLinkService>()->CheckGiftLinkReward(
      link.id(), link.m_activationLimit, toMonthFirstText(link.m_expiryDate));
  checking->OnComplete(*this, [this, gift = Ref(&link), wasAskedBefore](const auto& request) {
    m_isGiftAskedFor = false;
    if (!request.isSuccess()) {
      Log::Error("Failed to check Gift link correctly.");
      return Injection::Need<ScreenBannerController>().ShowMessage(
          Loc::GetTranslationById("start-connection-text"));
    }
    const std::string& status = request.GetResponseData();
    const bool gotLost = status == IGiftLinkService::AlreadyAwarded && wasAskedBefore &&
                         !given().IsTransactionGranted(giftOf(*gift));
    if (status == IGiftLinkService::Award || gotLost) return give(*gift);
    setPending(gift->id(), false);
    if (status == IGiftLinkService::AlreadyAwarded) showPopup(gift->m_rewardAlreadyClaimedPopup);
    if (status == IGiftLinkService::LimitExceeded) showPopup(gift->m_rewardOutOfStockPopup);
    if (status == IGiftLinkService::Expired) showPopup(gift->m_rewardExpiredPopup);
  });
}

void DeepLinkManager::claimGift(const DeepLinkData& link) {
  const std::string id = link.parameter("id");
  for (const GiftLinkDefinition& gift : *CMS::social()->m_giftLinks) {
    if (gift.id() == id || gift.m_shareLink == id) return checkGift(gift);
  }
  Log::MessageRelease("There is no such gift link, unless newer content knows it");
  keepForLater(MakeDeepLink("giftlink", "add", "id", id));
}

void DeepLinkManager::OnDeepLinkPromiseReady() {
  const std::string uri = std::exchange(m_promisedDeepLinkUri, {});
  if (leadsElsewhere(uri)) return;
  // Saved together with the question for it.
  auto& preferences = Injection::Need<Preferences>();
  if (preferences.getText(waitingGiftKey) == uri) preferences.setText(waitingGiftKey, "");
  const auto link = ParseDeepLink(uri);
  if (!link) return;
  static constexpr struct {
    std::string_view name;
    void (DeepLinkManager::*handle)(const DeepLinkData& link);
  } actions[] = {{"popup/open", &DeepLinkManager::openPopup},
                 {"giftlinks/add", &DeepLinkManager::claimGift},
                 {"giftlink/add", &DeepLinkManager::claimGift}};
  const std::string name = link->mainAction + '/' + link->subAction;
  const auto* action = std::ranges::find(actions, name, &std::decay_t<decltype(*actions)>::name);
  if (action == std::end(actions))
    return Log::Error("DeepLinks => No deep link action handler defined for URI: " + name);
  Log::MessageRelease("DeepLinks => " + name);
  (this->*action->handle)(*link);
}

}  // namespace mirrowen
