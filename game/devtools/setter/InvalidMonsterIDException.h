#pragma once

#include <exception>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/core/Json.h"

// For tools that meet the id of no species and can't go on.
class InvalidMonsterIDException : public std::runtime_error {
  public:
    explicit InvalidMonsterIDException(const std::string& message = "", std::exception_ptr cause = nullptr)
        : std::runtime_error(message), inner(std::move(cause)) {}
    // From its serialized form, { "message": "..." }.
    explicit InvalidMonsterIDException(const Json& serialized) : std::runtime_error(serialized["message"].String()) {}

    std::exception_ptr inner;
};
