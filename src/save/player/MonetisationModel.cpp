/*
 * Remembers granted transactions by id, oldest first, in a list of limited length.
 */
#include "save/player/MonetisationModel.h"

#include "foundation/CollectionUtil.h"

namespace mirrowen {

bool MonetisationModel::IsTransactionGranted(const std::string& id) const {
  return contains(saved().m_grantedTransactions, id);
}

void MonetisationModel::AddGrantedTransaction(const std::string& id) {
  constexpr size_t Kept = 100;
  std::vector<std::string>& granted = edit().m_grantedTransactions;
  // New ids go to the end, so the front is the oldest: the 101st pushes out the first.
  if (granted.size() >= Kept) granted.erase(granted.begin());
  granted.push_back(id);
}

void MonetisationModel::ForgetGrantedTransaction(const std::string& id) {
  // Asks first, so that an unknown id doesn't call edit().
  if (IsTransactionGranted(id)) std::erase(edit().m_grantedTransactions, id);
}

}  // namespace mirrowen
