/*
 * Gathers file requests in one list and walks it anew for each question about the whole. A request
 * that is still running when added gets a handler, and the one that finds no other left raises the
 * common event.
 */
#include "services/StorageServiceSaveResponse.h"

#include <algorithm>

namespace mirrowen {

void StorageServiceSaveResponse::AddFileRequest(Request<StorageServiceFileSaveResponse> request) {
  m_fileRequests.push_back(request);
  if (request->isComplete()) return;
  request->OnGenericComplete(*this, [this](IServiceRequest&) {
    // Listeners may let go of this object during the raise; the extra reference keeps it until the
    // handler ends.
    const Ref<StorageServiceSaveResponse> self(this);
    if (AllRequestsComplete()) std::exchange(m_onComplete, {}).raise(*this);
  });
}

bool StorageServiceSaveResponse::AllRequestsComplete() const {
  // An empty list counts as complete.
  return std::ranges::all_of(m_fileRequests, [](const auto& request) { return request->isComplete(); });
}

bool StorageServiceSaveResponse::AllRequestsSuccess() const {
  return std::all_of(
      m_fileRequests.begin(), m_fileRequests.end(), [](const auto& request) { return request->isSuccess(); });
}

int64_t StorageServiceSaveResponse::GetFailedByteSize() const {
  int64_t size = 0;
  for (const auto& request : m_fileRequests) {
    if (!request->isSuccess()) size += request->GetResponseData().requiredSize;
  }
  return size;
}

}  // namespace mirrowen
