/*
 * Gathers the type descriptors of the account popups in one constant table and lends it out as a
 * read-only span.
 */
#include "meta/accounts/ComponentTypes.h"

#include "meta/accounts/AccountPopups.h"
#include "meta/accounts/CloudSaveConflictResolutionPopup.h"

namespace mirrowen {

std::span<const engine::ComponentType* const> accountTypes() {
  // Static because the span merely points at the table, and a local array would be gone after the
  // return. A new popup of this module needs its entry here before templates can name it.
  static constexpr const ComponentType* types[] = {&AccountConfirmationPopup::Type,
                                                   &AccountDeletedPopup::Type,
                                                   &CloudSaveConflictResolutionConfirmationPopup::Type,
                                                   &CloudSaveConflictResolutionPopup::Type,
                                                   &CloudSaveForceLinkConfirmationPopup::Type,
                                                   &CloudSaveForceSocialOverwriteConfirmationPopup::Type,
                                                   &DeleteAccountPopup::Type,
                                                   &IdentityPopup::Type,
                                                   &IdentityProviderSignInPopup::Type,
                                                   &IdentityProviderSignOutPopup::Type};
  return types;
}

}  // namespace mirrowen
