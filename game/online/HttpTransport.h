#pragma once

#include "game/online/core/WebTransport.h"

// Sends the account backend's requests over HTTP, and gives up on a server that stays silent for half a minute.
class HttpTransport final : public WebTransport {
  public:
    void Post(Request request, Answered answered) override;
};
