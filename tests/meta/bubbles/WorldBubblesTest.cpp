/*
 * Checks where speech bubbles stand over a town and how waiting rewards are offered through them.
 * The fixture puts a bubble controller on a 1080 by 1920 layer and maps a flat projection as the
 * map view, so expected positions follow by hand from an owner's x and z. Tests add bubbles for
 * owners they can move or take away, step frames, then read the rectangles. The last three put
 * items into the player's pending rewards, let a task turn them into bubbles, and look at what
 * appears and what stays in the model.
 */
#include <gtest/gtest.h>

#include "content/data/cutscenes/CutsceneContent.h"
#include "content/data/map/ShopItemDefinition.h"
#include "content/data/rewards/RewardItems.h"
#include "content/data/settings/BubbleSettings.h"
#include "content/data/shared/ContentDatabase.h"
#include "engine/Files.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Stage.h"
#include "engine/canvas/Theme.h"
#include "foundation/MetaBus.h"
#include "meta/bubbles/MapPendingMetaRewards.h"
#include "meta/bubbles/WorldBubblesController.h"
#include "meta/characters/MapCharacterIndexes.h"
#include "meta/characters/MetaDynamicCharacterManager.h"
#include "meta/cutscenes/CutsceneEvents.h"
#include "meta/map/IMapView.h"
#include "meta/map/MapManager.h"
#include "meta/story/ProgressionManager.h"
#include "support/MetaGame.h"

namespace mirrowen {
namespace {

// A town seen from the front: one step is ten pixels.
class FlatView final : public Object, public IMapView {
 public:
  // The offsets are half the bubble layer's size, so the world's origin lands in its middle and an
  // anchored position is ten times x and z. {50, 0, 5} goes to screen {1040, 1010}, which the
  // layer holds as {500, 50}.
  Vector2 ToScreen(Vector3 place) const override { return {place.x * 10 + 540, place.z * 10 + 960}; }
  float CalculateZoom() const override { return zoom; }
  float zoom = 1;
};

class Someone final : public Object, public IBubbleOwner {
 public:
  explicit Someone(Vector3 place) : place(place) {}
  Vector3 bubbleWorldPosition() const override { return place; }
  bool isValidBubbleOwner() const override { return isThere; }
  Vector3 place;
  bool isThere = true;
};

class WorldBubblesTest : public MetaGame {
 protected:
  void SetUp() override {
    Theme::use(Theme::load(assetPath("theme.json")));
    Injection::Map<Stage>(stage);
    Injection::Map<Assets>(make<Assets>(*world, assetPath("")));
    MetaGame::SetUp();
    Injection::Map<IMapView>(view);
    SceneObject& canvas = world->root().createChild("canvas");
    canvas.add<Canvas>();
    SceneObject& layer = canvas.createChild("bubbles");
    needRect(layer).m_sizeDelta = {1080, 1920};
    bubbles = &layer.add<WorldBubblesController>();
    Injection::Map<WorldBubblesController>(Ref(bubbles));
    bubbles->Place(nullptr);
    bubbles->Show();
  }
  // This body runs before the members and the base are torn down, so the scene objects go while
  // the stage, the view and the world still exist.
  ~WorldBubblesTest() override { world->root().destroy(); }
  void makeManagers() override {
    MetaGame::add<ProgressionManager>();
    MetaGame::add<MetaDynamicCharacterManager>();
    MetaGame::add<MapManager>();
    MetaGame::makeManagers();
  }

  // Layout comes first in every step, so sizes are settled before time moves on by a tenth of a
  // second; frames(12) lasts 1.2 seconds.
  void frames(int count) {
    for (int i = 0; i < count; ++i) {
      stage->layOut();
      pass(TimeSpan::fromSeconds(0.1));
    }
  }
  BubbleController* add(Someone& owner, const char* kind = "hello") {
    BubbleController* bubble =
        bubbles->AddBubble(owner, *CMS::settings()->m_bubbleDefinitions->GetById(kind));
    bubble->Show();
    return bubble;
  }

