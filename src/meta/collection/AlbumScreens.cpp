/*
 * Leads the player from the town's screen to an album: the entry point has waiting packs opened
 * first and then shows the shelf, the shelf makes one cover for each room, and a cover opens the
 * gallery of its room. The entry point and the covers listen to the collection's onChange and read
 * the collection afresh at each update, so they keep no counts of their own. A cover needs its
 * room from Initialise before it can be updated or clicked.
 */
#include "meta/collection/AlbumScreens.h"

#include <algorithm>
#include <utility>

#include "content/CMSService.h"
#include "content/data/collection/CollectionDatabase.h"
#include "content/data/collection/CollectionFeatureConfig.h"
#include "content/data/conditions/MetaConditions.h"
#include "content/data/conditions/PlayerConditions.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "foundation/Injection.h"
#include "meta/collection/AlbumGallery.h"
#include "meta/collection/CollectionManager.h"
#include "meta/collection/PackOpening.h"
#include "meta/collection/RoomPrizeIndicator.h"
#include "save/player/PlayerModel.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"
#include "state/progression/StoryProgressionNodeAddress.h"
#include "ui/effects/ScrollUtilities.h"
#include "ui/localisation/Loc.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/widgets/AssetImage.h"
#include "ui/widgets/BreadcrumbUIController.h"

