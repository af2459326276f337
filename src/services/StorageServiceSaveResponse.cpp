#include "services/StorageServiceSaveResponse.h"

#include <algorithm>

namespace mirrowen {

void StorageServiceSaveResponse::AddFileRequest(Request<StorageServiceFileSaveResponse> request) {
  m_fileRequests.push_back(request);
  if (request->isComplete()) return;
  // Whoever listens need not hold the response until then.
  request->OnGenericComplete(*this, [self = Ref(this)](IServiceRequest& done) mutable {
    const Ref<StorageServiceSaveResponse> response = self;
    done.RemoveHandlers(*response);
    if (response->AllRequestsComplete()) std::exchange(response->m_onComplete, {}).raise(*response);
  });
}

bool StorageServiceSaveResponse::AllRequestsComplete() const {
  return std::all_of(m_fileRequests.begin(), m_fileRequests.end(), [](const auto& request) {
    return request->isComplete();
  });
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
