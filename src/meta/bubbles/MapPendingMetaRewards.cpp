/*
 * Puts bubbles over the places where pending rewards wait, and hands a reward out on a tap. The
 * task makes an owner for each record it registers and asks WorldBubblesController for the bubble;
 * the owner gives the position, which is that of a placed speaker or a fixed one from the content.
 * The tap turns the record into reward items and applies them. The record is marked as claimed
 * when the queue item that comes back has completed, or at once when there is none.
 */
#include "meta/bubbles/MapPendingMetaRewards.h"

#include "content/CMSService.h"
#include "content/data/cutscenes/ChatContent.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/cutscenes/CutsceneWorldCommands.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/shared/ContentDatabase.h"
#include "economy/RewardsManager.h"
#include "engine/ComponentType.h"
#include "foundation/Injection.h"
#include "foundation/MetaBus.h"
#include "meta/MetaPriorityManager.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/cutscenes/CutsceneEvents.h"
#include "meta/map/MapCamera.h"
#include "meta/map/MapManager.h"
#include "meta/map/PrizePreview.h"
#include "meta/rewards/MergerRewardUISequenceQueue.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

COMPONENT_TYPE(MapPendingMetaRewardBubbleController, BubbleController, (m_gift, m_talk))

PendingItemBubbleOwner::PendingItemBubbleOwner(Ref<PendingMetaRewardItemDto> reward)
    : m_reward(std::move(reward)) {
  const auto& content = *CMS::content();
  const auto* cutscene = content.m_cutscenes->GetById(m_reward->m_cutscene);
  const auto* thing = dynamic_cast<const ShopItemDefinitionUpgradeOption*>(
      content.m_shopItems->GetById(m_reward->m_shopItem));
  // When the record names both a known cutscene and a shop item, the cutscene decides the position
  // and the shop item's place isn't used.
  if (cutscene) {
    m_position = cutscene->m_bubblePosition;
    for (const auto& part : cutscene->m_configs) {
      const auto* talk = dynamic_cast<const CutsceneCommandConfigChat*>(part.get());
      if (!talk || !talk->m_chat.value()) continue;
      for (const auto& node : talk->m_chat.value()->m_nodes) {
        const auto* line = dynamic_cast<const ChatNodeText*>(node.get());
        // Speakers are kept in the order of their text nodes. The same one may be added many
        // times, which changes nothing, as findSpeaker() takes the first who is placed.
        if (line) m_speakers.emplace_back(line->m_character.value());
      }
    }
  } else if (thing) {
    m_position = thing->m_bubblePosition;
  }
  // Characters can come and go while the reward waits, so the speaker is chosen again after each
  // refresh.
  hearMeta<CharactersRefreshedEvent>(*this, [this](const auto&) { findSpeaker(); });
  findSpeaker();
}

void PendingItemBubbleOwner::findSpeaker() {
  const auto& map = Injection::Need<MapManager>();
  const MapCharacterIndex* const kinds[] = {&map.characterIndex(), &map.customerIndex()};
  // Cleared first, because the loop only fills an empty m_speaker: the first match wins. An
  // earlier speaker goes before a later one, and for the same speaker the character index goes
  // before the customer index.
  m_speaker = nullptr;
  for (const auto& speaker : m_speakers) {
    for (const MapCharacterIndex* people : kinds) {
      MapCharacter* person = speaker ? people->GetObject(*speaker) : nullptr;
      if (!m_speaker && person && person->isPlaced()) m_speaker = person;
    }
  }
}

Vector3 PendingItemBubbleOwner::bubbleWorldPosition() const {
  // Asked again here, as the speaker may have left the map since the last findSpeaker(). The
  // bubble then falls back to the fixed position instead of following somebody who isn't placed.
  return m_speaker && m_speaker->isPlaced() ? m_speaker->bubbleWorldPosition() : m_position;
}

void MapPendingMetaRewardBubbleController::DoShow() {
  const auto* waiting = dynamic_cast<PendingItemBubbleOwner*>(owner());
  // A record with a shop item shows the gift even if it has a cutscene as well. An owner of
  // another type is shown as a gift, too.
  const bool isThing = !waiting || waiting->reward()->m_shopItem.IsValid();
  setActive(m_gift, isThing);
  setActive(m_talk, !isThing);
  BubbleController::DoShow();
}

