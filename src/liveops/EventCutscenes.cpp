/*
 * Picks the scene that opens or closes a live event, plays it as a queue step, and remembers by
 * family which cutscenes were seen. FindEventCutscene passes the event's scene content and its
 * seen list to the find overload for the content's concrete class. EventCutscene plays the result
 * and records it on completion; KeepClosingScene stores a closing cutscene as a pending reward and
 * records it at once. Short-lived SeenScenes objects share one record per family in the save
 * registry. Choosing has effects of its own: it can create that record, or forget scenes once a
 * set is used up.
 */
#include "liveops/EventCutscenes.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/conditions/DataCondition.h"
#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/liveops/LiveOpCutsceneSets.h"
#include "content/data/liveops/LiveOpEventDefinition.h"
#include "content/data/liveops/LiveOpIdentifiers.h"
#include "content/data/liveops/LiveOpItemDefinitions.h"
#include "content/data/map/ShopItemDefinition.h"
#include "engine/Random.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "liveops/ILiveOpsManager.h"
#include "liveops/LiveOpEvent.h"
#include "liveops/LiveOpExtensionMethods.h"
#include "liveops/features/LeaderboardFeatures.h"
#include "meta/cutscenes/PlayableAnimationRunner.h"
#include "meta/rewards/MergerUIRewardController.h"
#include "meta/story/ItemShopManager.h"
#include "save/player/PlayerModel.h"
#include "save/records/economy/LiveOpResultRecords.h"
#include "save/records/economy/LiveOpsSaveRootRecords.h"
#include "save/records/player/PendingMetaRewardRecords.h"
#include "save/registry/RegistryModel.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {
namespace {

using Scenes = std::vector<PlayableAnimationDefinition*>;

// What the player has seen of a family of events, whichever run of it that was.
class SeenScenes {
 public:
  // Finds the family's record or makes one, so even a mere lookup can add an empty record. Without
  // a registry or a family id m_data stays null: then nothing counts as seen and nothing is
  // remembered.
  explicit SeenScenes(const LiveOpEvent& event) : m_registry(Injection::Get<RegistryModel>()) {
    if (!m_registry || !event.LiveOpId()) return;
    auto kept = m_registry->liveOps.GetPersistentData();
    const CmsId family(*event.LiveOpId());
    const auto found =
        std::ranges::find_if(kept, [&](const auto& data) { return data->m_eventId.Equals(family); });
    if (found != kept.end()) {
      m_data = *found;
    } else {
      m_data = make<LiveOpsPersistentDataDto>();
      m_data->m_eventId = family;
      kept.push_back(m_data);
      // kept is a local, so a new record reaches the registry by being handed back.
      m_registry->liveOps.SetPersistentData(kept);
    }
    // Outside the branch, since a record that was found may lack this part too, and ids() relies
    // on it.
    if (!m_data->m_cutsceneData) m_data->m_cutsceneData = make<LiveOpCutsceneDataDto>();
  }

  bool has(const PlayableAnimationDefinition& scene) const { return m_data && contains(ids(), scene.id()); }
  void add(const CutsceneDefinition& scene) {
    if (!m_data || has(scene)) return;
    ids().push_back(scene.id());
    m_registry->liveOps.RegisterChange();
  }
  void remove(const PlayableAnimationDefinition& scene) {
    if (m_data) std::erase(ids(), scene.id());
  }
  void clear() {
    if (!m_data) return;
    ids().clear();
    m_registry->liveOps.RegisterChange();
  }

 private:
  // Callers check m_data first. The method is const yet gives write access, as the list belongs to
  // the shared record and not to this object.
  std::vector<std::string>& ids() const { return m_data->m_cutsceneData->m_viewedCutscenes; }

