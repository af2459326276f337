/*
 * Checks that a bug report holds enough to restore a game, and that sending it creates an issue
 * with its files. The first tests write a report from a running game, start a second game from it
 * and compare the progress, and ask for a log early during the start. The issue tests replace the
 * sender of HTTP requests and the opener of links with their own functions, so nothing leaves the
 * machine. They then look at the recorded requests, the window that appears and the console.
 */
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
#include "foundation/MoravelSettings.h"
#include "save/ModelManager.h"
#include "save/records/player/PlayerModelDto.h"
#include "state/models/IPersistentModel.h"
#include "store/framework/StoreManager.h"
#include "support/ConsoleRecorder.h"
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
        player->m_segmentation.reset();
      }
      for (const auto& [name, value] : VeskJson::Members(VeskJson::Write(*record)))
        if (name != "m_cloudSaveMetadataDto") text += name + ": " + value + "\n";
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
  AbstractStoreProduct& broken = *Injection::Need<StoreManager>().Products.GetAllProducts()[0];
  // The long hexadecimal id must appear in the log as ***, while the words before it stay
  // readable.
  broken.SetBreakingException("no picture of 5f0c1d2e3b4a59687766554433221100");
  const std::filesystem::path report = BugReporter::WriteReport();
  const std::string log = readFile(report / "logReport.txt").value_or("");
  EXPECT_NE(log.find("    - " + broken.Definition().id() + ": no picture of ***"), std::string::npos)
      << "what the shop hides";
  const std::string reported = progress();
  const DateTime then = Injection::Need<Clock>().utcNow();

  // Somebody else, later.
  const TemporaryFolder desk;
  // The copy is made before the device's folder is deleted, and the first game ends before that
  // too. What the second game knows can then come only from the report.
  std::filesystem::copy(report, desk.path / "report");
  game.reset();
  std::filesystem::remove_all(device.folder.path);
  settings += "\nterms.required=false\nplay.report=" + (desk.path / "report").string();
  App laptop("Mirrowen", {.window = false, .size = {270, 480}, .touches = {}});
  const Game again(laptop, {.page = {}, .settings = settings});
  // Ends as soon as the currencies exist. The limit makes a failed start end in the assertion
  // below and not in an endless loop.
  for (int i = 0; i < 3000 && !Injection::Get<CurrencyManager>(); ++i) laptop.runFrame();
  ASSERT_TRUE(Injection::Get<CurrencyManager>());
  EXPECT_EQ(progress(), reported);
  // The new game goes on from the time in the report, so its clock may be ahead by no more than
  // the time the restart took.
  EXPECT_LT(Injection::Need<Clock>().utcNow() - then, TimeSpan::fromMinutes(1));
  EXPECT_EQ(Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Gems)->GetValue(), 123);
}

TEST_F(InstalledGame, ReportsWhatThereIsBeforeTheTownStands) {
  // Only three frames in, when much of the game may not exist yet. Writing the log must work all
  // the same.
  start();
  frames(3);
  EXPECT_NE(DebugLogReport::CreateFullLog().find("::::: Console Log :::::"), std::string::npos);
}

// The tracker of a developer, and what it was sent.
std::vector<HttpRequest> requests;
// Tests may replace it before sending; the constructor of IssueTest sets it back.
HttpRequest::Answer newIssue{201, R"({"key": "MIR-7"})", ""};

// Attachment addresses contain "/issue" but don't end in it, so they reach the last line. There a
// picture is refused with 413, too large, and anything else is accepted, which gives a report with
// both successes and failures.
HttpRequest::Answer answer(const HttpRequest& request) {
  requests.push_back(request);
  if (request.url.ends_with("/issue")) return newIssue;
  if (request.url.find("search.messages") != std::string::npos)
    return {200, R"({"messages": {"matches": [{"permalink": "https://chat.invalid/p1"}]}})", ""};
  return {request.contentType == "image/png" ? 413 : 200, "", ""};
}

class IssueTest : public BugReportTest {
 protected:
  IssueTest() {
    requests.clear();
    newIssue = {201, R"({"key": "MIR-7"})", ""};
    HttpRequest::sender = answer;
    Links::opener = [](const std::string& url) {
      opened = url;
      return true;
    };
    // Some addresses end in a slash and some don't; the requests must come out without doubled or
    // missing ones.
    Injection::Need<MoravelSettings>().Load(
        "tracker.address = https://tracker.invalid/\ntracker.web = https://tracker.invalid\n"
        "tracker.token = c2VjcmV0\nchat.address = https://chat.invalid/api/\nchat.web = "
        "https://chat.invalid/\n"
        "chat.channel = bugs\nchat.token = hidden");
  }
  // Both are static and would outlast the test, so they are cleared for whoever comes next.
  ~IssueTest() override {
    HttpRequest::sender = nullptr;
    Links::opener = nullptr;
  }

  // Sending goes on over several frames, so the result is looked for after 120 of them. Null if no
  // window has opened.
  const DebugAlertWindow* send() {
    (void)BugReporter::SendBugReport();
    frames(120);
    return app.world().root().findBelow<DebugAlertWindow>();
  }

  static inline std::string opened;
  ConsoleRecorder console;
};

TEST_F(IssueTest, HasTheReportsFilesAndIsFoundInTheChat) {
  Log::Error("\"Broke\" 5f0c1d2e3b4a59687766554433221100");
  const DebugAlertWindow* result = send();
  ASSERT_TRUE(result);
  EXPECT_EQ(result->m_title->m_text, "Issue Created: MIR-7");
  EXPECT_NE(result->m_message->m_text.find("logReport.txt uploaded: SUCCESS"), std::string::npos);
  EXPECT_NE(result->m_message->m_text.find("bugReportScreenShot.png uploaded: ERROR"), std::string::npos);
  // The first request creates the issue, as its description shows, and the key from the answer is
  // part of the address of the second.
  ASSERT_EQ(requests.size(), 6u);
  const std::string description = Json::parse(requests[0].body)["fields"]["description"].text();
  EXPECT_TRUE(description.starts_with("First error in log:\n```\n\"::[ERROR] \"Broke\" ***")) << description;
  EXPECT_EQ(requests[1].url, "https://tracker.invalid/issue/MIR-7/attachments");
  // The tracker's interface refuses attachments that come without this header.
  EXPECT_EQ(std::ranges::count(requests[1].headers, "X-Atlassian-Token: no-check"), 1);

  (void)BugReporter::OpenIssueInSlack("MIR-7");
  frames(10);
  EXPECT_EQ(opened, "https://chat.invalid/p1");
  // The token goes out with requests but must never show up in the console.
  for (const std::string& line : console.messages) EXPECT_EQ(line.find("c2VjcmV0"), std::string::npos);
}

TEST_F(IssueTest, FailsAloudWhereTheTrackerGivesNoKey) {
  // The status alone still says created. Without a key there is nothing to attach files to, so a
  // single request is made and the window tells only that the report was written.
  newIssue = {201, "{}", ""};
  const DebugAlertWindow* result = send();
  ASSERT_TRUE(result);
  EXPECT_EQ(result->m_title->m_text, "Report written");
  EXPECT_EQ(requests.size(), 1u);
  ASSERT_FALSE(console.errors.empty());
  EXPECT_TRUE(console.errors[0].starts_with("Creating an issue failed. 201")) << console.errors[0];
}

}  // namespace
}  // namespace mirrowen
