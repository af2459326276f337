/*
 * Holds the player's traits and segments in maps and a set, and turns them into flat lists of
 * records for the save and back. Reset sets up the rules by which some traits follow from others;
 * these rules are not saved, so LoadFromDto begins with Reset and then fills in the stored values.
 * The order of traits and their history in memory is rebuilt from the id that a record carries.
 */
#include "save/player/SegmentationModel.h"

#include "foundation/Log.h"
#include "foundation/MoravelStringUtil.h"
#include "save/records/player/PlayerModelDto.h"
#include "save/records/player/SegmentationSaveRecords.h"
#include "services/PlayerTraitKeys.h"

namespace mirrowen {

void SegmentationModel::LogTraits() const {
  const auto tell = [](const std::string& key, const std::string& value) {
    Log::MessageRelease("Trait " + key + ": " + value);
  };
  for (const auto& [key, value] : traits.intTraits) tell(key, std::to_string(value));
  for (const auto& [key, value] : traits.floatTraits) tell(key, MoravelStringUtil::Digits(value));
}

// Also called by the constructor, so a model that has never loaded a save has the same rules as
// one that has.
void SegmentationModel::Reset() {
  using Method = PlayerTraitHistoryCalculationMethod;
  segments.clear();
  traits.Clear();
  using namespace PlayerTraitKeys;
  traits.AddRatio(ProgressionSpeed, TotalCoinsEarned, ActivePlayDaysSinceInstall);
  traits.AddHistoryTracking(AdsWatched, AdsWatchedLastXDays, Method::Count);
  traits.AddHistoryTracking(RealMoneySpendCount, IapTransactionsInLastXDays, Method::Count);
  // The spent amount is registered three times because a registration ties one result to one
  // method: total, maximum and most common value.
  traits.AddHistoryTracking(RealMoneySpendAmountUSD, IapSpendInLastXDays, Method::Total);
  traits.AddHistoryTracking(RealMoneySpendAmountUSD, HighestIapPurchaseInLastXDays, Method::Max);
  traits.AddHistoryTracking(RealMoneySpendAmountUSD, ModeIapPurchaseInLastXDays, Method::MostCommon);
}

void SegmentationModel::SaveToDto(PlayerModelDto& dto) {
  // A new record replaces what the dto held, so no trait or segment of an earlier save lingers.
  const auto saved = dto.m_segmentation = make<SegmentationModelDto>();
  saved->m_segments.assign(segments.begin(), segments.end());
  // Whole and fractional traits share one list. The type of the record is what tells LoadFromDto
  // which map a value belongs to.
  for (const auto& [id, value] : traits.intTraits) {
    const auto trait = make<PlayerTraitInt>();
    trait->m_id = id;
    trait->m_intValue = value;
    saved->m_traits.push_back(trait);
  }
  for (const auto& [id, value] : traits.floatTraits) {
    const auto trait = make<PlayerTraitFloat>();
    trait->m_id = id;
    trait->m_floatValue = value;
    saved->m_traits.push_back(trait);
  }
  // One record for an entry, with the id repeated: an id with three entries and another with one
  // give four records. Entries of an id are written in their order, and loading appends them in
  // that order.
  for (const auto& [id, entries] : traits.history.intHistory) {
    for (const PlayerTraitHistoryEntry& entry : entries) {
      const auto past = make<PlayerTraitIntHistoryDto>();
      past->m_id = id;
      past->m_intValue = entry.value;
      past->m_date = entry.date;
      saved->m_traitHistory.push_back(past);
    }
  }
}

void SegmentationModel::LoadFromDto(const PlayerModelDto& dto) {
  Reset();
  // A save without this part leaves the model as Reset made it.
  if (!dto.m_segmentation) return;
  segments.insert(dto.m_segmentation->m_segments.begin(), dto.m_segmentation->m_segments.end());
  // A record that is neither of the two types fails both casts and is passed over. If an id occurs
  // twice in a map's records, the later value wins.
  for (const Ref<PlayerTraitDto>& trait : dto.m_segmentation->m_traits) {
    if (const auto* whole = dynamic_cast<const PlayerTraitInt*>(trait.get()))
      traits.intTraits[whole->m_id] = whole->m_intValue;
    if (const auto* broken = dynamic_cast<const PlayerTraitFloat*>(trait.get()))
      traits.floatTraits[broken->m_id] = broken->m_floatValue;
  }
  for (const Ref<PlayerTraitHistoryDto>& past : dto.m_segmentation->m_traitHistory) {
    if (const auto* entry = dynamic_cast<const PlayerTraitIntHistoryDto*>(past.get()))
      traits.history.intHistory[entry->m_id].push_back({entry->m_intValue, entry->m_date});
  }
}

}  // namespace mirrowen