  const Ref<Stage> stage = make<Stage>(*world);
  const Ref<FlatView> view = make<FlatView>();
  WorldBubblesController* bubbles = nullptr;
};

TEST_F(WorldBubblesTest, StandOverTheirOwnersAndTheNearestInFront) {
  const auto near = make<Someone>(Vector3{0, 0, 2}), far = make<Someone>(Vector3{50, 0, 5});
  BubbleController *first = add(*near), *second = add(*far);
  frames(2);
  // Smaller z is nearer: the owner at 2 must get a higher sibling index than the one at 5,
  // although its bubble was added first.
  EXPECT_GT(first->object().siblingIndex(), second->object().siblingIndex());
  EXPECT_EQ(needRect(second->object()).m_anchoredPosition, (Vector2{500, 50}));
  far->place.x = -50;
  // Zoom 0 has to shrink the bubble yet leave its anchored position alone, so the move to x -50
  // still reads as exactly -500.
  view->zoom = 0;
  near->isThere = false;
  frames(1);
  EXPECT_EQ(needRect(second->object()).m_anchoredPosition, (Vector2{-500, 50}));
  EXPECT_LT(second->object().place.scale.x, 1);
  EXPECT_FALSE(first->object().activeSelf());
  near->isThere = true;
  frames(1);
  EXPECT_TRUE(first->object().activeSelf());
  bubbles->RemoveBubbles(*near);
  frames(12);
  EXPECT_FALSE(bubbles->GetBubble(*near));
  EXPECT_EQ(bubbles->GetBubble(*far), second);
}

// The owners stand at -30, 0 and 30 on the layer, all at height 20. Their bubbles must part in
// that same order, while each tip still ends at the one who speaks.
TEST_F(WorldBubblesTest, LeaveEachOtherInSightAndPointAtWhoSpeaks) {
  const auto one = make<Someone>(Vector3{0, 0, 2}), two = make<Someone>(Vector3{3, 0, 2}),
             guide = make<Someone>(Vector3{-3, 0, 2});
  constexpr float roundEnd = 20;
  const auto arePart = [](const BubbleController& left, const BubbleController& right) {
    const RectTransform &a = needRect(left.object()), &b = needRect(right.object());
    // The right edge of one box may pass the left edge of the other by 20 pixels. Two boxes 200
    // wide pass with centres 180 apart (100 <= 80 + 20) and fail at 179.
    return a.m_anchoredPosition.x + a.size().x / 2 <= b.m_anchoredPosition.x - b.size().x / 2 + roundEnd;
  };
  const auto pointsAt = [&](const BubbleController& bubble, const Someone& owner) {
    // The point half a bubble's height below the last tip's origin is taken through world space
    // into the layer, where the owner's place is known in pixels.
    const Vector3 point =
        bubble.m_tips.back()->worldPlace().apply({0, -needRect(bubble.object()).size().y / 2});
    const Vector2 place = needRect(bubbles->object()).toLocal({point.x, point.y});
    return std::abs(place.x - owner.place.x * 10) < 1 && std::abs(place.y - owner.place.z * 10) < 1;
  };
  const BubbleController &first = *add(*one), &second = *add(*two), &story = *add(*guide, "progression");
  frames(6);
  EXPECT_TRUE(arePart(story, first));
  EXPECT_TRUE(arePart(first, second));
  EXPECT_TRUE(pointsAt(story, *guide));
  EXPECT_TRUE(pointsAt(first, *one));
  EXPECT_TRUE(pointsAt(second, *two));
  two->place.x = 40;
  frames(1);
  EXPECT_EQ(needRect(second.object()).m_anchoredPosition, (Vector2{400, 20}));
}

// The speaker behind stands at {30, 120} and the front bubble's owner at {0, 20}, so the front
// bubble's right edge has to stay at or left of 30.
TEST_F(WorldBubblesTest, HideNobodyWhoSpeaksBehindThem) {
  const auto behind = make<Someone>(Vector3{3, 0, 12}), place = make<Someone>(Vector3{0, 0, 2});
  add(*behind);
  const RectTransform& front = needRect(add(*place, "progression")->object());
  frames(2);
  EXPECT_LE(front.m_anchoredPosition.x + front.size().x / 2, behind->place.x * 10);
}

TEST_F(WorldBubblesTest, StandAboveEachOtherOverWhoHasMoreToSay) {
  const auto bram = make<Someone>(Vector3{0, 0, 2});
  const BubbleController &story = *add(*bram, "progression"), &talk = *add(*bram);
  frames(2);
  EXPECT_EQ(needRect(story.object()).m_anchoredPosition, (Vector2{0, 20}));
  // The story keeps the place right over the owner, and the talk goes up by the story's height: a
  // story 100 high would put it at 120.
  EXPECT_EQ(needRect(talk.object()).m_anchoredPosition, (Vector2{0, 20 + needRect(story.object()).size().y}));
  EXPECT_EQ(bubbles->GetBubble(*bram, *talk.definition()), &talk);
}

TEST_F(WorldBubblesTest, ATalkWaitsWithWhoSpeaksInIt) {
  const auto talk = make<PendingMetaRewardItemDto>();
  talk->m_cutscene = CmsId(*CMS::content()->m_cutscenes->GetById("oneLantern"));
  const auto owner = make<PendingItemBubbleOwner>(talk);
  EXPECT_EQ(owner->bubbleWorldPosition(), Vector3());
  auto& people = Injection::Need<MapManager>().characterIndex();
  MapCharacter& bram = people.GetOrCreate(*CMS::content()->m_mapCharacters->GetById("bram")).first;
  bram.isPlacedWithRawPositionData = true;
  tellMeta(CharactersRefreshedEvent());
  EXPECT_EQ(owner->bubbleWorldPosition(), bram.bubbleWorldPosition());
  EXPECT_NE(owner->bubbleWorldPosition(), Vector3()) << "over his head";

  talk->m_cutscene = CmsId(*CMS::content()->m_cutscenes->GetById("shortPoem"));
  // ivo is put only among the customers, so the search for a speaker has to reach that index too.
  MapCharacter& ivo = Injection::Need<MapManager>()
                          .customerIndex()
                          .GetOrCreate(*CMS::content()->m_mapCharacters->GetById("ivo"))
                          .first;
  ivo.isPlacedWithRawPositionData = true;
  EXPECT_EQ(make<PendingItemBubbleOwner>(talk)->bubbleWorldPosition(), ivo.bubbleWorldPosition())
      << "a customer";
}

TEST_F(WorldBubblesTest, GivesWhatWaitsOnTheMapOnce) {
  const auto waits = [&] {
    const auto item = make<PendingMetaRewardItemDto>();
    item->m_cutscene = CmsId(*CMS::content()->m_cutscenes->begin());
    player->pendingMetaRewardsModel.AddPendingReward(item, "summer-fair");
  };
  waits();
  const auto task = make<MapPendingMetaRewardsTask>();
  task->SecondaryConstruct();
  // One item waits before the task starts and one comes after, and both have to lead to a bubble.
  waits();
  frames(3);
  const auto shown = bubbles->object().findAllBelow<MapPendingMetaRewardBubbleController>();
  ASSERT_EQ(shown.size(), 2);
  EXPECT_TRUE(shown[0]->m_talk->activeSelf());  // a story is no gift
  EXPECT_FALSE(shown[0]->m_gift->activeSelf());
  Button& button = *shown[0]->m_button;
  button.clicked.raise();
  // Both items hold the same cutscene, so a second click on one button must not take the other
  // item along.
  button.clicked.raise();
  frames(8);
  EXPECT_EQ(player->pendingMetaRewardsModel.Items().size(), 1);
  EXPECT_EQ(bubbles->object().findAllBelow<MapPendingMetaRewardBubbleController>().size(), 1);
  task->stopListening();
}

TEST_F(WorldBubblesTest, WhatOnlyNewerContentKnowsWaitsUnseen) {
  const auto item = make<PendingMetaRewardItemDto>();
  item->m_shopItem = CmsId("lantern of next year", Guid::unique());
  player->pendingMetaRewardsModel.AddPendingReward(item, "summer-fair");
  const auto task = make<MapPendingMetaRewardsTask>();
  task->SecondaryConstruct();
  frames(3);
  EXPECT_FALSE(bubbles->object().findBelow<MapPendingMetaRewardBubbleController>()) << "a tap would take it";
  task->stopListening();
}

TEST_F(WorldBubblesTest, WhatCouldNotBeGivenWaitsOn) {
  // The handler throws for every shop item. The click has to keep that exception inside, since
  // gtest fails a test that one escapes from, and the item must still be waiting.
  rewards->AddKind<RewardItemShopItem>(
      nullptr, [](auto&, const auto&, auto&) { throw std::runtime_error("no room on the quay"); });
  const auto item = make<PendingMetaRewardItemDto>();
  item->m_shopItem = CmsId(*CMS::content()->m_shopItems->begin());
  player->pendingMetaRewardsModel.AddPendingReward(item, "summer-fair");
  const auto task = make<MapPendingMetaRewardsTask>();
  task->SecondaryConstruct();
  frames(3);
  bubbles->object().findBelow<MapPendingMetaRewardBubbleController>()->m_button->clicked.raise();
  EXPECT_EQ(player->pendingMetaRewardsModel.Items().size(), 1);
  task->stopListening();
}

}  // namespace
}  // namespace mirrowen