  RegistryModel* m_registry;
  Ref<LiveOpsPersistentDataDto> m_data;
};

PlayableAnimationDefinition* sceneOf(const Cutscene* scene) {
  return scene ? scene->m_playableAnimation.value() : nullptr;
}

// Null for one that was seen and isn't shown twice. Only of cutscenes it is known whether they were seen:
// other animations are shown each time or never.
PlayableAnimationDefinition* unseen(const Cutscene* scene, const SeenScenes& seen) {
  PlayableAnimationDefinition* played = sceneOf(scene);
  // A scene that may repeat skips the seen check. The null test comes first because played is null
  // for a null scene too, which guards the access to it.
  if (!played || scene->m_allowCutsceneToBePlayedOnceViewed) return played;
  return dynamic_cast<CutsceneDefinition*>(played) && !seen.has(*played) ? played : nullptr;
}

PlayableAnimationDefinition* anyOf(const Scenes& scenes) {
  Random chance = Random::unpredictable();
  return scenes.empty() ? nullptr : scenes[size_t(chance.between(0, int32_t(scenes.size())))];
}

// When all were seen they begin anew.
PlayableAnimationDefinition* anyUnseenOf(const Scenes& scenes, SeenScenes& seen) {
  // A copy, as scenes is needed whole for a new round. Of two scenes with one seen, the other is
  // left; once both are seen, both are taken off the seen list and either can come.
  Scenes left = scenes;
  std::erase_if(left, [&](const auto* scene) { return seen.has(*scene); });
  if (left.empty()) {
    for (const PlayableAnimationDefinition* scene : scenes) seen.remove(*scene);
    left = scenes;
  }
  return anyOf(left);
}

bool isOwned(const ShopItemDefinition* item) {
  const auto* shop = Injection::Get<ItemShopManager>();
  return shop && item && shop->IsItemPurchased(*item);
}

// ---- By the kind of the event's content

PlayableAnimationDefinition* find(const LiveOpBoardCutscenes& content,
                                  const LiveOpEvent& event,
                                  CutscenePlacement placement,
                                  SeenScenes& seen) {
  if (placement == CutscenePlacement::Intro) return unseen(content.m_introCutscene.get(), seen);
  const auto* goals = event.TryGetFeatureProcessor<ILiveOpFeatureGoalProvider>();
  // Without goals progress is 0, and the test below asks for more than 0, so no outro is chosen,
  // not even one set to 0.
  const float progress = goals ? goals->GetTotalProgress() : 0;
  PlayableAnimationDefinition* last = nullptr;
  // The last that was reached decides, also when it was seen.
  for (const Ref<ProgressionCutscene>& outro : content.m_outroCutscenes) {
    // The order in the content decides, not the size of m_progress. With entries at 0.25, 0.5 and
    // 1 and progress 0.6, the first sets last and the second replaces it; if the second was seen,
    // last becomes null and the first isn't used instead.
    if (outro && progress > 0 && outro->m_progress <= progress) last = unseen(outro.get(), seen);
  }
  return last;
}

PlayableAnimationDefinition* find(const LiveOpConditionalCutscenes& content,
                                  const LiveOpEvent&,
                                  CutscenePlacement placement,
                                  SeenScenes& seen) {
  const auto& options =
      placement == CutscenePlacement::Intro ? content.m_introOptions : content.m_outroOptions;
  for (const Ref<ConditionalCutscene>& option : options) {
    // A seen option gives way to those after it, unlike the outros above. An empty option gives
    // null here, so its conditions are never read.
    PlayableAnimationDefinition* scene = unseen(option.get(), seen);
    if (scene && DataConditionalResolver::Instance().Resolve(option->m_conditions, ResolveLogic::All))
      return scene;
  }
  return nullptr;
}

// Goes by the results kept under the family's id, so clearing the seen list doesn't turn a
// returning player into a new one.
bool wasPlayedBefore(const LiveOpEvent& event) {
  const auto* liveOps = Injection::Get<ILiveOpsManager>();
  return liveOps && event.LiveOpId() && !liveOps->GetResults(*event.LiveOpId()).empty();
}

// A first-time scene is drawn at random whether or not it was seen. Returning players get the
// unseen ones of again, or a first-time scene where again is empty.
PlayableAnimationDefinition* welcome(const LiveOpEvent& event,
                                     const Scenes& first,
                                     const Scenes& again,
                                     SeenScenes& seen) {
  return wasPlayedBefore(event) && !again.empty() ? anyUnseenOf(again, seen) : anyOf(first);
}

template <class T>
Scenes present(const std::vector<T*>& rows) {
  Scenes scenes(rows.begin(), rows.end());
  std::erase(scenes, nullptr);
  return scenes;
}

PlayableAnimationDefinition* find(const LiveOpSeasonPassCutscenes& content,
                                  const LiveOpEvent& event,
                                  CutscenePlacement placement,
                                  SeenScenes& seen) {
  if (placement == CutscenePlacement::Intro) {
    return welcome(event,
                   present(ExtractValues(content.m_firstTimeIntro)),
                   present(ExtractValues(content.m_repeatIntro)),
                   seen);
  }
  for (const Ref<LiveOpSeasonPassCutsceneEntry>& entry : content.m_outroCutscenes) {
    if (!entry) continue;
    const auto items = ExtractValues(entry->m_condition_oneOfShopItems);
    // An entry without items asks for nothing and so matches, hiding those after it. Seen scenes
    // aren't passed over here, and a matching entry without a scene ends the search with null.
    if (items.empty() || std::ranges::any_of(items, isOwned)) return entry->m_cutsceneToPlay.value();
  }
  return nullptr;
}

// The same with ids, which each season fills in for itself.
PlayableAnimationDefinition* find(const LiveOpSeasonPassCutscenesIds& content,
                                  const LiveOpEvent& event,
                                  CutscenePlacement placement,
                                  SeenScenes& seen) {
  const auto* items = event.eventDefinition().GetComponent<LiveOpItemDefinitionsComponent>();
  if (!items) {
    Log::Error("LiveOpSeasonPassCutsceneIdsHelper => Expected LiveOpEvent '" + event.eventDefinition().m_Id +
               " to have a LiveOpItemDefinitionsComponent.'");
    return nullptr;
  }
  // Compares addresses, not the text of ids: both sides must refer to the same definition object.
  // An id without a match gives null, which present drops from the intros and an outro returns as
  // no scene.
  const auto scene = [items](const LiveOpCutsceneId* id) -> PlayableAnimationDefinition* {
    for (const auto& data : items->m_cutsceneItemsData) {
      if (id && data && data->m_cutsceneId.value() == id) return data->m_cutscene.value();
    }
    return nullptr;
  };
  const auto scenes = [&](const auto& ids) {
    Scenes all;
    for (const LiveOpCutsceneId* id : ExtractValues(ids)) all.push_back(scene(id));
    return present(all);
  };
  if (placement == CutscenePlacement::Intro)
    return welcome(event, scenes(content.m_firstTimeIntroId), scenes(content.m_repeatIntroId), seen);

  const auto isOwnedById = [items](const LiveOpShopItemId* id) {
    return std::ranges::any_of(items->m_shopItemsData, [id](const auto& data) {
      return id && data && data->m_shopItemId.value() == id && isOwned(data->m_shopItem.value());
    });
  };
  for (const Ref<LiveOpSeasonPassCutsceneIdEntry>& entry : content.m_outroCutsceneIds) {
    if (!entry) continue;
    const auto ids = ExtractValues(entry->m_condition_ownedShopItemRewardIds);
    if (ids.empty() || std::ranges::any_of(ids, isOwnedById)) return scene(entry->m_cutsceneToPlay.value());
  }
  return nullptr;
}

PlayableAnimationDefinition* find(const LiveOpGoodCauseCutscenes& content,
                                  const LiveOpEvent&,
                                  CutscenePlacement placement,
                                  SeenScenes&) {
  return (placement == CutscenePlacement::Intro ? content.m_intro : content.m_outro).value();
}

PlayableAnimationDefinition* find(const EndOfContentCutscenes& content,
                                  const LiveOpEvent&,
                                  CutscenePlacement placement,
                                  SeenScenes&) {
  if (placement == CutscenePlacement::Outro) return nullptr;
  // Hangs on a flag of the player, set once such an intro has finished, and not on the family's
  // seen list. ForgetSeenScenes therefore doesn't bring the full intro back.
  const bool isSeen = Injection::Need<PlayerModel>().behaviour.properties().m_eocIntroCutsceneSeen;
  return (isSeen ? content.m_repeatIntro : content.m_fullIntro).value();
}

// The first kind that the content is; false when it is another.
template <class Kind>
bool tryFind(const LiveOpCutscenes& content,
             const LiveOpEvent& event,
             CutscenePlacement placement,
             SeenScenes& seen,
             PlayableAnimationDefinition*& scene) {
  const auto* kind = dynamic_cast<const Kind*>(&content);
  if (kind) scene = find(*kind, event, placement, seen);
  // Tells whether the class matched, not whether a scene was found, so a match without a scene
  // still stops the search.
  return kind;
}

template <class... Kinds>
PlayableAnimationDefinition* findByKind(const LiveOpCutscenes& content,
                                        const LiveOpEvent& event,
                                        CutscenePlacement placement,
                                        SeenScenes& seen) {
  // The fold below tries the kinds from left to right and stops at the first match. Should one
  // kind derive from another, the derived one has to be named first. Content of no listed kind
  // leaves scene null.
  PlayableAnimationDefinition* scene = nullptr;
  (tryFind<Kinds>(content, event, placement, seen, scene) || ...);
  return scene;
}

}  // namespace

