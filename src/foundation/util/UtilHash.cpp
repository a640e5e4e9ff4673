/*
 * Makes hexadecimal digests and AES texts with OpenSSL. MD5, FileMD5 and the two HMACs fill a raw
 * buffer and leave the writing as digits to one helper. Both AES directions share another helper
 * that works on raw bytes, and Base64 is applied only to the encrypted side. OpenSSL contexts are
 * held by unique_ptr, so they are released on a throw too.
 */
#include "foundation/util/Util.h"

#include <algorithm>
#include <fstream>
#include <memory>
#include <stdexcept>

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include "foundation/util/StringUtils.h"

namespace Corvane::Tidewire::Common {

namespace {

// The size is the one that OpenSSL reports, not that of the buffer: 16 bytes of MD5 become 32
// digits, 20 bytes of SHA-1 become 40.
std::string Digits(const unsigned char* digest, unsigned size, bool lowercase) {
    std::string text = StringUtils::ByteToHexStr({reinterpret_cast<const char*>(digest), size});
    if (lowercase)
        std::transform(text.begin(), text.end(), text.begin(),
                       [](char c) { return c >= 'A' ? static_cast<char>(c - 'A' + 'a') : c; });
    return text;
}

// A string_view needs no closing zero, so the size must always be passed along with this pointer.
const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::string Hmac(const EVP_MD* hash, std::string_view text, std::string_view key, bool lowercase) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!HMAC(hash, key.data(), static_cast<int>(key.size()), Bytes(text), text.size(), digest, &size))
        throw std::runtime_error("can't make an HMAC");
    return Digits(digest, size, lowercase);
}

// The length of the key alone chooses the cipher. OpenSSL's default padding stays on: encrypting
// always adds 1 to 16 bytes, so a text of 16 bytes becomes 32, and decrypting removes them again.
std::string Aes(bool encrypt, std::string_view text, std::string_view key) {
    const EVP_CIPHER* cipher = key.size() == 16   ? EVP_aes_128_ecb()
                               : key.size() == 24 ? EVP_aes_192_ecb()
                               : key.size() == 32 ? EVP_aes_256_ecb()
                                                  : nullptr;
    if (!cipher) throw std::invalid_argument("an AES key of " + std::to_string(key.size()) + " bytes");
    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                             EVP_CIPHER_CTX_free);
    // One block more than the text is room enough for the padding. The string keeps its size until
    // both steps are done, since they write through pointers into it.
    std::string out(text.size() + 16, '\0');
    const auto at = [&out](int offset) { return reinterpret_cast<unsigned char*>(out.data()) + offset; };
    int size = 0;
    int rest = 0;
    // OpenSSL counts in int, so the limit keeps the text and its additional block within that
    // range. The order matters: Final writes behind the bytes that Update has counted in size.
    // When decrypting, Final also checks the padding and fails for a length that isn't a multiple
    // of 16.
    if (text.size() > INT32_MAX - 16 ||
        !EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), nullptr, encrypt) ||
        !EVP_CipherUpdate(context.get(), at(0), &size, Bytes(text), static_cast<int>(text.size())) ||
        !EVP_CipherFinal_ex(context.get(), at(size), &rest))
        throw std::runtime_error(encrypt ? "can't encrypt" : "a text that this key doesn't open");
    // Cuts the spare room. For 20 bytes, Update writes 16 and Final 16, so 32 of the 36 stay.
    // Decrypting these gives 16 and 4, the 20 bytes again.
    out.resize(static_cast<std::size_t>(size + rest));
    return out;
}

} // namespace

std::string Util::MD5(std::string_view bytes, bool lowercase) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr))
        throw std::runtime_error("can't make an MD5");
    return Digits(digest, size, lowercase);
}

// Reads in blocks of 64 KiB, so the memory needed doesn't grow with the file.
std::string Util::FileMD5(const std::string& fileName, bool lowercase) {
    std::ifstream file(fileName, std::ios::binary);
    if (!file) throw std::runtime_error("FileMD5() Exception, " + fileName + " is not exit");
    const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr);
    char block[65536];
    // The last block is usually short: read() then fails, though gcount() still tells what came. A
    // file of 70000 bytes gives 65536, then 4464 with a failed read, then 0, which ends the loop.
    while (file.read(block, sizeof block) || file.gcount() > 0)
        EVP_DigestUpdate(context.get(), block, static_cast<std::size_t>(file.gcount()));
    // The normal end of a file sets only eofbit and failbit, so badbit tells a read error from it.
    if (file.bad()) throw std::runtime_error("can't read " + fileName);
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(context.get(), digest, &size);
    return Digits(digest, size, lowercase);
}

std::string Util::HmacMd5(std::string_view text, std::string_view key, bool lowercase) {
    return Hmac(EVP_md5(), text, key, lowercase);
}

std::string Util::HmacSha1(std::string_view text, std::string_view key, bool lowercase) {
    return Hmac(EVP_sha1(), text, key, lowercase);
}

std::string Util::AesEncrypt(std::string_view text, std::string_view key) {
    // An empty text returns at once, before the key is looked at; AesDecrypt mirrors this.
    return text.empty() ? "" : StringUtils::Base64StringEncode(Aes(true, text, key));
}

std::string Util::AesDecrypt(std::string_view text, std::string_view key) {
    return text.empty() ? "" : Aes(false, StringUtils::Base64StringDecode(text), key);
}

} // namespace Corvane::Tidewire::Common
