/*
 * Carries out one blocking HTTPS exchange through libcurl. Send() turns the request's fields into
 * a header list and a form, a raw body or a plain GET, runs the handle once, and fills in either a
 * status or an error text. While the transfer runs, append() gathers the answer's body piece by
 * piece.
 */
#include "engine/Http.h"

#include <curl/curl.h>

#include <memory>

namespace engine {

// Returning fewer bytes than were handed over makes curl abort, so a body that would pass 16 MiB
// ends as an error with status 0.
static size_t append(const char* bytes, size_t size, size_t count, std::string* body) {
  constexpr size_t mostBytes = 16 << 20;
  if (body->size() + size * count > mostBytes) return 0;
  body->append(bytes, size * count);
  return size * count;
}

HttpRequest::Answer HttpRequest::Send() const {
  if (sender) return sender(*this);
  const std::unique_ptr<CURL, void (*)(CURL*)> curl(curl_easy_init(), curl_easy_cleanup);
  Answer answer;
  curl_slist* lines = nullptr;
  for (const std::string& header : headers) lines = curl_slist_append(lines, header.c_str());
  if (!body.empty()) lines = curl_slist_append(lines, ("Content-Type: " + contentType).c_str());
  const std::unique_ptr<curl_slist, void (*)(curl_slist*)> allHeaders(lines, curl_slist_free_all);
  const std::unique_ptr<curl_mime, void (*)(curl_mime*)> form(curl_mime_init(curl.get()), curl_mime_free);
  if (!file.empty()) {
    curl_mimepart* part = curl_mime_addpart(form.get());
    curl_mime_name(part, "file");
    curl_mime_filedata(part, file.c_str());
    curl_mime_type(part, contentType.c_str());
    curl_easy_setopt(curl.get(), CURLOPT_MIMEPOST, form.get());
  } else if (!body.empty()) {
    // curl doesn't copy the body, which must stay unchanged until the transfer ends. The explicit
    // size lets it contain zero bytes.
    curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDSIZE, long(body.size()));
    curl_easy_setopt(curl.get(), CURLOPT_POSTFIELDS, body.c_str());
  }
  curl_easy_setopt(curl.get(), CURLOPT_URL, url.c_str());
  curl_easy_setopt(curl.get(), CURLOPT_PROTOCOLS_STR, "https");
  curl_easy_setopt(curl.get(), CURLOPT_HTTPHEADER, allHeaders.get());
  // Without this, curl may use signals for its timeouts, which don't go well with threads.
  curl_easy_setopt(curl.get(), CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl.get(), CURLOPT_TIMEOUT, patience);
  curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, append);
  curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &answer.body);
  const CURLcode result = curl_easy_perform(curl.get());
  if (result == CURLE_OK) {
    // A 404 comes this way too, with an empty error.
    curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &answer.status);
  } else {
    answer.error = curl_easy_strerror(result);
  }
  return answer;
}

}  // namespace engine