PlayableAnimationDefinition* FindEventCutscene(const LiveOpEvent& event, CutscenePlacement placement) {
  const LiveOpCutscenes* content = GetEventCutscenes(&event.eventDefinition());
  if (!content) return nullptr;
  SeenScenes seen(event);
  return findByKind<LiveOpBoardCutscenes,
                    LiveOpConditionalCutscenes,
                    LiveOpSeasonPassCutscenes,
                    LiveOpSeasonPassCutscenesIds,
                    LiveOpGoodCauseCutscenes,
                    EndOfContentCutscenes>(*content, event, placement, seen);
}

void KeepClosingScene(const LiveOpEvent& event) {
  const auto* scene = dynamic_cast<CutsceneDefinition*>(FindEventCutscene(event, CutscenePlacement::Outro));
  if (!scene) return;
  const auto waiting = make<PendingMetaRewardItemDto>();
  waiting->m_cutscene = CmsId(*scene);
  Injection::Need<PlayerModel>().pendingMetaRewardsModel.AddPendingReward(waiting,
                                                                          event.eventDefinition().m_Id);
  // Counts as seen from now on, although it hasn't been watched yet. The temporary finds the same
  // family record that the search above used.
  SeenScenes(event).add(*scene);
}

void ForgetSeenScenes(const LiveOpEvent& event) { SeenScenes(event).clear(); }

