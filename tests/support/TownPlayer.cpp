/*
 * Plays by looking at what the screen shows and tapping it, one act a turn. play() repeats
 * takeTurn() and watches the story's address to see whether a task is done. A turn tries the
 * decoration sheet first, then the chat, then the story button or whatever else can be tapped, and
 * stops at the first that finds something to do. Choices made on the sheet are remembered in
 * m_looks and compared with the map's picture after each new one.
 */
#include "support/TownPlayer.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/map/MapDatabase.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/data/map/MapUpgradeDefinitions.h"
#include "economy/CurrencyManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Injection.h"
#include "meta/bubbles/MapProgressionBubbleController.h"
#include "meta/chat/ChatDisplay.h"
#include "meta/chat/ChatNodeInstances.h"
#include "meta/hud/MetaHudButtons.h"
#include "meta/hud/MetaHudController.h"
#include "meta/map/MapPicture.h"
#include "meta/map/MapUpgradeDisplay.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/tutorials/TutorialManager.h"
#include "save/player/PlayerModel.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

// Empty as long as no player model is mapped, for instance before the game has started.
static std::string currentTask() {
  const auto* const player = Injection::Get<PlayerModel>();
  return player ? player->CurrentStoryAddress() : "";
}

void TownPlayer::play(int tasks) {
  constexpr int patience = 60;
  // idle counts turns since the address last changed, and the loop raises it after a finished task
  // too, so it goes on from 1 there. When it reaches 60, the assertion fails and leaves play().
  for (int idle = 0; tasks > 0 && !EndOfContentManager::IsAtEndOfContent(); ++idle) {
    ASSERT_LT(idle, patience) << "The story doesn't go on from " << currentTask();
    const std::string before = currentTask();
    takeTurn();
    // A turn that began without an address isn't counted as a task: the story has only appeared,
    // not moved on.
    if (before.empty() || currentTask() == before) continue;
    --tasks;
    idle = 0;
  }
  m_finger.wait(300);
}

void TownPlayer::takeTurn() {
  auto* const sheet = m_app.world().root().findBelow<MapUpgradeDisplay>();
  // A sheet whose options are out of reach, say under something else, makes decorate() return
  // false, and the turn goes on to what may lie over it.
  const bool hasDone = (sheet && sheet->isShown() && decorate(*sheet)) || readOn() || takeUp();
  m_finger.wait(hasDone ? 20 : 30);
}

// Looks at a few before it decides. The game may be built anew meanwhile.
bool TownPlayer::decorate(MapUpgradeDisplay& sheet) {
  // The sheet may be gone after any tap or wait, so it is held weakly, and the options are looked
  // up anew each time instead of being kept.
  const Weak<MapUpgradeDisplay> shown(&sheet);
  const auto options = [&] { return shown->m_optionContainer->findAllBelow<MapUpgradeOptionDisplay>(); };
  if (options().empty() || !m_finger.canReach(options().front()->object())) return false;
  // A copy of the id, which is still good when the sheet is not.
  const auto place = sheet.upgrade()->id();
  // between() leaves out its upper end, as the index below relies on: this gives one to three
  // looks, and with three options an index from 0 to 2.
  for (int i = m_random.between(1, 4); i > 0; --i) {
    m_finger.tap(options()[size_t(m_random.between(0, int32_t(options().size())))]->object());
    m_finger.wait(20);
    // Whether the sheet still lives is asked first, because options() goes through it. It counts
    // as a turn that did something, though no choice is noted.
    if (!shown || options().empty()) return true;
  }
  // Noted before the button is tapped, since the sheet may close then. A later choice for the same
  // place replaces this one.
  m_looks[place] = sheet.selectedUpgradeOptionIndex();
  m_finger.tap(*sheet.m_button);
  m_finger.wait(60);
  checkLooks();
  return true;
}

