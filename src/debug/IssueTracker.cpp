#include "debug/IssueTracker.h"

#include "engine/Json.h"
#include "engine/Links.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "foundation/MoravelSettings.h"
#include "services/ServiceManager.h"

namespace mirrowen {

static std::string setting(const char* name) { return Injection::Need<MoravelSettings>().GetText(name); }

static Async<HttpRequest::Answer> send(HttpRequest request) {
  request.headers.emplace_back("Accept: application/json");
  return Injection::Need<ServiceManager>().worker().run(
      [request = std::move(request)] { return request.Send(); });
}

static HttpRequest toTracker(const std::string& path) {
  HttpRequest request;
  request.url = setting("tracker.address") + path;
  request.headers = {"Authorization: Basic " + setting("tracker.token")};
  return request;
}

static void logFailure(const char* what, const HttpRequest::Answer& answer) {
  Log::Error(std::string(what) + " failed. " + std::to_string(answer.status) + ": " + answer.error +
             answer.body);
}

// Null for what is no JSON.
static Json parseAnswer(const HttpRequest::Answer& answer) {
  try {
    return Json::parse(answer.body);
  } catch (const std::exception&) {
    return {};
  }
}

bool IssueTracker::IsConfigured() { return !setting("tracker.address").empty(); }

std::string IssueTracker::UrlOf(const std::string& issueKey) {
  return setting("tracker.web") + "/browse/" + Links::percentEncoded(issueKey);
}

Async<std::string> IssueTracker::CreateIssue(std::string summary, std::string description) {
  const auto named = [](const char* name, const std::string& value) {
    Json object = Json::object();
    object.set(name, value);
    return object;
  };
  Json fields = Json::object(), issue = Json::object(), labels = Json::list();
  labels.add("DeviceLog");
  fields.set("project", named("key", setting("tracker.project")));
  fields.set("summary", summary);
  fields.set("description", description);
  fields.set("issuetype", named("name", "Bug"));
  fields.set("reporter", named("accountId", setting("tracker.reporter")));
  fields.set("customfield_10051", "");
  fields.set("labels", std::move(labels));
  issue.set("fields", std::move(fields));
  HttpRequest request = toTracker("issue");
  request.body = issue.write();
  request.contentType = "application/json";
  const HttpRequest::Answer answer = co_await send(std::move(request));
  const std::string key = answer.status == 201 ? parseAnswer(answer)["key"].text() : "";
  if (key.empty()) logFailure("Creating an issue", answer);
  co_return key;
}

Async<bool> IssueTracker::SendAttachment(std::string issueKey,
                                         std::filesystem::path file,
                                         std::string contentType) {
  HttpRequest request = toTracker("issue/" + Links::percentEncoded(issueKey) + "/attachments");
  request.headers.emplace_back("X-Atlassian-Token: no-check");
  request.file = file;
  request.contentType = std::move(contentType);
  const HttpRequest::Answer answer = co_await send(std::move(request));
  if (answer.status != 200) logFailure("Sending an attachment", answer);
  co_return answer.status == 200;
}

Async<std::string> IssueTracker::FindSlackIssue(std::string issueKey) {
  HttpRequest request;
  request.url = setting("chat.address") +
                "search.messages?query=" + Links::percentEncoded("in:#" + setting("chat.channel")) + "+" +
                Links::percentEncoded(issueKey) + "&count=1&pretty=1";
  request.headers = {"Authorization: Bearer " + setting("chat.token")};
  const HttpRequest::Answer answer = co_await send(std::move(request));
  if (answer.status != 200) logFailure("Looking for an issue in the chat", answer);
  const Json found = parseAnswer(answer);
  const std::vector<Json>& matches = found["messages"]["matches"].elements();
  const std::string page = matches.empty() ? "" : matches[0]["permalink"].text();
  const std::string chat = setting("chat.web");
  const bool isOfChat = chat.starts_with("https://") && chat.ends_with("/") && page.starts_with(chat);
  if (!page.empty() && !isOfChat) Log::Error("The chat names a page that isn't its own");
  co_return isOfChat ? page : "";
}

}  // namespace mirrowen
