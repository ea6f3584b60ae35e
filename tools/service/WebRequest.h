#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

// One HTTP request. Its head is read strictly: whatever could be understood in two ways can't be understood.
struct WebRequest {
    // `head` ends before the empty line.
    static std::optional<WebRequest> Read(std::string_view head);

    // Empty when it is missing. Names are asked for in small letters.
    std::string_view Header(std::string_view name) const;
    bool Has(std::string_view name) const { return headers.contains(name); }

    std::string method, path;
    std::map<std::string, std::string, std::less<>> headers;
    size_t length = 0;  // of the body, as the head promises it
    std::string body;   // empty when it was longer than what its sender may send
};