bool TownPlayer::readOn() {
  auto* const chat = m_app.world().root().findBelow<ChatDisplay>();
  if (!chat || !chat->isShown()) return false;
  // A question that can be answered goes before the buttons to go on; the text has to be in the
  // field before its button is tapped. Questions with a button that can't be used are passed over.
  for (const ChatNodeInputInstance* question : chat->object().findAllBelow<ChatNodeInputInstance>()) {
    if (!question->m_button->interactable()) continue;
    question->m_inputField->setText("Minka");
    m_finger.tap(question->m_button->object());
    return true;
  }
  // While a chat is shown this always taps something and returns true, so takeUp() has to wait
  // until it is over.
  m_finger.tap(chat->m_finishChatButton->activeInHierarchy() ? *chat->m_finishChatButton : chat->object());
  return true;
}

// What has come up over the town, or else the story.
bool TownPlayer::takeUp() {
  const auto* const screen = Injection::Get<OstrelUIController>();
  auto* const hud = Injection::Get<MetaHudController>();
  if (!screen) return false;
  const SceneObject* const story = hud ? &hud->storyProgressButton()->object() : nullptr;
  if (story && m_finger.canReach(*story)) {
    // Skipped during a tutorial and for a player who isn't rich, who may still have to earn coins.
    if (isRich && !Injection::Need<TutorialManager>().isTeaching()) checkWay();
    // Refilled before each tap on the story button, so the price of a task never holds a rich
    // player up.
    if (isRich) Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Coins)->SetValue(10'000, true);
    m_finger.tap(*story);
    return true;
  }
  return tapLargest(screen->object());
}

// Somebody in town calls, or the place itself does.
void TownPlayer::checkWay() const {
  const auto isShown = [this] {
    const auto* const bubble = m_app.world().root().findBelow<MapProgressionBubbleController>();
    return bubble && bubble->object().activeInHierarchy();
  };
  // The bubble is looked for again after each frame, for up to 60, as it may appear only after a
  // while. If it doesn't, the test fails but the player goes on.
  for (int i = 0; i < 60 && !isShown(); ++i) m_app.runFrame();
  EXPECT_TRUE(isShown()) << "Nothing in town says where the story goes on from " << currentTask();
}

bool TownPlayer::tapLargest(const SceneObject& object) {
  const SceneObject* largest = nullptr;
  float most = 0;
  for (const Button* button : object.findAllBelow<Button>()) {
    const Rect size = needRect(button->object()).rect();
    const float area = size.width * size.height;
    // An equal area isn't skipped, so the later of two equal buttons wins: 100 x 50 gives way to a
    // following 50 x 100. Asking about size first spares the look at whether smaller ones can be
    // reached.
    if (area < most || !button->interactable() || !m_finger.canReach(button->object())) continue;
    most = area;
    largest = &button->object();
  }
  if (largest) m_finger.tap(*largest);
  return largest;
}

void TownPlayer::checkLooks() const {
  const auto& picture = *Injection::Get<MapPicture>();
  for (const auto& [id, chosen] : m_looks) {
    const MapUpgradeDefinition& place = *CMS::map()->m_mapUpgrades->GetById(id);
    // A full album may have brought something else there since.
    const bool isReplaced = std::ranges::any_of(place.m_options, [&](const auto& option) {
      const auto& objects = option->m_toggleList->m_showObjectList;
      return option->m_requiredItem.hasReference() && !objects.empty() &&
             picture.isShown(objects.front().rowId());
    });
    // A choice that needs no item can't be expected to show any more once an option that does has
    // taken its place.
    if (isReplaced && !place.m_options[size_t(chosen)]->m_requiredItem.hasReference()) continue;
    for (size_t i = 0; i < place.m_options.size(); ++i) {
      // With option 1 of three chosen, the objects of option 1 must be shown and those of 0 and 2
      // hidden. All places chosen so far are compared, so a change elsewhere that spoils an
      // earlier one is noticed too.
      for (const auto& object : place.m_options[i]->m_toggleList->m_showObjectList)
        EXPECT_EQ(picture.isShown(object.rowId()), int32_t(i) == chosen) << id << ": " << object.rowId();
    }
  }
}

}  // namespace mirrowen
