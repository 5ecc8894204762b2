/*
 * Makes X.509 certificates with OpenSSL and hands them out as PEM text. makeCertificate() creates
 * a new key, fills in the certificate, signs it with that key or the issuer's, and writes both
 * through pemOf(). An issuer is passed as such a pair of texts, which readPem() turns back into
 * OpenSSL objects, so a chain is built from its top downwards.
 */
#pragma once

#include <QByteArray>

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>

// A certificate with its private key, both in PEM.
struct TestCertificate {
    QByteArray certificate, key;
};

inline QByteArray pemOf(auto write) {
    const std::unique_ptr<BIO, decltype(&BIO_free_all)> memory(BIO_new(BIO_s_mem()), BIO_free_all);
    write(memory.get());
    char *text = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &text);
    // text points into the memory of the BIO, so it is copied before that is freed.
    return QByteArray(text, size);
}

// Takes a PEM_read_bio_ function and the matching free function. The result owns the object and is
// null if the text holds none, as when it is empty.
inline auto readPem(const QByteArray &text, auto read, auto release) {
    const std::unique_ptr<BIO, decltype(&BIO_free_all)> memory(BIO_new_mem_buf(text.data(), int(text.size())),
                                                               BIO_free_all);
    return std::unique_ptr<std::remove_pointer_t<decltype(read(nullptr, nullptr, nullptr, nullptr))>,
                           decltype(release)>(read(memory.get(), nullptr, nullptr, nullptr), release);
}

// Valid from and until so many seconds from now, also for a server on this machine. Vouches for itself
// without an issuer.
inline TestCertificate makeCertificate(const QByteArray &commonName, long from = -60, long until = 3600,
                                       const char *otherNames = "IP:127.0.0.1,DNS:localhost",
                                       const TestCertificate *issuer = nullptr) {
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    X509 *const x509 = certificate.get();
    // Versions are numbered from zero: 2 stands for version 3, the one that has extensions.
    X509_set_version(x509, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(x509), 4660);
    // Both are offsets from now, so a negative until gives a certificate that has already expired.
    X509_gmtime_adj(X509_getm_notBefore(x509), from);
    X509_gmtime_adj(X509_getm_notAfter(x509), until);
    X509_set_pubkey(x509, key.get());
    X509_NAME *const name = X509_get_subject_name(x509);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_UTF8, reinterpret_cast<const uchar *>(commonName.data()),
                               int(commonName.size()), -1, 0);
    // Without an issuer this and the next pointer are null, and the conditions below use the
    // certificate's own name and key instead.
    const auto issuerKey =
        readPem(issuer ? issuer->key : QByteArray(), PEM_read_bio_PrivateKey, EVP_PKEY_free);
    const auto issuerCertificate =
        readPem(issuer ? issuer->certificate : QByteArray(), PEM_read_bio_X509, X509_free);
    X509_set_issuer_name(x509, issuer ? X509_get_subject_name(issuerCertificate.get()) : name);
    // Each certificate is marked as an authority, so it can serve as the issuer of another.
    for (const auto &[kind, value] : {std::pair(NID_basic_constraints, "critical,CA:TRUE"),
                                      std::pair(NID_subject_alt_name, otherNames)}) {
        // A null otherNames leaves the alternative names out altogether.
        if (!value)
            continue;
        X509_EXTENSION *const extension = X509V3_EXT_conf_nid(nullptr, nullptr, kind, value);
        X509_add_ext(x509, extension, -1);
        // X509_add_ext() has stored a copy, so this one still has to be freed.
        X509_EXTENSION_free(extension);
    }
    // The signature covers all that was set above, so nothing may be changed after it.
    X509_sign(x509, issuer ? issuerKey.get() : key.get(), EVP_sha256());
    return {pemOf([&](BIO *to) { PEM_write_bio_X509(to, x509); }), pemOf([&](BIO *to) {
                PEM_write_bio_PrivateKey(to, key.get(), nullptr, nullptr, 0, nullptr, nullptr);
            })};
}
