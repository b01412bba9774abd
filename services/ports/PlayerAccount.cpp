/*
 * Makes the account at the first call; callers can replace it through the returned reference.
 */
#include "services/ports/PlayerAccount.h"

std::unique_ptr<PlayerAccount>& PlayerAccount::Service() {
  static std::unique_ptr<PlayerAccount> service = std::make_unique<PlayerAccount>();
  return service;
}