// Who has left in the middle of it sees all of it the next time.
static void noteEndOfContentIntro(const LiveOpEvent& event) {
  const auto* ranking = event.TryGetFeatureProcessor<LocalLeaderboardLiveOpFeature>();
  // The flag is one for the player, so the intro of an ordinary leaderboard must not set it.
  if (ranking && ranking->definition().m_isEndOfContent)
    Injection::Need<PlayerModel>().behaviour.SetEndOfContentIntroSeen();
}

EventCutscene::EventCutscene(LiveOpEvent& event, CutscenePlacement placement)
    : m_event(&event), m_placement(placement) {}
EventCutscene::~EventCutscene() = default;

void EventCutscene::Execute() {
  const auto isReady = [](const Ref<AbstractLiveOpFeature>& feature) { return feature->IsReadyToStart(); };
  // If a feature isn't ready when an intro's turn comes, the step ends without a scene and isn't
  // tried again here. An event without features passes the test, and an outro skips it.
  const bool mayPlay = m_event && (m_placement == CutscenePlacement::Outro ||
                                   std::ranges::all_of(m_event->features().all(), isReady));
  PlayableAnimationDefinition* scene = mayPlay ? FindEventCutscene(*m_event, m_placement) : nullptr;
  if (!scene) return End();
  m_scene = make<CancellableExecutionQueue>();
  m_scene->Add(make<ArrivalQueueItem>());  // what the event has given would fly over it
  m_scene->Add(make<PlayableAnimationRunner>(*scene));
  // The event is held weakly and may be gone when the scene ends, so it is checked again. Just
  // cutscenes go on the seen list, and End is reached either way.
  m_scene->onComplete.add(*this, [this, scene](AbstractQueueItem&) {
    if (m_event) {
      if (const auto* cutscene = dynamic_cast<const CutsceneDefinition*>(scene))
        SeenScenes(*m_event).add(*cutscene);
      if (m_placement == CutscenePlacement::Intro) noteEndOfContentIntro(*m_event);
    }
    End();
  });
  m_scene->Start();
}

void EventCutscene::OnCancel() {
  // m_scene is null until Execute has found something to play, so a step cancelled earlier has
  // nothing to stop.
  if (m_scene) m_scene->Cancel();
}

}  // namespace mirrowen
