/*
 * Feeds title data into the wrapper from three sources: the copy in storage at registration, the
 * login data at each sign-in, and a fetch that runs as a sequential request. The latter two meet
 * in load, which also sets the time at which a new copy is due. Update writes that copy once the
 * time has come, and the destructor writes it if it is still owed.
 */
#include "services/backend/Backend_TitleDataService.h"

#include "foundation/Log.h"
#include "services/backend/Backend_TitleDataWrapper.h"
#include "services/backend/ProviderBackend.h"

namespace mirrowen {

static constexpr const char* valuesKey = "TitleDataService_Values";

Backend_TitleDataService::Backend_TitleDataService(ProviderBackend& provider)
    : Backend_Service(provider), m_wrapper(make<Backend_TitleDataWrapper>()) {}

// Without this, data that arrived in the last seconds before the end would be missing at the next
// start.
Backend_TitleDataService::~Backend_TitleDataService() {
  if (m_copyIsDue) keepCopy();
}

void Backend_TitleDataService::OnRegistered() {
  m_wrapper->LoadFromSave(m_provider.storage().GetString(valuesKey));
}

void Backend_TitleDataService::Update() {
  if (m_copyIsDue && now() >= *m_copyIsDue) keepCopy();
}

// The due time is cleared first, so Update writes one copy per load and not one per frame.
void Backend_TitleDataService::keepCopy() {
  m_copyIsDue.reset();
  m_provider.storage().Set(valuesKey, m_wrapper->toSaveText());
  m_provider.storage().Save();
}

ITitleDataProvider& Backend_TitleDataService::dataProvider() { return *m_wrapper; }

Ref<SequentialServiceRequest> Backend_TitleDataService::FetchTitleData() {
  return m_provider.sequentialRequests().AddRequestForService(*this);
}

void Backend_TitleDataService::Start(SequentialServiceRequest& request) {
  if (m_provider.isOnline()) {
    (void)fetch(Ref(&request));
  } else {
    request.RaiseError(FrameworkError::NotConnected);
  }
}

Async<> Backend_TitleDataService::fetch(Ref<SequentialServiceRequest> request) {
  const BackendResult result = co_await client().Call("GetTitleData");
  if (result.error) {
    const ServiceError error = HandleBackendError(*result.error);
    Log::MessageRelease("Error encountered fetching player Title Data: " + error.ToString());
    request->RaiseError(error);
    co_return;
  }
  // A fetch brings no entries of the player's own. The wrapper ignores an empty list, so those
  // from the sign-in stay.
  load(result.data, {});
  // The answer also carries the server's time, which the provider passes on to the time service.
  m_provider.OnSuccessfulResponse(result);
  request->RaiseSuccess();
}

void Backend_TitleDataService::LoadFromLogin(const Json& loginData) {
  load(loginData["TitleData"], loginData["PlayerData"]["ReadOnly"]);
}

void Backend_TitleDataService::load(const Json& titleData, const Json& playerData) {
  // Set only here and not when the stored copy is read, so refreshedTime stays empty until the
  // backend itself has delivered.
  m_refreshedTime = now();
  Backend_TitleDataWrapper::Values titleValues, playerValues;
  for (const Json::Member& entry : titleData.members())
    titleValues.emplace_back(entry.name, entry.value.text());
  // The player's entries wrap their text in an object, unlike the title's: {"speed": {"Value":
  // "2"}} becomes speed with the text 2.
  for (const Json::Member& entry : playerData.members()) {
    playerValues.emplace_back(entry.name, entry.value["Value"].text());
  }
  m_wrapper->LoadRemoteTitleData(std::move(titleValues), std::move(playerValues));
  constexpr int64_t seconds = 5;
  // Each load moves the time on: loads at 100 s and 103 s lead to a single write, at 108 s.
  m_copyIsDue = *m_refreshedTime + TimeSpan::fromSeconds(seconds);
}

}  // namespace mirrowen
