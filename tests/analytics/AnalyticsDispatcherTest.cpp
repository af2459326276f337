#include "analytics/AnalyticsDispatcher.h"
#include "board/GameEvents.h"
#include "board/entities/Contexts.h"
#include "content/data/gameplay/GeneratorComponents.h"
#include "services/AnalyticsEvents.h"
#include "services/ServiceManager.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

struct Backend : Object, IEventTrackingService {
  Request<bool> SubmitEvent(const AnalyticsEventData& event) override {
    names += std::string(event.eventName) + " ";
    last = event.parameters;
    const auto taken = make<ServiceRequest<bool>>();
    taken->RaiseSuccess(true);
    return taken;
  }
  std::string names;
  Json last;
};

class AnalyticsDispatcherTest : public RunningGame {};

TEST_F(AnalyticsDispatcherTest, HoldsBackWhatTellsOfAGameThatIsNotThere) {
  const auto backend = make<Backend>();
  Injection::Get<ServiceManager>()->aggregates.eventTracking.AddService(*backend);
  auto& analytics = *Injection::Get<AnalyticsDispatcher>();
  analytics.SetAvailable(AnalyticsContext::Session);
  track(CurrencySpentEvent{"gskp", 0, {}});
  track(UAConversionEvent{"organic", "7"});
  track(LevelUpEvent{4});
  EXPECT_EQ(backend->names, "UAConversion ");
  const DateTime before = app.clock()->utcNow();
  frames(10);
  analytics.SetAvailable(AnalyticsContext::Board);
  EXPECT_EQ(backend->names, "UAConversion CurrencySpent LevelUp ");
  std::string keys;
  for (const Json::Member& member : backend->last.members()) keys += member.name + " ";
  EXPECT_EQ(keys,
            "wlt prg ts sts bid ssid csid svid vid cmsv abv board boids ptfm escp sp branch perf tenv ");
  EXPECT_EQ(backend->last["ts"].text(), toIsoText(before));
  track(RequiredCoinsReachedEvent{100});
  EXPECT_EQ(backend->last["csnp"].write(), R"({"objects":[]})");
  game.reset();
}

class AnalyticsOfAnOpenBoardTest : public GameWithoutLessons {};

TEST_F(AnalyticsOfAnOpenBoardTest, TellWhatLiesThereAndWasDoneWhenItIsLeftByAReload) {
  const auto backend = make<Backend>();
  back();
  tap(Injection::Get<MetaHudController>()->playButton()->object());
  frames(60);
  Injection::Get<ServiceManager>()->aggregates.eventTracking.AddService(*backend);
  const auto items = Injection::Need<Contexts>().game().GetEntities();
  const auto generator = std::ranges::find_if(items, [](const GameEntity* item) {
    const auto* component = item->find<GeneratorComponent>();
    return component && component->energyCost() == 1;
  });
  ASSERT_NE(generator, items.end());
  tellMeta(GameEvents::GeneratorUsed{{}, *generator});
  app.said.raise("reload");
  for (int i = 0; i < 600 && !backend->names.ends_with("CoreClosed "); ++i) frames(1);
  EXPECT_EQ(backend->last["board"].text(), "default");
  EXPECT_FALSE(backend->last["csnp"]["objects"].elements().empty());
  const Json& done = backend->last["cdff"];
  ASSERT_EQ(done["nrge"].elements().size(), 1u) << done.write();
  EXPECT_EQ(done["nrge"].elements()[0]["amt"].integer(), -1);
  EXPECT_EQ(done["gena"].elements().size(), 1u);
  game.reset();
}

}  // namespace
}  // namespace mirrowen
