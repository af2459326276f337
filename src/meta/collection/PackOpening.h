#pragma once

#include "engine/assets/Template.h"
#include "foundation/ExecutionQueue.h"
#include "ui/popups/DefaultSoundsPopupBase.h"

namespace mirrowen {

class CollectionCardUIElement;
class PackCollectionHistoryDto;
class RoomPrizeIndicator;
struct PackCard;

// Opens all packs that wait, one after the other, card by card. A pack that isn't through when the popup
// closes waits on.
class CollectionPackRewardPopup final : public DefaultSoundsPopupBase {
 public:
  static const ComponentType Type;

  // A tap anywhere: what runs is over, and so is what only leads on from it.
  void Skip();

  Weak<SceneObject> m_motions, m_cards;
  Weak<Label> m_points, m_balance;
  Weak<RoomPrizeIndicator> m_total, m_completion;
  TemplateOf<CollectionCardUIElement> m_card;

 protected:
  void DoCompleteShow() override;

 private:
  enum class Taps { Skip, LeadOn, Wait };

  Async<> openAll();
  Async<> open(Ref<PackCollectionHistoryDto> pack);
  Async<> play(std::string motion, Taps taps);
  void showPrizes(const std::vector<PackCard>& cards, size_t index);

  Weak<PlayableDirector> m_skippable;
  bool m_isHurried = false;
};

// A step that lets the player open what waits; over at once when nothing does.
class OpenPacksQueueItem final : public AbstractQueueItem {
 protected:
  void Execute() override { endWith(open()); }

 private:
  Async<> open();
};

// For testers: as if the player had earned the pack of that id.
void GivePack(const std::string& id);

}  // namespace mirrowen
