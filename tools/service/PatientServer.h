#pragma once

#include <httplib.h>

#include <chrono>

// An HTTP server whose patience with one client has an end. The library alone begins to wait anew with each byte, so
// that a few slow senders could keep all of its threads.
class PatientServer final : public httplib::Server {
  public:
    using Seconds = std::chrono::duration<double>;
    explicit PatientServer(Seconds patience) : patience_(patience) {}

  private:
    bool process_and_close_socket(socket_t socket) override;

    Seconds patience_;
};
