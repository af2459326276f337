#pragma once

#include "engine/assets/Template.h"
#include "foundation/ExecutionQueue.h"
#include "meta/collection/CollectionManager.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class CollectionCardUIElement;
class RoomPrizeIndicator;

// Opens all packs that wait, one after the other, card by card. A pack that isn't through when the game
// ends waits on.
class CollectionPackRewardPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // A tap anywhere: what runs is over, and so is what only leads on from it.
  void Skip();
  // The card that is seen has become gold: called by its motion, while a flash hides it.
  void TurnGold();
  // A pack of which no card was seen waits in the album until the player wants it: no start of the game opens
  // it by itself. Whoever has seen one has them all.
  void OnCloseButton();

  Weak<SceneObject> m_motions, m_cards;
  // The backs of the card that is drawn and of the one behind it. Those that become points are golden.
  Weak<SceneObject> m_back, m_nextBack;
  Weak<Label> m_points, m_balance;
  // What flies from a card to the counter of points.
  Weak<SceneObject> m_flyingPoint, m_pointSource, m_pointTarget;
  Weak<RoomPrizeIndicator> m_total, m_completion;
  // What is said of the card that fills its album.
  Weak<Label> m_full;
  TemplateOf<CollectionCardUIElement> m_card;

  // The game ended in the middle of a pack, which goes on at the card that was shown.
  static bool WasLeft();

  // Its cards are the player's.
  Event<const OpenedPack&> onPackOpened;
  // Begins to close.
  Event<> onLeave;

 protected:
  void DoShow() override;
  void DoCompleteShow() override;
  void DoHide() override;
  void OnBeforeHideWait() override;
  void DoCompleteClose() override;

 private:
  enum class Taps { Skip, LeadOn, Wait };

  void clear();
  Async<> openAll();
  Async<> show(std::vector<PackCard> cards);
  Async<> play(std::string motion, Taps taps);
  bool showPrizes(const std::vector<PackCard>& cards, size_t index);
  void sendPoints(int32_t points);
  void takeCards();

  std::vector<Weak<PlayableDirector>> m_skippable;
  Ref<PackCollectionHistoryDto> m_pack;  // the one that is open
  bool m_isHurried = false, m_isPutOff = false, m_hasShownCard = false;
  int32_t m_shownBalance = 0;  // with the points of the cards that were seen
};

// A step that lets the player open what waits, and look at all of it once more; over at once when nothing
// does.
class OpenPacksQueueItem final : public AbstractQueueItem {
 public:
  // They wait behind the album's button.
  void LeaveClosed() { m_leavesClosed = true; }

 protected:
  void Execute() override { endWith(open()); }

 private:
  Async<> open();

  std::vector<OpenedPack> m_opened;
  std::vector<Ref<AbstractQueueItem>> m_looks;
  AsyncSource<> m_leaving;
  bool m_leavesClosed = false;
};

// For testers: as if the player had earned the pack of that id.
void GivePack(const std::string& id);

}  // namespace mirrowen
