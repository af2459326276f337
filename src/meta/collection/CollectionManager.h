#pragma once

#include "content/data/collection/PackRules.h"
#include "content/data/rewards/RewardItem.h"
#include "engine/Event.h"
#include "foundation/IManager.h"
#include "foundation/InjectionContext.h"
#include "meta/ITutorialManager.h"

namespace mirrowen {

class CollectionFeatureConfigDefinition;
class CollectionModelDto;
class CollectionRoomDto;
class MergerRewardUISequenceQueue;
class PackCollectionHistoryDto;
class RewardContext;
class RewardsManager;

// A card of a pack, and what it is to the player who takes it out.
struct PackCard {
  enum class State { New, Normal, Prestige, Duplicate };  // Prestige: the copy that was still missing

  CardDefinition* card;
  State state;
  int32_t count;   // copies, this one included
  int32_t points;  // for a duplicate
};

struct OpenedPack {
  const PackDefinition* pack;  // null once content has lost it
  std::vector<PackCard> cards;

  int32_t points() const;
};

// How far the player is with a room. A prestiged card counts as all the copies that takes.
struct RoomProgress {
  int32_t cards = 0, owned = 0, prestiged = 0, unseen = 0, copies = 0;
};

// What the player collects a room's cards for. A room has two of them at a time: one for having every card,
// and after that for having all of them prestiged; and one for the next number of copies.
struct RoomPrize {
  enum class Kind { Album, CardTotal };

  const Rewards* rewards = nullptr;  // null once all are taken
  int32_t count = 0, total = 0;
  int32_t step = 0;        // as many of its kind come before it
  bool isForGold = false;  // the album is full, and that prize taken

  bool isReady() const { return rewards && count >= total; }
};

// The cards that the player collects. Packs are drawn when they are granted, and lie in the save until they
// are opened: only then do their cards count.
class CollectionManager final : public IManager, public ICardCollection, public ITutorialProvider {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  std::vector<TutorialDefinition*> GetTutorials() const override;

  static bool IsActive();
  static const CollectionFeatureConfigDefinition* config();
  // What has not been explained yet is not on offer. A lesson that content doesn't have keeps nothing back.
  static bool HasLearnt(const VeskItemReference<TutorialDefinition>& lesson);

  // Cards, rooms or waiting packs: whoever shows them looks again.
  Event<> onChange;

  // -- Cards
  int32_t GetCollectedCardCount(const CardDefinition& card) const override;
  std::vector<CardDefinition*> GetUncollectedCards() const override;
  // An open album has a card that is neither the player's nor in a pack that waits.
  bool CanFindNewCard() const;
  bool IsCardPrestiged(const CardDefinition& card) const;
  bool IsNewUnseenCard(const CardDefinition& card) const;
  void SetCardSeenInAlbum(const CardDefinition& card);
  void SetAllSeenInAlbum(const RoomDefinition& room);
  void AddCard(const CardDefinition& card);
  // In collection points, for all copies that are missing.
  int32_t GetPrestigeCost(const CardDefinition& card) const;
  void PrestigeCard(const CardDefinition& card);
  // For testers.
  void DebugSetCardCount(const CardDefinition& card, int32_t count);
  // Takes that pack, and all that came after it, out of the history. Their cards stay.
  void DebugTruncateCollectionHistory(const PackCollectionHistoryDto& first);
  // For lessons: the first that the player has more than once, or else the most common one; both still plain.
  // Null when there is none.
  CardDefinition* GetTutorialCard(bool withSeveral) const;

  // -- Packs
  // Known by that guid, or by a new one where it is empty or taken.
  void AddPack(const PackDefinition& pack, const RewardContext& context, const std::string& guid = {});
  // Some always hold a card that the player lacks. They are worth nothing while there is none.
  bool PromisesNewCard(const PackDefinition& pack) const;
  bool CanKeepPromise(const PackDefinition& pack) const { return !PromisesNewCard(pack) || CanFindNewCard(); }
  // With exactly these cards.
  void AddPack(const PackDefinition& pack,
               const std::vector<CardDefinition*>& cards,
               const RewardContext& context,
               const std::string& guid = {},
               int64_t seed = 0);
  // The one that has waited longest, or null.
  Ref<PackCollectionHistoryDto> GetWaitingPack() const;
  // As things stand now: what was opened before it counts.
  std::vector<PackCard> GetCards(const PackCollectionHistoryDto& pack) const;
  // The player has seen the cards, and gets them; once.
  OpenedPack OpenPack(PackCollectionHistoryDto& pack);

  int32_t GetPendingCardCount(const CardDefinition& card) const override;
  int32_t GetPackOpenCountSinceRarityIncludingUnopenedPacks(const RarityDefinition& rarity) const override;
  int32_t GetPackOpenCountSinceRoomIncludingUnopenedPacks(const RoomDefinition& room) const override;
  int32_t GetPackOpenCountSinceNewCardIncludingUnopenedPacks() const override;

  // -- Rooms
  bool IsRoomAvailable(const RoomDefinition& room) const override;
  std::vector<RoomDefinition*> GetAvailableRooms() const;
  bool HasAcknowledgedRoomUnlock(const RoomDefinition& room) const;
  void AcknowledgeRoomUnlock(const RoomDefinition& room);
  void AcknowledgeAllRoomsUnlock();
  RoomProgress GetProgress(const RoomDefinition& room) const;
  RoomPrize GetPrize(const RoomDefinition& room, RoomPrize::Kind kind) const;
  // For a full one. What comes after it is for a golden one.
  bool HasTakenAlbumPrize(const RoomDefinition& room) const;
  // One that can be taken.
  bool HasPrize(const RoomDefinition& room) const;
  // Or it has just opened.
  bool HasNews(const RoomDefinition& room) const;
  // That of any room, or a pack to open.
  bool HasNews() const;
  // Null also when it was given without a HUD, or is not ready.
  Ref<MergerRewardUISequenceQueue> ClaimPrize(const RoomDefinition& room,
                                              RoomPrize::Kind kind,
                                              SceneObject* from);

 private:
  const CollectionModelDto& cards() const;
  CollectionModelDto& edit();
  CollectionRoomDto& edit(const RoomDefinition& room);
};

// Cards, packs and prestiges, also those that support gives.
void addCollectionRewards(RewardsManager& rewards);

}  // namespace mirrowen
