#pragma once

namespace mirrowen {

// Asks the player whether the account is to be deleted, with all that it holds here and in the cloud, and
// does it when that is confirmed. The running game is over then: it saves nothing any more, and the next
// start is a new player's.
void ConfirmAccountDeletion();

// Once signed in: tells analytics when the player started over after a deletion.
void ReportAccountDeletionAtStart();

}  // namespace mirrowen
