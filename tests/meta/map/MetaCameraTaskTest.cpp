/*
 * Checks where the camera looks when the town opens, for several points of the story and with or
 * without coins. Each case sets the balance, moves the story to its address and constructs the
 * camera task anew. Then the look is compared with the object expected there, as a distance on the
 * canvas.
 */
#include <cmath>

#include "content/data/map/MapObjectDefinitions.h"
#include "meta/map/MapProjection.h"
#include "meta/map/MetaCameraTask.h"
#include "meta/story/EndOfContentManager.h"
#include "meta/story/ProgressionManager.h"
#include "support/FakeLiveOps.h"
#include "support/TownGame.h"

namespace mirrowen {
namespace {

class MetaCameraTaskTest : public TownGame {
 protected:
  void makeManagers() override {
    // Comes before the base's managers, so that progression is already there when they are made.
    add<ProgressionManager>();
    MetaGame::makeManagers();
    add<EndOfContentManager>();
  }
};

TEST_F(MetaCameraTaskTest, ShowsWhatMattersAsSoonAsTheTownOpens) {
  const auto liveOps = make<FakeLiveOps>();
  liveOps->event->isAtEndOfContent = true;
  Injection::Map<ILiveOpsManager>(liveOps);
  // The event's area is the square, and the case "99" expects the camera there.
  liveOps->event->content.m_mapArea.setValue(area("square").definition());
  const struct {
    const char* storyAddress;
    float coins;
    const char* place;
    bool isAtSea = false;
  } cases[] = {
      {"1.1", 0, "quayCentre"},
      {"1.2", 1000, "flowerStallSpot"},
      {"5.1", 0, "marketLampsSpot", true},
      {"14.4", 0, "carpetSpot", true},
      {"99", 1000, "squareCaredFor"},
  };
  for (const auto& [storyAddress, coins, place, isAtSea] : cases) {
    setBalance(CurrencyId::Coins, coins);
    Injection::Get<ProgressionManager>()->ForceProgressionToAddress(storyAddress);
    MetaCameraTask().Construct();
    const auto& object = dynamic_cast<MapSceneObjectDefinition&>(*CMS::map()->m_mapObjects->GetById(place));
    const Vector2 away =
        MapProjection::ToCanvas(camera().lookAt()) - MapProjection::ToCanvas(object.m_cachedPosition);
    EXPECT_LT(std::abs(away.x), 1) << storyAddress;
    // With the town above it, and still clear of the buttons.
    EXPECT_EQ(away.y > 1, isAtSea) << storyAddress;
    // From the middle to the edge is half the height of the view, so a quarter leaves the object
    // no further out than halfway.
    EXPECT_LT(std::abs(away.y), camera().viewSize(camera().distance()).y / 4) << storyAddress;
  }
}

}  // namespace
}  // namespace mirrowen
