/*
 * Keeps a map from random tickets to accounts behind one lock; an account may hold several tickets
 * at once, and EndAll removes them together.
 */
#include "tools/service/Sessions.h"

#include "tools/service/Secrets.h"

namespace {

// As hexadecimal text a ticket has 64 characters.
constexpr size_t TicketBytes = 32;

}  // namespace

std::string Sessions::Begin(const std::string& account) {
    std::string ticket = Secrets::RandomHex(TicketBytes);
    const std::lock_guard lock(mutex_);
    accounts_[ticket] = account;
    return ticket;
}

std::string Sessions::AccountOf(const std::string& ticket) const {
    const std::lock_guard lock(mutex_);
    const auto session = accounts_.find(ticket);
    return session == accounts_.end() ? "" : session->second;
}

void Sessions::EndAll(const std::string& account) {
    const std::lock_guard lock(mutex_);
    std::erase_if(accounts_, [&account](const auto& session) { return session.second == account; });
}