void MapPendingMetaRewardBubbleController::OnButtonClicked() {
  auto* waiting = dynamic_cast<PendingItemBubbleOwner*>(owner());
  auto& rewards = Injection::Need<RewardsManager>();
  if (!waiting) return;
  // A reference of its own: the claim below captures it and may run long after this bubble has
  // closed, so the record must not depend on the bubble or its owner.
  const Ref<PendingMetaRewardItemDto> record = waiting->reward();
  Rewards items;
  // A record can yield two items, the shop item first and the cutscene after it. An id that the
  // content doesn't know adds nothing.
  if (auto* thing = CMS::content()->m_shopItems->GetById(record->m_shopItem)) {
    auto reward = make<RewardItemShopItem>();
    reward->m_shopItem.setValue(thing);
    items.push_back(reward);
  }
  if (auto* cutscene = CMS::content()->m_cutscenes->GetById(record->m_cutscene)) {
    auto reward = make<RewardItemCutscene>();
    reward->m_cutscene.setValue(cutscene);
    items.push_back(reward);
  }
  const ApplyRewardData grant(items,
                              RewardContext::LiveOpUnknown(),
                              RewardReason("PendingRewardBubble"),
                              record->m_cutscene.IsValid() ? record->m_cutscene.m_Id : "Unknown cutscene!");
  const auto [isGiven, flight] =
      rewards.ApplyRewardWithRewardUIQueue(grant, {&object()}, FlySourceType::Core);
  if (!isGiven) return;  // it waits on
  auto& player = Injection::Need<PlayerModel>();
  const auto claim = [&player, record] { player.pendingMetaRewardsModel.SetRewardAsClaimed(*record); };
  if (flight) {
    const auto* look = townPrizeAmong(items);
    if (look) flight->Insert(0, make<PrizeInTown>(*look, "PendingRewardBubble"));
    // The claim waits for completion, so a record whose sequence is cut short stays unclaimed.
    // Claiming here at once would lose what the player hasn't seen yet.
    flight->onComplete.add(player, [claim](AbstractQueueItem&) { claim(); });
    // Behind what the player has just begun: two scenes at once would talk over each other.
    Injection::Need<ProgressionHandlingQueue>().Add(flight);
  } else {
    claim();
  }
  // The base handler runs while the bubble is still open. Closing comes last, since
  // WorldBubblesController destroys the object of a closed bubble.
  BubbleController::OnButtonClicked();
  Close();
}

void MapPendingMetaRewardsTask::SecondaryConstruct() {
  auto& pending = Injection::Need<PlayerModel>().pendingMetaRewardsModel;
  for (const auto& item : pending.Items()) {
    // What the content doesn't know waits for newer one.
    if (CMS::content()->m_shopItems->GetById(item->m_shopItem) ||
        CMS::content()->m_cutscenes->GetById(item->m_cutscene))
      Register(*item);
  }
  pending.onItemAdded.add(*this, [this](PendingMetaRewardItemDto& item) {
    // Must come before the camera request below, which takes the owner that was just appended from
    // m_owners.back().
    Register(item);
    auto* priorities = Injection::Get<MetaPriorityManager>();
    // A record without a shop item gets its bubble, but the camera isn't sent there.
    if (!priorities || !item.m_shopItem.IsValid()) return;
    // The gift may be far out of sight.
    priorities->WhenQuiet(*this, 0, MetaIdleFlags::Idle, [gift = Weak(m_owners.back().get())] {
      constexpr float speed = 8;
      // The quiet moment may come late. If the owner is gone by then, the weak pointer is null and
      // the camera stays where it is.
      if (gift) Injection::Need<MapCamera>().MoveToPosition(gift->bubbleWorldPosition(), speed, false);
    });
  });
}

void MapPendingMetaRewardsTask::Register(PendingMetaRewardItemDto& item) {
  auto& bubbles = Injection::Need<WorldBubblesController>();
  const auto* kind = CMS::settings()->m_bubbleDefinitions->GetById("pendingMetaItem");
  // The task holds the owners, because a bubble has only a weak pointer to its own. The owner is
  // added even if the bubble definition is missing.
  const auto& owner = m_owners.emplace_back(make<PendingItemBubbleOwner>(Ref(&item)));
  if (BubbleController* bubble = kind ? bubbles.AddBubble(*owner, *kind) : nullptr) bubble->Show();
}

}  // namespace mirrowen
