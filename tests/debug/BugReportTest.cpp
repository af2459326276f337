#include <algorithm>

#include "content/framework/VeskJson.h"
#include "debug/BugReporter.h"
#include "debug/ConsoleHistory.h"
#include "debug/DebugAlertWindow.h"
#include "debug/DebugLogReport.h"
#include "economy/CurrencyManager.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/Http.h"
#include "engine/Json.h"
#include "engine/Links.h"
#include "engine/canvas/Label.h"
#include "foundation/Log.h"
#include "save/ModelManager.h"
#include "state/models/IPersistentModel.h"
#include "support/RunningGame.h"

namespace mirrowen {
namespace {

class BugReportTest : public GameWithoutLessons {
 protected:
  // All that is saved, but for when the game was played and when the cloud got it.
  static std::string progress() {
    std::string text;
    for (const Ref<IPersistentModel>& model : Injection::Need<ModelManager>().GetAllModels()) {
      const Ref<VeskItem> record = model->SaveToDto();
      if (auto* player = dynamic_cast<PlayerModelDto*>(record.get())) {
        player->m_behaviour.reset();
        player->m_cloudSaveMetadataDto.reset();
        player->m_segmentation.reset();
      }
      text += VeskJson::Write(*record);
    }
    return text;
  }
};

TEST_F(BugReportTest, IsEnoughToStartTheGameInTheSameState) {
  back();
  app.said.raise("PlayerLevel 7");
  app.said.raise("ProgressionStory 2.1");
  app.said.raise("Gems 123");
  app.said.raise("garden 5");
  app.said.raise("away 3000");
  waitForGreeting();
  const std::filesystem::path report = BugReporter::WriteReport();
  const std::string reported = progress();
  const DateTime then = Injection::Need<Clock>().utcNow();

  // Somebody else, later.
  const TemporaryFolder desk;
  std::filesystem::copy(report, desk.path / "report");
  game.reset();
  std::filesystem::remove_all(device.folder.path);
  settings += "\nplay.report=" + (desk.path / "report").string();
  App laptop("Mirrowen", {.window = false, .size = {270, 480}, .touches = {}});
  const Game again(laptop, {.page = {}, .settings = settings});
  for (int i = 0; i < 3000 && !Injection::Get<CurrencyManager>(); ++i) laptop.runFrame();
  ASSERT_TRUE(Injection::Get<CurrencyManager>());
  EXPECT_EQ(progress(), reported);
  EXPECT_LT(Injection::Need<Clock>().utcNow() - then, TimeSpan::fromMinutes(1));
  EXPECT_EQ(Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Gems)->GetValue(), 123);
}

}  // namespace
}  // namespace mirrowen