namespace mirrowen {

SCREEN_TYPE(CollectionEntrypoint, AbstractEntrypointItem, (m_badge), (OnEntryPointButton))
SCREEN_TYPE(CollectionRoomAlbumCoverUI,
            Component,
            (m_albumName, m_countText, m_picture, m_badge, m_lock, m_total, m_animator),
            (OnClicked))
SCREEN_TYPE(CollectionStorePopup, DefaultSoundsPopupBase, (m_gems, m_points))
SCREEN_TYPE(CollectionPopup, DefaultSoundsPopupBase, (m_albumContainer, m_storeButton, m_cover), (ShowStore))

// Where in the story the room waits for the player. The first place says where it stands on the shelf, the
// last one when it opens.
static std::vector<StoryProgressionNodeAddress> storyPointsOf(const RoomDefinition& room) {
  std::vector<StoryProgressionNodeAddress> points;
  // The order of the room's conditions is kept, which is what gives the first and the last point
  // their meaning. Conditions of other kinds are passed over, so the list can be empty and callers
  // have to check before they use front() or back().
  for (const Ref<DataCondition>& condition : room.m_unlockConditions) {
    if (const auto* story = dynamic_cast<const StoryProgressionCondition*>(condition.get()))
      points.emplace_back(story->m_storyProgression);
  }
  return points;
}

// A closed album names its day, until that has come. The last ones wait for what others bring, too.
static std::string opensWhen(const RoomDefinition& room) {
  const auto points = storyPointsOf(room);
  // Without a story point there is no day to name, so the room's name is shown. This also keeps
  // back() below from being called on an empty list.
  if (points.empty()) return Loc::Translate(room.m_roomName);
  const StoryProgressionNodeAddress here(Injection::Need<PlayerModel>().CurrentStoryAddress());
  const StoryProgressionNodeAddress day(points.back().goal()), today(here.goal());
  // Both sides are built from goals alone, so a player who has reached the right day but not yet
  // the right place in it goes on to the texts below.
  if (today < day) return Loc::TranslateWithReplacement("ui-day-number", "0", day.goal());
  const bool needsOthers = std::ranges::any_of(room.m_unlockConditions, [](const auto& condition) {
    return dynamic_cast<const HasMetaUpgradeCondition*>(condition.get()) != nullptr;
  });
  return needsOthers ? Loc::GetTranslationById("album-after-others")
                     : Loc::TranslateWithReplacement("album-later-that-day", "0", day.goal());
}

// ---- On the town's screen

void CollectionEntrypoint::Initialise() {
  Injection::Need<CollectionManager>().onChange.add(*this, [this] { UpdateViewState(); });
  // An album opens with the story.
  Injection::Need<ConditionUpdater>().AddConditionUpdater(
      *this, ConditionUpdater::Progression, [this] { UpdateViewState(); });
  // Sets the badge at once instead of leaving it as it was until the first change.
  UpdateViewState();
}

void CollectionEntrypoint::UpdateViewState() {
  if (m_badge) m_badge->SetBreadcrumb(Injection::Need<CollectionManager>().HasNews());
}

void CollectionEntrypoint::OnEntryPointButton() {
  const auto packs = make<OpenPacksQueueItem>();
  // Added before Start, so that the shelf follows even if the queue item completes at once. The
  // handler belongs to the collection manager, not to this entry point.
  packs->onComplete.add(Injection::Need<CollectionManager>(),
                        [](AbstractQueueItem&) { CollectionPopup::ShowPopup(); });
  packs->Start();
}

// ---- The shelf

void CollectionPopup::ShowPopup() {
  Injection::Need<MoravelUIPopupController>().ShowPopup<CollectionPopup>(
      assetGuid(CollectionManager::config()->m_collectionPopup));
}

// Clearing m_hasLed lets the next DoCompleteShow look for news again; otherwise the shelf would
// lead the player only once.
void CollectionPopup::ShowStore() {
  playClick();
  // What is swapped there may be the last card of an album.
  m_hasLed = false;
  Injection::Need<MoravelUIPopupController>().ShowPopup(
      assetGuid(CollectionManager::config()->m_collectionStorePopup));
}

void CollectionStorePopup::DoShow() {
  DefaultSoundsPopupBase::DoShow();
  m_gems->Show();
  // The points stay hidden until their lesson has been learnt, which is also one of the two
  // conditions for the shelf's store button.
  if (CollectionManager::HasLearnt(CollectionManager::config()->m_duplicatePointReceivedTutorial))
    m_points->Show();
}

void CollectionPopup::DoPlace() {
  DefaultSoundsPopupBase::DoPlace();
  // Whoever has no points yet has nothing to swap.
  m_storeButton->setActive(
      FeatureModel::IsFeatureActive(GameFeature::Monetisation_Feature) &&
      CollectionManager::HasLearnt(CollectionManager::config()->m_duplicatePointReceivedTutorial));
  // Covers from an earlier placing go first, or each album would stand there twice. The loop walks
  // a copy, since destroying a cover may change the container's own list.
  for (const auto& cover : std::vector(m_albumContainer->children())) cover->destroy();
  std::vector<std::pair<StoryProgressionNodeAddress, const RoomDefinition*>> rooms;
  for (const RoomDefinition& room : *CMS::collection()->m_rooms) {
    const auto points = storyPointsOf(room);
    // A room without a story point gets a default address and is sorted by that.
    rooms.emplace_back(points.empty() ? StoryProgressionNodeAddress() : points.front(), &room);
  }
  // Stable, so rooms with the same story point keep the order that they have in the database.
  std::ranges::stable_sort(rooms,
                           [](const auto& a, const auto& b) { return std::is_lt(a.first <=> b.first); });
  for (const auto& [point, room] : rooms) m_cover.instantiate(*m_albumContainer)->Initialise(*room);
}

void CollectionPopup::DoCompleteShow() {
  DefaultSoundsPopupBase::DoCompleteShow();
  // The exchange returns the old value and sets the flag in one step, so coming back from another
  // popup does not move the list again.
  if (std::exchange(m_hasLed, true)) return;
  const auto covers = m_albumContainer->findAllBelow<CollectionRoomAlbumCoverUI>();
  const auto isFull = [](const auto* cover) {
    return Injection::Need<CollectionManager>().GetPrize(*cover->room(), RoomPrize::Kind::Album).isReady();
  };
  // An album whose prize is ready goes before one that merely has a badge. With neither, the list
  // stays where it is.
  auto news = std::ranges::find_if(covers, isFull);
  if (news == covers.end())
    news = std::ranges::find_if(covers, [](const auto* cover) { return cover->m_badge->activeSelf(); });
  if (news != covers.end()) leadListTo((*news)->object());
}

void CollectionRoomAlbumCoverUI::Initialise(const RoomDefinition& room) {
  m_room = &room;
  m_picture->Show(assetGuid(room.m_roomIconAlbum));
  Injection::Need<CollectionManager>().onChange.add(*this, [this] { UpdateUI(); });
  UpdateUI();
}

void CollectionRoomAlbumCoverUI::onEnabled() {
  // The cover may be enabled before Initialise has given it a room, and UpdateUI dereferences
  // m_room.
  if (m_room) UpdateUI();
}

void CollectionRoomAlbumCoverUI::UpdateUI() {
  const auto& collection = Injection::Need<CollectionManager>();
  const bool isOpen = collection.IsRoomAvailable(*m_room);
  const RoomProgress progress = collection.GetProgress(*m_room);
  m_lock->setActive(!isOpen);
  m_picture->object().find<Image>()->m_grey = !isOpen;
  m_countText->object().parent()->setActive(isOpen);
  m_badge->setActive(isOpen && collection.HasNews(*m_room));
  // A closed album shows when it opens in place of its name, and no numbers; the return keeps its
  // progress from choosing another trigger.
  if (!isOpen) {
    m_total->object().setActive(false);
    m_animator->setTrigger("Empty");
    m_albumName->m_text = opensWhen(*m_room);
    return;
  }
  m_total->Show(*m_room, RoomPrize::Kind::CardTotal);
  // The most complete state is asked for first, since a golden album is a full one too. Of 9
  // cards, 9 golden give Prestige, 9 owned with 4 golden give Full, 3 owned give Partial and none
  // gives Empty.
  m_animator->setTrigger(progress.prestiged == progress.cards ? "Prestige"
                         : progress.owned == progress.cards   ? "Full"
                         : progress.owned > 0                 ? "Partial"
                                                              : "Empty");
  m_albumName->m_text = Loc::Translate(m_room->m_roomName);
  m_countText->m_text = std::to_string(progress.owned) + "/" + std::to_string(progress.cards);
}

void CollectionRoomAlbumCoverUI::OnClicked() {
  // The cover can be clicked while it is locked; nothing happens then.
  if (Injection::Need<CollectionManager>().IsRoomAvailable(*m_room))
    CollectionCardGalleryPopup::ShowPopup(*m_room);
}

}  // namespace mirrowen
