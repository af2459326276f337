/*
 * Declares the analytics events as plain structs: a caller fills the fields, and the macro at the
 * end of each struct ties them to an event name, a category and the short keys they are told
 * under. Structs with ANALYTICS_RECORD have no event name; they are nested in an event's lists or
 * optionals, or serve as the base of several events. A derived struct with ANALYTICS_NAME takes
 * over the fields and keys of its base and gives another name. Keys are reused with other meanings
 * and units, so a value can be read only together with its event name.
 */
#pragma once

#include "services/Analytics.h"
#include "services/WalletEventData.h"

namespace mirrowen {

// A forward declaration is enough, since this header takes the class by reference alone.
class GameEntityDefinition;

// All that is told about how the game is played. Names and keys are a promise to the backend; events come in
// the order of the player's way: the device, the account, the story, what is owned, bought and watched, the
// boards, the live events. What several of them hold comes before them.

// ---- The device and the session

struct SessionStartEvent {
  std::string previousSessionId;
  // Optional, so that a first session without a predecessor can be told from one that lasted zero
  // seconds.
  std::optional<int32_t> previousSessionLengthSeconds, timeAwayFromSessionSeconds;
  std::optional<DateTime> sessionStartDateTime;
  std::string launchContext, language;
  bool supportsASTC = false;
  // The four values about this and the previous session carry IfKnown, because a launch may have
  // nothing to say about them. Context, language and texture support are listed without it.
  ANALYTICS_EVENT("SessionStarted",
                  Session,
                  {"psid", previousSessionId, AnalyticsParameter::IfKnown},
                  {"ssln", previousSessionLengthSeconds, AnalyticsParameter::IfKnown},
                  {"taws", timeAwayFromSessionSeconds, AnalyticsParameter::IfKnown},
                  {"sstm", sessionStartDateTime, AnalyticsParameter::IfKnown},
                  {"ctx", launchContext},
                  {"lang", language},
                  {"isa", supportsASTC})
};

struct FirstInstallEvent {
  std::string uaChannel;
  ANALYTICS_EVENT("FirstInstall", Progression, {"ua", uaChannel})
};

struct UAConversionEvent {
  std::string conversionData;
  std::string attributionId;  // of this installation
  ANALYTICS_EVENT("UAConversion", Session, {"cvrs", conversionData}, {"apfi", attributionId})
};

struct OpenedFromNotificationEvent {
  std::string notificationId, notificationType;
  ANALYTICS_EVENT("OpenedFromNotification",
                  Progression,
                  {"ntfnid", notificationId},
                  {"ntfntyp", notificationType})
};

struct PermissionsChangedEvent {
  std::string permissionName;
  bool isAllowed = false;
  // The key isa holds the permission's answer here, but ASTC support in SessionStarted.
  ANALYTICS_EVENT("PermissionsChanged", Session, {"isa", isAllowed}, {"ctx", permissionName})
};

struct SettingsChangedEvent {
  std::string key, value;
  ANALYTICS_EVENT("SettingsChanged", Progression, {"stgn", key}, {"stgv", value})
};

struct LoadingTimeEvent {
  std::string context;
  // In milliseconds, though the key taws holds seconds in SessionStarted. A query that adds up
  // taws has to keep the two event names apart.
  int32_t millisecondsInLoad = 0;
  ANALYTICS_EVENT("LoadTime", Progression, {"ctx", context}, {"taws", millisecondsInLoad})
};

struct FPSLowEvent {
  ANALYTICS_EVENT("FPSLow", Progression)
};

struct DataDownloadEvent {
  std::string context;
  // As a signed 32-bit number it ends at 2,147,483,647, just under 2 GiB. A larger download does
  // not fit.
  int32_t size = 0;  // in bytes
  bool isSuccess = false;
  ANALYTICS_EVENT("DataDownload", Progression, {"ctx", context}, {"size", size}, {"succ", isSuccess})
};

struct CMSReloadEvent {
  bool isFull = false;
  // Told as a list under cmsrdb, not joined into one string as the popup record does with its
  // products.
  std::vector<std::string> dbList;
  bool commitModels = false;
  ANALYTICS_EVENT("CMSReload", Progression, {"cmsrfl", isFull}, {"cmsrdb", dbList}, {"cmsrcm", commitModels})
};

// ---- Screens

struct UiScreenEvent {
  std::string area, context, visitReason, action, itemId;
  // Asked when the struct is made, not when the event is sent. Whoever fills the event long before
  // sending it, or means another moment, must set the field again.
  bool online = isOnline();
  ANALYTICS_EVENT("UIScreen",
                  Progression,
                  {"area", area},
                  {"ctx", context},
                  {"rsn", visitReason},
                  {"act", action},
                  {"iid", itemId},
                  {"oln", online})
};

// The same, of a product.
struct BankUiScreenEvent {
  // These three are what this struct has beyond UiScreenEvent. The fields below repeat that
  // struct's, so a field added to one has to be added to the other by hand.
  std::string productId, offerId, structureId;
  std::string area, context, visitReason, action, itemId;
  bool online = isOnline();
  // The event name is the same as that of UiScreenEvent, so both arrive as one kind of event. What
  // tells them apart is the presence of prid, ofid and strid. The shared keys must therefore keep
  // the same meaning in both structs.
  ANALYTICS_EVENT("UIScreen",
                  Progression,
                  {"prid", productId},
                  {"ofid", offerId},
                  {"strid", structureId},
                  {"area", area},
                  {"ctx", context},
                  {"rsn", visitReason},
                  {"act", action},
                  {"iid", itemId},
                  {"oln", online})
};

struct UiBackButtonUsedEvent {
  std::string target;
  ANALYTICS_EVENT("UIBackButton", Progression, {"ctx", target})
};

struct PopupEvent {
  std::string name, classType, action;
  ANALYTICS_EVENT("Popup", Progression, {"nam", name}, {"clst", classType}, {"act", action})
};

// ---- The account

struct BackendAuthenticationLogin {
  bool success = false;
  // The key oln tells the success of the login here, while in UIScreen it tells whether the device
  // was online.
  ANALYTICS_EVENT("BackendAuthenticationLogin", Progression, {"oln", success})
};

struct IdentityLinkageEvent {
  std::string provider;
  bool signingIn = false;
  // The first two are the ids of the user before and after, told as puid and cuid. The third
  // belongs to the provider and goes with pvid, beside its name in pvnm.
  std::string previousUserId, currentUserId, providerId;
  ANALYTICS_EVENT("IdentityLinkage",
                  Progression,
                  {"pvnm", provider},
                  {"issi", signingIn},
                  {"puid", previousUserId},
                  {"cuid", currentUserId},
                  {"pvid", providerId})
};

struct AccountDeletionEvent {
  std::string context;
  int32_t count = 0;
  // Shares the key puid with IdentityLinkage, where it also holds the user id from before the
  // change.
  std::string previousUserId;
  ANALYTICS_EVENT("AccountDeletion", Wallet, {"ctx", context}, {"cnt", count}, {"puid", previousUserId})
};

struct NameChangedEvent {
  std::string newName, context;
  ANALYTICS_EVENT("NameChanged", Session, {"nam", newName}, {"ctx", context})
};

struct SocialProfileUpdatedEvent {
  std::string name, avatar;
  ANALYTICS_EVENT("UpdateSocialProfile", Progression, {"spnam", name}, {"spavt", avatar})
};

struct SocialPlatformEvent {
  std::string context, ui, platform;
  // The keys are borrowed from UIScreen: area holds the ui field and rsn holds the platform, not a
  // reason.
  ANALYTICS_EVENT("SocialPlatform", Progression, {"ctx", context}, {"area", ui}, {"rsn", platform})
};

struct SupportEvent {
  std::string name;
  std::string currencyId;  // empty for what is no currency
  std::string itemName, misc;
  int32_t amount = 0;
  // The currency is turned into a Json value here, whereas StoreItemPurchased hands its cryd over
  // as a plain string. Keep the wrapping when editing the list, since it decides which type the
  // parameter is made from. The amount goes under camt, which means a price in the purchase events
  // and a coin reward in CustomerOrder.
  ANALYTICS_EVENT("CustomerSupport",
                  Wallet,
                  {"nam", name},
                  {"cryd", Json(currencyId)},
                  {"iid", itemName},
                  {"txt", misc},
                  {"camt", amount})
};

struct InboxEvent {
  std::string context, messageId;
  ANALYTICS_EVENT("Inbox", Progression, {"ctx", context}, {"mid", messageId})
};

struct AudienceSurveyEvent {
  std::string context;
  ANALYTICS_EVENT("Survey", Progression, {"ctx", context})
};

struct InGameSurveyPresentedEvent {
  std::string surveyId;
  ANALYTICS_EVENT("InGameSurveyPresented", Progression, {"sid", surveyId})
};

struct InGameSurveyResponseEvent {
  std::string surveyId, answerId;
  ANALYTICS_EVENT("InGameSurveyResponse", Progression, {"sid", surveyId}, {"aid", answerId})
};

// ---- Experiments and segments

struct ABTestAssignEvent {
  std::string testId, newVariant;
  ANALYTICS_EVENT("ABAssign", Progression, {"abid", testId}, {"abng", newVariant})
};

// Has the fields and keys of ABAssign, so abng again holds the new variant. The previous variant
// is not told; ABReRoll is the event that has both.
struct ABTestReassignEvent : ABTestAssignEvent {
  ANALYTICS_NAME("ABReassign", Progression)
};

struct ABTestReRollEvent {
  std::string testId;
  // Revisions start at -1, so that one nobody has set differs from a real revision 0. Both are
  // listed without IfKnown, so an unset one is told as -1.
  int32_t previousRevision = -1, newRevision = -1;
  std::string previousVariant, newVariant;
  // The third and fourth letters tell these keys apart: p or n for previous or new, then r or g
  // for the revision or the variant. For a move from revision 2 to 3, abpr is 2 and abnr is 3.
  ANALYTICS_EVENT("ABReRoll",
                  Progression,
                  {"abid", testId},
                  {"abpr", previousRevision},
                  {"abnr", newRevision},
                  {"abpg", previousVariant},
                  {"abng", newVariant})
};

// One test with one variant and its revision. ABInfo uses this record for two of its lists, so a
// change to the keys shows up under both ab and abU.
struct ABTestVariantsEventData {
  std::string testId, variantId;
  int32_t revision = 0;
  ANALYTICS_RECORD({"test", testId}, {"variant", variantId}, {"revision", revision})
};

struct ABTestGroupVariantsEventData {
  std::string testId;
  std::vector<std::string> variantIds;
  // The key variant holds a single string here too, as in the record above, but it may contain
  // several ids that joined has put together. Whoever reads it must split it, and a revision is
  // not told.
  ANALYTICS_RECORD({"test", testId}, {"variant", joined(variantIds)})
};

struct ABTestInfoEvent {
  std::vector<ABTestVariantsEventData> variants;
  std::vector<ABTestGroupVariantsEventData> group;  // all that are tracked
  std::vector<ABTestVariantsEventData> player;      // the player's, where it is tracked
  std::vector<std::string> pending;
  // The four keys differ by one capital letter at the end: ab for the variants, abG for the group,
  // abU for the player and abP for what is pending. The first three hold lists of records, the
  // last a list of plain strings.
  ANALYTICS_EVENT("ABInfo", Progression, {"ab", variants}, {"abG", group}, {"abU", player}, {"abP", pending})
};

struct SegmentChangedDataEntry {
  std::string segmentId;
  // One entry serves both directions: true tells that the segment was assigned, false that it no
  // longer is or was not. A single event can thus mix gained and lost segments.
  bool isAssigned = false;
  ANALYTICS_RECORD({"psegid", segmentId}, {"psegas", isAssigned})
};

struct PlayerSegmentsChangedEvent {
  std::vector<SegmentChangedDataEntry> data;
  ANALYTICS_EVENT("PlayerSegmentsChanged", Progression, {"psegs", data})
};

// ---- The story and the town

struct IntroCutsceneEvent {
  bool wasSkipped = false;
  int32_t timeElapsed = 0;  // in seconds
  // The key tics holds seconds, as it does in ConversationComplete.
  ANALYTICS_EVENT("IntroCutscene", Progression, {"skp", wasSkipped}, {"tics", timeElapsed})
};

struct TutorialStepCompleteEvent {
  std::string tutorialId;
  std::string stepId;  // empty for the whole lesson
  // The step is handed over as a Json value, the tutorial as a plain string. An empty step stands
  // for the whole lesson, so a caller must not leave it empty for a single step, or the lesson
  // would count as finished.
  ANALYTICS_EVENT("TutorialStepComplete", Progression, {"tuti", tutorialId}, {"tutn", Json(stepId)})
};

struct GameTutorialCompleteEvent {
  ANALYTICS_EVENT("TutorialComplete", Wallet)
};

struct ConversationCompleteEvent {
  std::string conversationName;
  int32_t timeInConversationSeconds = 0;
  bool skipped = false, isOptional = false;
  ANALYTICS_EVENT("ConversationComplete",
                  Progression,
                  {"cvnm", conversationName},
                  {"tics", timeInConversationSeconds},
                  {"skp", skipped},
                  {"opt", isOptional})
};

struct UpgradeChoiceEvent {
  std::string choiceId, text;
  // Told as cup. It separates a later change of a decoration from the first choice, which
  // otherwise send the same keys.
  bool isRedecoration = false;
  std::string context;
  ANALYTICS_EVENT(
      "ChatChoice", Progression, {"ccid", choiceId}, {"txt", text}, {"cup", isRedecoration}, {"ctx", context})
};

struct GameDayCompletedEvent {
  int32_t gameDay = 0;
  ANALYTICS_EVENT("GameDayCompleted", Progression)
};

struct LevelUpEvent {
  int32_t newLevel = 0;
  ANALYTICS_EVENT("LevelUp", Wallet)
};

struct ProgressionPackUnlockedEvent {
  std::string name;
  int32_t cooldown = 0;
  ANALYTICS_EVENT("ProgressionPackUnlocked", Wallet, {"nam", name}, {"cldn", cooldown})
};

struct MetaItemShopPreviewEvent {
  std::string source, item;
  // The previewed item goes under ctx, not under iid as in UIScreen.
  ANALYTICS_EVENT("MetaItemShopPreview", WalletDiff, {"src", source}, {"ctx", item})
};

// ---- What players get and spend

struct CurrencySpentEvent {
  std::string context;
  int32_t amountGained = 0;
  WalletEventData walletDiff;
  // The amount and the wallet change are separate values that the caller fills on its own; nothing
  // here derives one from the other or checks that they agree.
  ANALYTICS_EVENT("CurrencySpent", WalletDiff, {"ctx", context}, {"amt", amountGained}, {"wltd", walletDiff})
};

struct CurrencyEarnedEvent {
  std::string context;
  // The backend goes by this string and not by the struct's name, so renaming the struct leaves
  // the event alone, while touching the string starts a new event there.
  ANALYTICS_EVENT("CurrencyEarner", Progression, {"ctx", context})
};

struct RewardClaimedEvent {
  std::string context, reason, id, rewardInstanceId;
  WalletEventData walletDiff;
  // The context and the reward id are handed over as Json values, the reason and the instance id
  // as plain strings. The id under rwid names the reward, and the one under riid a single granting
  // of it.
  ANALYTICS_EVENT("RewardClaimed",
                  WalletDiff,
                  {"ctx", Json(context)},
                  {"rsn", reason},
                  {"rwid", Json(id)},
                  {"riid", rewardInstanceId},
                  {"wltd", walletDiff})
};

struct PendingMetaRewardAddedEvent {
  std::string context;
  // WalletEventData describes rewards here, not a change that has happened to the wallet. The key
  // tells which is meant: rlst for what is to be given, wltd for what has changed.
  WalletEventData rewardList;
  ANALYTICS_EVENT("MetaPendingRewardAdded", Wallet, {"ctx", context}, {"rlst", rewardList})
};

struct PendingMetaRewardClaimedEvent {
  // Uses the same key as MetaPendingRewardAdded, so that what was added can be compared with what
  // was claimed. There is no context on this side.
  WalletEventData rewardList;
  ANALYTICS_EVENT("MetaPendingRewardClaimed", Wallet, {"rlst", rewardList})
};

// For outside services alone.
struct GemBalanceChangedEvent {
  float newValue = 0, oldValue = 0;
  // The keys differ in the last letter: baln is the new balance and balo the old one. Going from
  // 50 to 30 gems gives baln 30 and balo 50.
  ANALYTICS_EVENT("GemBalanceChanged", Nothing, {"baln", newValue}, {"balo", oldValue})
};

struct OutOfEnergyEvent {
  std::string energyType;
  ANALYTICS_EVENT("OutOfEnergy", Wallet, {"nrgt", energyType})
};

struct TipJarEvent {
  std::string context, tipJarId;
  ANALYTICS_EVENT("TipJar", WalletDiff, {"ctx", context}, {"tjid", tipJarId})
};

// Points that were left of the last jar.
struct TipJarClearEvent {
  std::string tipJarId;
  WalletEventData walletDiff;
  // Goes out under the same name as TipJarEvent, with a fixed context of clear and the wallet
  // change added. A TipJarEvent with that context would look like this one without its wltd, so
  // callers should keep the word for this struct.
  ANALYTICS_EVENT("TipJar", WalletDiff, {"ctx", "clear"}, {"tjid", tipJarId}, {"wltd", walletDiff})
};

// ---- The shop

struct BankOpenedEvent {
  std::vector<std::string> availableProducts;
  std::string visitId;
  // Here itms is a list of plain product ids. In MonetisationPopupTracking and StoreItemsOffered
  // the same key holds a list of records.
  ANALYTICS_EVENT("BankOpened", WalletDiff, {"itms", availableProducts}, {"vid", visitId})
};

// A popup that the player saw, and what it offered.
struct MonetisationPopupTrackingDataComponent {
  std::string assetId, popupDepth, className;
  std::vector<std::string> availableProducts;  // those for money
  // Stays empty when no offer runs out, which is different from 0, an offer that ends now.
  std::optional<int32_t> offerTimeRemaining;   // in seconds, of the offer that ends first
  std::string trackedButton;
  // Most keys are spelled out here, unlike the short ones of the events. The products are joined
  // into one string, so an element of the tracking list stays flat, with no list inside it.
  ANALYTICS_RECORD({"asid", assetId},
                   {"className", className},
                   {"availableProducts", joined(availableProducts)},
                   {"popupDepth", popupDepth},
                   {"time", offerTimeRemaining},
                   {"button", trackedButton})
};

// All of one stretch.
struct MonetisationPopupTrackingEvent {
  // One element for each popup of the stretch, in the order in which the caller adds them; nothing
  // here sorts or merges them.
  std::vector<MonetisationPopupTrackingDataComponent> trackingData;
  std::optional<std::string> segmentsId;
  std::string visitId;
  // The segments are optional but listed without IfKnown, unlike the optional values of
  // SessionStarted. Adding the flag would change what the backend gets when they are empty.
  ANALYTICS_EVENT("MonetisationPopupTracking",
                  WalletDiff,
                  {"itms", trackingData},
                  {"psegids", segmentsId},
                  {"vid", visitId})
};

// A purchase for money, whatever becomes of it.
struct IAPEvent {
  std::string itemId, outcome, transactionStore, transactionId, orderId;
  // An event whose caller gives no reason still tells frs as 7, and that includes a purchase that
  // succeeded. So frs has a meaning only together with the outcome or the event's name.
  int32_t purchaseFailureReason = 7;  // as the platform's store numbers them: unknown
  std::string currencyCode;
  // Left empty when the store has told no price, so that an unknown price cannot be taken for a
  // free product. It is in the unit of currencyCode, and without that code the number says little.
  std::optional<double> localizedPrice;
  std::string productId, purchaseId, offerId, structureId;
  std::optional<int32_t> offerTimeRemaining;  // in seconds
  std::optional<std::string> segmentsId;
  WalletEventData walletDiff;
  // A record without a name of its own: the four structs below supply one each and share these
  // keys. A key added here reaches the start, the success, the failure and the cancelling of a
  // purchase at once. Only camt is marked IfKnown; the other optionals, time and psegids, are not.
  ANALYTICS_RECORD({"iid", itemId},
                   {"otc", outcome},
                   {"tst", transactionStore},
                   {"tid", transactionId},
                   {"oid", orderId},
                   {"frs", purchaseFailureReason},
                   {"ccod", currencyCode},
                   {"camt", localizedPrice, AnalyticsParameter::IfKnown},
                   {"prid", productId},
                   {"purchid", purchaseId},
                   {"ofid", offerId},
                   {"strid", structureId},
                   {"time", offerTimeRemaining},
                   {"psegids", segmentsId},
                   {"wltd", walletDiff})
};
// The first of the four names. At this point the transaction fields may have nothing to hold yet,
// and they are then told as the empty strings they start with.
struct IapStartEvent : IAPEvent {
  ANALYTICS_NAME("IAPStart", WalletDiff)
};
struct IapSuccessEvent : IAPEvent {
  ANALYTICS_NAME("IAPSuccess", WalletDiff)
};
struct IapFailEvent : IAPEvent {
  ANALYTICS_NAME("IAPFail", WalletDiff)
};
// Told as IAPCancel, apart from IAPFail, so that a player who backs out is not counted among the
// failures. The struct's name does not appear in the event.
struct IapFailCancel : IAPEvent {
  ANALYTICS_NAME("IAPCancel", WalletDiff)
};

struct BoardItemAndCount {
  std::string path;
  // The level is told just as it is stored. There is no shift from 0 to 1 as in BoardItemChange,
  // so the caller must put in the number that is meant to be seen.
  int32_t level = 0, count = 0;
  std::string itemType;
  ANALYTICS_RECORD({"path", path}, {"level", level}, {"count", count}, {"itemType", itemType})
};

struct StoreItemsOfferedEvent {
  std::vector<BoardItemAndCount> items;
  std::string context;
  ANALYTICS_EVENT("StoreItemsOffered", Progression, {"itms", items}, {"ctx", context})
};

struct StoreItemPurchasedEvent {
  std::string path;
  int32_t level = 0, cost = 0;
  std::string context, itemType, currencyId;
  // Describes the bought item under objp, objl and objt, whereas StoreItemsOffered uses path,
  // level and itemType for the same things. Comparing offers with purchases means matching path
  // with objp.
  ANALYTICS_EVENT("StoreItemPurchased",
                  WalletDiff,
                  {"objp", path},
                  {"objl", level},
                  {"cost", cost},
                  {"ctx", context},
                  {"objt", itemType},
                  {"cryd", currencyId})
};

// ---- Ads

// Some items of a kind, to which something happened. The level counts from 0 and is told from 1 on; what has
// none has -1.
struct BoardItemChange {
  std::string path;
  // The default level of 0 is a real one, told as 1; level 3 is told as 4. An item without levels
  // needs -1 set by the caller, as leaving the field alone would claim the first level.
  int32_t level = 0, count = 0, cost = 0;
  std::string type, subtype;
  // Written by hand and not made by ANALYTICS_RECORD, because the level has to be shifted on the
  // way out. A new field needs its own line there, or it is not told.
  Json toJson() const;
};

// What ads were offered for, counted. Each offer of a minute is in one event.
struct AdOfferedDiff {
  struct Count {
    std::string adType;
    int32_t count = 0;
    ANALYTICS_RECORD({"ctx", adType}, {"amt", count})
  };
  // One entry for each type of ad with its number of offers. The two lists below name the items
  // themselves, for bubbles and for generators.
  std::vector<Count> adOfferCounts;
  std::vector<BoardItemChange> bubbleAdObjects, generatorAdObjects;
  // Also written by hand, so a new list has to be added there as well as here.
  Json toJson() const;
};

struct AdOfferedStatePollEvent {
  AdOfferedDiff adOfferedDiff;
  // The whole diff goes as one value under adff, and the event has no other keys. What a minute
  // gathered is thus in a single parameter.
  ANALYTICS_EVENT("AdOffered", Progression, {"adff", adOfferedDiff})
};

struct BoardItemInfoData {
  std::vector<BoardItemChange> itemList;
  // Wraps the list in an object of its own. Within AdStarted, which uses itms for the outer key
  // too, a reader finds the items at itms and then itms again.
  ANALYTICS_RECORD({"itms", itemList})
};

struct AdStartedEvent {
  std::string context, reason, networkName, creativeName;
  // Empty for an ad that is not tied to an item. It is listed without IfKnown, so the key is not
  // marked to be dropped in that case.
  std::optional<BoardItemInfoData> boardItemInfo;  // what the ad is watched for
  ANALYTICS_EVENT("AdStarted",
                  Progression,
                  {"ctx", context},
                  {"rsn", reason},
                  {"adn", networkName},
                  {"adc", creativeName},
                  {"itms", boardItemInfo})
};

struct AdWatchedEvent {
  std::string context, reason;
  std::string outcome;  // the name of a RewardedAdEndState
  std::string networkName, creativeName;
  // Kept as text, so the number reaches the backend with the digits it was written with and is not
  // rounded as a float. Whoever fills it must not use a decimal comma.
  std::string revenue;  // a number with a point
  std::string objectPath;
  // Optional because 0 is a possible level; an ad that has nothing to do with an item leaves it
  // empty.
  std::optional<int32_t> objectLevel;
  WalletEventData walletDiff;
  ANALYTICS_EVENT("AdWatched",
                  WalletDiff,
                  {"ctx", context},
                  {"rsn", reason},
                  {"otc", outcome},
                  {"adn", networkName},
                  {"adc", creativeName},
                  {"adrv", revenue},
                  {"objp", objectPath},
                  {"objl", objectLevel},
                  {"wltd", walletDiff})
};

// ---- Boards

// Of an item: "bstr" for a booster, "gen" for a generator, "obj" for all else.
std::string GetItemTypeForEntity(const GameEntityDefinition& item);

struct InitialBoardCreatedEvent {
  ANALYTICS_EVENT("InitialBoardCreated", Progression)
};
struct CoreOpenedEvent {
  ANALYTICS_EVENT("CoreOpened", Board)
};
struct CoreClosedEvent {
  ANALYTICS_EVENT("CoreClosed", Board)
};
// Names the board the player goes to. The board that is left is not among the keys.
struct CoreSwitchedEvent {
  std::string newBoardId;
  ANALYTICS_EVENT("CoreSwitched", Board, {"newboard", newBoardId})
};
// Once a minute, when something happened.
struct CoreStatePollEvent {
  ANALYTICS_EVENT("CoreStatePoll", Board)
};

struct AllWreckageClearedEvent {
  ANALYTICS_EVENT("AllWreckageCleared", Board)
};
struct AllGeneratorsOnCooldownEvent {
  ANALYTICS_EVENT("AllGeneratorsOnCooldown", Board)
};
struct OutOfMovesEvent {
  ANALYTICS_EVENT("OutOfMoves", Wallet)
};

struct SlotPurchasedEvent {
  // Told as slid. The index is passed on as it stands, without a shift to counting from 1.
  int32_t slotIndex = 0, cost = 0;
  std::string currencyId;
  ANALYTICS_EVENT("SlotPurchased", Board, {"slid", slotIndex}, {"cost", cost}, {"cryd", currencyId})
};

struct RequiredCoinsReachedEvent {
  // Goes under cost although nothing is paid: it is the threshold that was reached. Sums over cost
  // must leave this event out.
  int32_t coinsRequired = 0;
  ANALYTICS_EVENT("RequiredCoinsReached", Board, {"cost", coinsRequired})
};

struct ObjectUnlockedEvent {
  std::string path, type;
  // Told as it stands, like the other objl values that come straight from a field. A caller that
  // counts levels from 0 has to shift the number first.
  int32_t level = 0;
  ANALYTICS_EVENT("ObjectUnlocked", Wallet, {"objp", path}, {"objt", type}, {"objl", level})
};

struct BoardItemSoldEvent {
  std::string path;
  int32_t level = 0, cost = 0;
  std::string currencyId, itemType;
  // BoardItemUnsold has the same five keys, so a sale can be set against its undoing. Change both
  // lists together.
  ANALYTICS_EVENT("BoardItemSold",
                  Progression,
                  {"objp", path},
                  {"objl", level},
                  {"cost", cost},
                  {"cryd", currencyId},
                  {"objt", itemType})
};

// The cost is positive or negative as the caller gives it; nothing here turns the sign for taking
// a sale back.
struct BoardItemUnsoldEvent {
  std::string path;
  int32_t level = 0, cost = 0;
  std::string currencyId, itemType;
  ANALYTICS_EVENT("BoardItemUnsold",
                  Progression,
                  {"objp", path},
                  {"objl", level},
                  {"cost", cost},
                  {"cryd", currencyId},
                  {"objt", itemType})
};

struct BubbleItemAppearedEvent {
  std::string path;
  int32_t level = 0, cost = 0, cooldown = 0;
  std::string itemType;
  bool adOffered = false;
  std::string iid;
  // The first of three bubble events that share objp, objl, cost, cldn, objt, adof and iid. They
  // are separate structs with no common base, so a change to a shared key has to be made three
  // times.
  ANALYTICS_EVENT("BubbleItemAppeared",
                  Progression,
                  {"objp", path},
                  {"objl", level},
                  {"cost", cost},
                  {"cldn", cooldown},
                  {"objt", itemType},
                  {"adof", adOffered},
                  {"iid", iid})
};

struct BubbleItemPurchasedEvent {
  std::string path;
  int32_t level = 0, cost = 0, cooldown = 0;
  std::string itemType;
  // Two flags, since an ad can be offered and the bubble still be bought in another way. Offered
  // without watched tells exactly that.
  bool adOffered = false, adWatched = false;
  std::string iid;
  // Belongs to the category Board, while the appearing and the removal of a bubble belong to
  // Progression. It also has adwa, which the other two lack.
  ANALYTICS_EVENT("BubbleItemPurchased",
                  Board,
                  {"objp", path},
                  {"objl", level},
                  {"cost", cost},
                  {"cldn", cooldown},
                  {"objt", itemType},
                  {"adof", adOffered},
                  {"adwa", adWatched},
                  {"iid", iid})
};

struct BubbleItemRemovedEvent {
  std::string path;
  int32_t level = 0, cost = 0, cooldown = 0;
  std::string itemType;
  bool adOffered = false;
  // The context tells how the bubble went away; the other two events have no such key, as their
  // names say enough.
  std::string ctx, iid;
  ANALYTICS_EVENT("BubbleItemRemoved",
                  Progression,
                  {"objp", path},
                  {"objl", level},
                  {"cost", cost},
                  {"cldn", cooldown},
                  {"objt", itemType},
                  {"adof", adOffered},
                  {"ctx", ctx},
                  {"iid", iid})
};

struct ChestOpenedEvent {
  std::string path;
  int32_t level = 0;
  ANALYTICS_EVENT("ChestOpened", Board, {"objp", path}, {"objl", level})
};

// Tells the path and level under the keys of ChestOpened. The opening that empties a chest is one
// event and the emptying another, so counting both would count one tap twice if both are sent for
// it.
struct ChestDepletedEvent : ChestOpenedEvent {
  ANALYTICS_NAME("ChestDepleted", Board)
};

struct ChoiceChestOpenedEvent {
  std::string chestName, chosenItem;
  // Here iid is the item the player picked and nam the chest it came from.
  ANALYTICS_EVENT("ChoiceChestOpened", Progression, {"nam", chestName}, {"iid", chosenItem})
};

struct GeneratorCooldownEvent {
  std::string objectId, context;
  int32_t cost = 0, time = 0;
  // A number and not a flag: it starts at -1, which neither a plain yes nor a no would give. In
  // the bubble events adof is true or false, so a reader has to expect both types under this key.
  int32_t adOffered = -1;
  bool adWatched = false;
  // The time goes under tsgn, not under cldn as the cooldown of a bubble does.
  ANALYTICS_EVENT("GeneratorCooldown",
                  WalletDiff,
                  {"iid", objectId},
                  {"ctx", context},
                  {"cost", cost},
                  {"tsgn", time},
                  {"adof", adOffered},
                  {"adwa", adWatched})
};

// What a booster was used on, with the seconds that were left and those that it saved.
struct BoosterTargetData {
  int32_t level = 0;
  std::string path, type;
  // The cooldown is what was left, and the amount is what the booster took off.
  int32_t cooldown = 0, amount = 0;
  ANALYTICS_RECORD({"objl", level}, {"objp", path}, {"objt", type}, {"cldn", cooldown}, {"amt", amount})
};

// The bus has a BoosterActivatedEvent of its own.
struct BoosterUsedEvent {
  std::string boosterType, path;
  int32_t level = 0;
  std::string type;
  std::vector<BoosterTargetData> targetData;
  // The keys objp, objl and objt describe the booster itself; what it worked on is in trgt, one
  // record for each target. The targets use the same three keys one level deeper, so a reader must
  // not mix up the levels.
  ANALYTICS_EVENT("BoosterActivated",
                  Board,
                  {"ctx", boosterType},
                  {"objp", path},
                  {"objl", level},
                  {"objt", type},
                  {"trgt", targetData})
};

// ---- Customers

struct EffortInfo {
  std::string id;
  // A fraction is possible here, unlike in the amt of quests and ads, which are whole numbers.
  float amt = 0;
  ANALYTICS_RECORD({"id", id}, {"amt", amt})
};

struct CustomerOrderRequirement {
  std::string id;
  int32_t count = 0;
  // Empty means that no effort was worked out, and an empty list that it was and nothing came of
  // it.
  std::optional<std::vector<EffortInfo>> effort;
  std::string itemType, path;
  int32_t level = 0;
  ANALYTICS_RECORD({"id", id},
                   {"count", count},
                   {"effort", effort},
                   {"itemType", itemType},
                   {"path", path},
                   {"level", level})
};

struct CustomerOrderEvent {
  std::string context;
  std::vector<CustomerOrderRequirement> requirements;
  int32_t coinReward = 0;
  std::string customerType, customerOrderId, customerOrderSlotId, effortRange, effortType;
  int32_t cooldown = 0;
  std::string tipJarId;
  // The list holds what the customer promises, the diff what changed in the wallet. The coins also
  // stand alone in coinReward under camt, so adding camt to the rewards may count them twice.
  WalletEventData rewardList, walletDiff;
  // The effort's range goes under bucket and its type under crit. The slot id under cosid is one
  // letter away from coid, the order itself.
  ANALYTICS_EVENT("CustomerOrder",
                  WalletDiff,
                  {"ctx", context},
                  {"req", requirements},
                  {"camt", coinReward},
                  {"type", customerType},
                  {"coid", customerOrderId},
                  {"cosid", customerOrderSlotId},
                  {"bucket", effortRange},
                  {"crit", effortType},
                  {"cldn", cooldown},
                  {"tjid", tipJarId},
                  {"rlst", rewardList},
                  {"wltd", walletDiff})
};

struct CallACustomerEvent {
  std::string customerOrderId;
  // The count is told as cnt and is whatever the caller has kept; the event does not count by
  // itself.
  int32_t usageCount = 0, cost = 0;
  ANALYTICS_EVENT(
      "CallACustomer", Progression, {"coid", customerOrderId}, {"cnt", usageCount}, {"cost", cost})
};

// ---- Live events

namespace LiveOpsMilestoneCompleteEventContext {
inline constexpr const char* EventStart = "start";
inline constexpr const char* EventEnd = "end";
inline constexpr const char* PhaseStart = "phaseStart";
// A goal has three separate words: completed, acknowledged and collected. The last is told simply
// as goal, so a search for goalCollected finds nothing. The strings reach the backend as they are;
// the C++ names can change without harm.
inline constexpr const char* EventGoalCompleted = "goalCompleted";
inline constexpr const char* EventGoalAcknowledged = "goalAcknowledged";
inline constexpr const char* EventGoalCollected = "goal";
inline constexpr const char* EventPremiumGoalCollected = "goalPremium";
}  // namespace LiveOpsMilestoneCompleteEventContext

struct LiveOpsMilestoneCompleteEvent {
  std::string eventId, instanceId;
  // The iteration and the phase start at -1, which cannot be a real index. The milestone and the
  // rank start at 0, so for them an unset value looks like a zero that was set.
  int32_t iterationId = -1, phaseId = -1, milestoneIndex = 0, leaderboardRank = 0;
  std::string leaderboardLeague, context;
  ANALYTICS_EVENT("LOpsMilestoneComplete",
                  WalletDiff,
                  {"evt", eventId},
                  {"id", instanceId},
                  {"it", iterationId},
                  {"pid", phaseId},
                  {"mil", milestoneIndex},
                  {"lrnk", leaderboardRank},
                  {"league", leaderboardLeague},
                  {"ctx", context})
};

struct LiveOpsCommunityGoalAcknowledgedEvent {
  int32_t communityGoalMilestone = 0;
  std::string eventId, instanceId;
  int32_t iterationId = -1, phaseId = -1;
  std::string context;
  // Apart from comgoal this has the same keys as LOpsMilestoneComplete. The milestone and the rank
  // are fixed at 0 and the league at null, because there is none to tell, so one query can read
  // both events. A key added to one belongs in the other.
  ANALYTICS_EVENT("LOpsCommunityGoalAcknowledged",
                  WalletDiff,
                  {"comgoal", communityGoalMilestone},
                  {"evt", eventId},
                  {"id", instanceId},
                  {"it", iterationId},
                  {"pid", phaseId},
                  {"mil", 0},
                  {"lrnk", 0},
                  {"league", Json()},
                  {"ctx", context})
};

namespace LeagueChangeEventContext {
// The four values for the ctx of LeagueChange. Remains is one of them, so a player who keeps the
// league is reported too, despite the event's name.
inline constexpr const char* Start = "start";
inline constexpr const char* Remains = "remains";
inline constexpr const char* Promoted = "promoted";
inline constexpr const char* Demoted = "demoted";
}  // namespace LeagueChangeEventContext

struct LeagueChangeEvent {
  std::string eventId, instanceId;
  int32_t iterationId = -1, leaderboardRank = 0;
  std::string leaderboardLeague, context;
  // The league and rank use the keys league and lrnk of LOpsMilestoneComplete. There is one league
  // in the event, and the context tells which way the player came to it.
  ANALYTICS_EVENT("LeagueChange",
                  Progression,
                  {"evt", eventId},
                  {"id", instanceId},
                  {"it", iterationId},
                  {"lrnk", leaderboardRank},
                  {"league", leaderboardLeague},
                  {"ctx", context})
};

struct PremiumPassActivatedEvent {
  ANALYTICS_EVENT("PremiumPassActivated", Progression)
};

struct SchedulerLiveOpOccurrenceUpgradeEvent {
  std::string LegacyScheduleId, LegacyIterationId, TemplateId, OccurrenceId, SegmentId;
  // The keys are easy to confuse: schlsid is the legacy schedule and schliid the legacy iteration,
  // while schsid, without the l, is the segment. The struct's full name, Event included, is the
  // name that is sent.
  ANALYTICS_EVENT("SchedulerLiveOpOccurrenceUpgradeEvent",
                  Progression,
                  {"schlsid", LegacyScheduleId},
                  {"schliid", LegacyIterationId},
                  {"schtid", TemplateId},
                  {"schoid", OccurrenceId},
                  {"schsid", SegmentId})
};

// Adds no field, so the legacy ids and the ids of the new occurrence are told here as well, under
// the same five keys.
struct SchedulerLiveOpOccurrenceLegacyCompleteEvent : SchedulerLiveOpOccurrenceUpgradeEvent {
  ANALYTICS_NAME("SchedulerLiveOpOccurrenceLegacyCompleteEvent", Progression)
};

struct SchedulerNoLongerSupportedEvent {
  std::string eventId, TemplateId, OccurrenceId, SegmentId;
  // The event id takes the place of the two legacy ids; the other three keys are those of the
  // upgrade event.
  ANALYTICS_EVENT("SchedulerNoLongerSupportedEvent",
                  Progression,
                  {"evt", eventId},
                  {"schtid", TemplateId},
                  {"schoid", OccurrenceId},
                  {"schsid", SegmentId})
};

struct SchedulerDummyOccurrenceEvent {
  std::string TemplateId, OccurrenceId, SegmentId;
  ANALYTICS_EVENT("SchedulerDummyOccurrenceEvent",
                  Progression,
                  {"schtid", TemplateId},
                  {"schoid", OccurrenceId},
                  {"schsid", SegmentId})
};

// ---- Quests

namespace QuestEventContext {
// These values begin with a capital, unlike the contexts of the live events. A comparison on the
// backend that heeds case depends on it, so keep the spelling.
inline constexpr const char* Started = "Started";
inline constexpr const char* Completed = "Completed";
inline constexpr const char* Claimed = "Claimed";
// Apart from Claimed, so that rewards the player took can be told from those the game handed out.
inline constexpr const char* AutoClaimed = "AutoClaimed";
inline constexpr const char* Expired = "Expired";
}  // namespace QuestEventContext

// What a quest asks for. The level is told with the path alone.
struct QuestTrackerData {
  std::string trackerType, itemType, path;
  int32_t level = 0;
  // With an empty path the level becomes a null Json, which IfKnown then leaves out; with a path,
  // level 0 is told as 0. Without the check, a quest that asks for no particular item would seem
  // to ask for one of level 0.
  ANALYTICS_RECORD({"qtracker", trackerType},
                   {"itemType", itemType, AnalyticsParameter::IfKnown},
                   {"level", path.empty() ? Json() : Json(level), AnalyticsParameter::IfKnown},
                   {"path", path, AnalyticsParameter::IfKnown})
};

struct QuestEvent {
  std::string questId, context;
  int32_t amount = 0;
  std::vector<QuestTrackerData> requirements;
  std::string eventId, eventInstanceId, questType;
  int32_t timesCompleted = 0;
  WalletEventData rewardList;
  // The quest itself is under qid, and id holds the instance of the live event it belongs to. The
  // rewards go under rlst as what the quest gives; there is no wltd among the keys.
  ANALYTICS_EVENT("Quest",
                  WalletDiff,
                  {"qid", questId},
                  {"ctx", context},
                  {"amt", amount},
                  {"req", requirements},
                  {"evt", eventId},
                  {"id", eventInstanceId},
                  {"qtype", questType},
                  {"qtcmp", timesCompleted},
                  {"rlst", rewardList})
};

struct DailyQuestData {
  std::string questId, questType;
  int32_t amount = 0;
  // Uses the keys qid, qtype and amt of the Quest event, so a daily quest can be matched with its
  // own progress.
  ANALYTICS_RECORD({"qid", questId}, {"qtype", questType}, {"amt", amount})
};

struct DailyQuestEvent {
  int32_t iterationID = 0;
  std::string context;
  std::vector<DailyQuestData> quests;
  // One event for the whole set of an iteration, with a record for each quest, and not one event
  // per quest.
  ANALYTICS_EVENT("DailyQuest", WalletDiff, {"it", iterationID}, {"ctx", context}, {"quests", quests})
};

struct DailyQuestStreakEvent {
  int32_t iterationID = 0;
  std::string context;
  // The streak and the milestone are separate numbers, both filled by the caller; the event does
  // not work out one from the other.
  int32_t streak = 0, milestone = 0;
  ANALYTICS_EVENT("DailyQuestStreak",
                  WalletDiff,
                  {"it", iterationID},
                  {"ctx", context},
                  {"strk", streak},
                  {"mil", milestone})
};

// ---- Cards

struct CardAnalyticData {
  std::string roomid, cardid;
  int32_t rarity = 0, total = 0;
  std::string status;  // Normal, Prestige or Points
  int32_t points = 0;
  // The same record is used when a pack is opened and when a prestige is bought, so its keys have
  // to make sense for both.
  ANALYTICS_RECORD({"roomid", roomid},
                   {"cardid", cardid},
                   {"rarity", rarity},
                   {"total", total},
                   {"status", status},
                   {"points", points})
};

struct AlbumAnalyticData {
  std::string roomid;
  std::string milestoneType;  // CardTotal or Unique
  int32_t total = 0, milestoneIndex = 0, milestoneCountRequired = 0;
  // Here req is a plain number, the count that the milestone asks for, while in Quest and
  // CustomerOrder it is a list of records. The milestone's type goes under rwtp.
  ANALYTICS_RECORD({"roomid", roomid},
                   {"rwtp", milestoneType},
                   {"total", total},
                   {"mil", milestoneIndex},
                   {"req", milestoneCountRequired})
};

struct CardPackOpenedEvent {
  // The first id names the kind of pack and is the same for each pack of that kind; the second
  // belongs to this one pack, and by it two openings can be told apart.
  std::string packDefinitionId, packInstanceUniqueId;
  std::vector<CardAnalyticData> cards;
  std::vector<AlbumAnalyticData> albums;
  ANALYTICS_EVENT("CardPackOpened",
                  WalletDiff,
                  {"iid", packDefinitionId},
                  {"uid", packInstanceUniqueId},
                  {"cards", cards},
                  {"albums", albums})
};

struct CardPrestigePurchasedEvent {
  std::vector<CardAnalyticData> cards;
  std::vector<AlbumAnalyticData> albums;
  // Cards and albums go under the same keys as in CardPackOpened, but there is no pack, so iid and
  // uid are missing.
  ANALYTICS_EVENT("CardPrestigePurchased", WalletDiff, {"cards", cards}, {"albums", albums})
};

}  // namespace mirrowen
