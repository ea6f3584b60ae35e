#pragma once

#include <map>
#include <mutex>
#include <string>

// Who is signed in, known by the ticket that he got. They live in memory, so a restart signs everybody out. Any thread
// may ask.
class Sessions {
  public:
    // The ticket.
    std::string Begin(const std::string& account);
    // Empty when the ticket is no good.
    std::string AccountOf(const std::string& ticket) const;
    void EndAll(const std::string& account);

  private:
    mutable std::mutex mutex_;
    std::map<std::string, std::string> accounts_;  // by ticket
};
