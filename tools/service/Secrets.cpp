/*
 * Turns bytes from OpenSSL, random ones or an scrypt hash, into upper-case hexadecimal text, and
 * throws rather than return anything when OpenSSL fails.
 */
#include "tools/service/Secrets.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <cstdint>
#include <stdexcept>
#include <vector>

namespace {

// The parameters of scrypt. Stored hashes depend on them.
constexpr uint64_t Cost = 1 << 15, BlockSize = 8, Parallelism = 1;
// With these parameters scrypt takes a little over 32 MiB (128 * 32768 * 8 bytes). Doubling the
// cost would pass this limit, and every hash would fail.
constexpr uint64_t MostMemory = 64 << 20;
constexpr size_t HashSize = 32;

std::string HexOf(const std::vector<unsigned char>& bytes) {
    return fmt::format("{:02X}", fmt::join(bytes, ""));
}

}  // namespace

std::string Secrets::RandomHex(size_t count) {
    std::vector<unsigned char> bytes(count);
    if (RAND_bytes(bytes.data(), static_cast<int>(count)) != 1) throw std::runtime_error("There are no random bytes");
    return HexOf(bytes);
}

std::string Secrets::HashPassword(std::string_view password, std::string_view salt) {
    std::vector<unsigned char> hash(HashSize);
    if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                       salt.size(), Cost, BlockSize, Parallelism, MostMemory, hash.data(), hash.size()) != 1) {
        throw std::runtime_error("A password could not be hashed");
    }
    return HexOf(hash);
}

bool Secrets::AreEqual(std::string_view a, std::string_view b) {
    // CRYPTO_memcmp takes one length for both, so the sizes must match first; texts of different
    // length are told apart at once.
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}
