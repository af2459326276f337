#pragma once

#include <vector>

#include "services/ILocalStorageService.h"

namespace mirrowen {

// One answer for many files that are written or checked at once. Whoever waits for it holds it.
class StorageServiceSaveResponse final : public Object {
 public:
  void AddFileRequest(Request<StorageServiceFileSaveResponse> request);

  const std::vector<Request<StorageServiceFileSaveResponse>>& allRequests() const { return m_fileRequests; }
  bool AllRequestsComplete() const;
  bool AllRequestsSuccess() const;
  // How much room those need that have not succeeded.
  int64_t GetFailedByteSize() const;

  // F(StorageServiceSaveResponse&), once: when the last one is complete, or at once.
  template <class F>
  void OnComplete(const Object& owner, F handler) {
    if (AllRequestsComplete()) {
      handler(*this);
    } else {
      m_onComplete.add(owner, std::move(handler));
    }
  }
  void RemoveHandlers(const Object& owner) { m_onComplete.remove(owner); }

 private:
  std::vector<Request<StorageServiceFileSaveResponse>> m_fileRequests;
  Event<StorageServiceSaveResponse&> m_onComplete;
};

}  // namespace mirrowen
