/*
 * Writes a report folder, hands its files to the issue tracker where one is configured, and shows
 * the outcome in an alert window. SendBugReport runs the whole path: picture and files first, then
 * the issue, then one upload after another, then the summary. An empty issue key stands for "no
 * issue" throughout and turns the same steps into a purely local report. The chat search started
 * from the result window reports back through slackMessage and resultWindow, which outlive the
 * single call.
 */
#include "debug/BugReporter.h"

#include "debug/ConsoleHistory.h"
#include "debug/DebugAlertWindow.h"
#include "debug/DebugLogReport.h"
#include "debug/DebugOptions.h"
#include "debug/IssueTracker.h"
#include "debug/SavedState.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Links.h"
#include "engine/TimeText.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/ServiceManager.h"
#include "services/providers/ReportFile.h"

namespace mirrowen {

namespace fs = std::filesystem;

namespace {

struct BugReportFile {
  const char* name;
  const char* contentType;
};
// The log and picture names must match those used in WriteReport. A name that is not found in the
// folder is listed as ERROR in the summary, and the order here is the order of upload.
constexpr BugReportFile files[] = {{"logReport.txt", "text/plain"},
                                   {"Player.dat", "application/octet-stream"},
                                   {"Gameplay.dat", "application/octet-stream"},
                                   {"Registry.dat", "application/octet-stream"},
                                   {"bugReportScreenShot.png", "image/png"}};

std::string describe() {
  const std::string error = Injection::Need<ConsoleHistory>().GetFirstError();
  const std::string sections =
      DebugLogReport::CreateSection("Build") + "\n" + DebugLogReport::CreateSection("Backend") + "\n";
  // With no error on record the quoted block is dropped, so the text starts with the build
  // section. Both ways out pass through withoutSecrets.
  if (error.empty()) return withoutSecrets(sections);
  return withoutSecrets("First error in log:\n```\n\"" + error + "\"\n```\n" + sections);
}

std::string summarise() {
  const auto& device = Injection::Need<Device>();
  return "[" MIRROWEN_VERSION "] Issue reported from device " + device.name + ", " + device.model + ".";
}

// What the last search in the chat has come to, and where that is told.
std::string slackMessage;
// Weak, because the tester may close the window while a search is still running.
Weak<DebugAlertWindow> resultWindow;

void showResult(const std::string& title, const std::string& summary, const std::string& issueKey) {
  DebugAlertWindow::Settings result{.title = title, .message = summary};
  // Without an issue there is nothing to open, so the window gets no options. The writer reads
  // slackMessage when it runs instead of capturing it, and so picks up the text of a later search.
  if (!issueKey.empty())
    result.options = [issueKey](DebugPage& page) {
      page.action("Open In Jira", [issueKey] { Links::open(IssueTracker::UrlOf(issueKey)); });
      page.action("Open In Slack", [issueKey] { (void)BugReporter::OpenIssueInSlack(issueKey); });
      if (!slackMessage.empty()) page.show(slackMessage, "");
    };
  resultWindow = DebugAlertWindow::Show(std::move(result));
}

}  // namespace

// A folder of its own, so that nothing old is ever handed in. What can't be written is missing there.
fs::path BugReporter::WriteReport() {
  // The first 19 characters hold date and time down to the second, as in 2030-01-02T03:04:05. The
  // colons become dashes because Windows does not allow them in file names.
  std::string name = toIsoText(Injection::Need<Clock>().utcNow()).substr(0, 19);
  std::ranges::replace(name, ':', '-');
  const fs::path folder = Injection::Need<ServiceManager>().dataFolder() / "Reports" / ("Bug-" + name);
  std::error_code missing;
  // Two reports within one second share a name, so the earlier folder is emptied first. The
  // error_code overloads keep a failure here from throwing.
  fs::remove_all(folder, missing);
  fs::create_directories(folder, missing);
  Injection::Need<App>().picture().savePng(folder / "bugReportScreenShot.png");
  // An exception from the saves or the log is logged and goes no further; the caller still gets
  // the folder with whatever was written before it.
  try {
    SavedState::Save(folder);
    replaceFile(folder / "logReport.txt", withoutSecrets(DebugLogReport::CreateFullLog()));
  } catch (const std::exception& error) {
    Log::Exception("Unable to write the report", error);
  }
  return folder;
}

Async<> BugReporter::SendBugReport() {
  // The picture is to show the game, not the panel that was just closed.
  World& world = Injection::Need<World>();
  for (int i = 0; i < 2; ++i) co_await world.nextFrame;
  const fs::path folder = WriteReport();
  slackMessage.clear();
  std::string issueKey;
  Ref<DebugAlertWindow> progress;
  // The progress window exists only on this path. A key can come only from here as well, which is
  // why the upload loop may use progress once it has a key.
  if (IssueTracker::IsConfigured()) {
    progress = DebugAlertWindow::Show({.message = "Creating new ticket", .hideButtons = true});
    issueKey = co_await IssueTracker::CreateIssue(summarise(), describe());
  }
  std::string summary =
      issueKey.empty() ? "Report: " + folder.string() + "\n\nFiles\n"
                       : "Issue Created: " + issueKey + " " + IssueTracker::UrlOf(issueKey) + "\n\nFiles\n";
  for (size_t i = 0; i < std::size(files); ++i) {
    const BugReportFile& file = files[i];
    // First this means that the file was written; with an issue it is then replaced by the result
    // of the upload. A missing file is not sent, but it still counts in the "2/5" of the progress
    // text.
    bool isDone = fs::exists(folder / file.name);
    if (isDone && !issueKey.empty()) {
      progress->SetMessage("Uploading file " + std::to_string(i + 1) + "/" +
                           std::to_string(std::size(files)));
      isDone = co_await IssueTracker::SendAttachment(issueKey, folder / file.name, file.contentType);
    }
    summary += std::string(file.name) + (issueKey.empty() ? " written: " : " uploaded: ") +
               (isDone ? "SUCCESS" : "ERROR") + "\n";
  }
  Log::MessageRelease(summary);
  if (progress) progress->Close(DebugAlertWindow::Result::OK);
  showResult(issueKey.empty() ? "Report written" : "Issue Created: " + issueKey, summary, issueKey);
}

// The key is taken by value, so the coroutine has its own copy while it waits for the search.
Async<> BugReporter::OpenIssueInSlack(std::string issueKey) {
  slackMessage = "Searching...";
  const std::string page = co_await IssueTracker::FindSlackIssue(issueKey);
  slackMessage = page.empty() ? "Message not found, sometimes it's slow, try again?" : "";
  if (!page.empty()) Links::open(page);
  if (resultWindow) resultWindow->m_options->Refresh();
}

}  // namespace mirrowen
