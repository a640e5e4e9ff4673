/*
 * Draws 16 bytes, which is 128 bits, from OpenSSL's random generator and returns them as hex text
 * that fits into JSON.
 */
#include "localworld/net/Secret.h"

#include <stdexcept>

#include <openssl/rand.h>

#include "foundation/util/StringUtils.h"

namespace LocalWorld {

std::string NewSecret() {
    char bytes[16];
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes), sizeof bytes) != 1)
        throw std::runtime_error("no random bytes");
    return StringUtils::ByteToHexStr({bytes, sizeof bytes});
}

} // namespace LocalWorld
