#pragma once

#include <string>

// Tries the online services by hand. What comes of it is logged as an error, which shows in every build's log.
namespace ServiceChecks {

void PrintLinkedAccount();
void PrintGoogleAvailability();
void SignInWithGoogle();
void RefreshGoogleAccount();
// With the stored settings "debug-account-email" and "debug-account-password".
void SignInWithTestAccount();

}  // namespace ServiceChecks
