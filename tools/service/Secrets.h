#pragma once

#include <string>
#include <string_view>

// Salts, tickets and the hashes of passwords, all by OpenSSL and written in hexadecimal.
namespace Secrets {

std::string RandomHex(size_t bytes);
std::string HashPassword(std::string_view password, std::string_view salt);
// Takes the same time wherever they differ.
bool AreEqual(std::string_view a, std::string_view b);

}  // namespace Secrets
