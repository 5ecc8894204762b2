/*
 * Looks through a folder of PEM files for a usable certificate and describes it by name, serial
 * number and fingerprint. findCertificate() tests each file in turn for its certificate, its
 * dates, its common name and its private key, and stops at the first that passes. OpenSSL objects
 * are held by owning pointers, which free them on every way out.
 */
#include "platform/system/certificate_store.h"

#include "platform/system/system_path.h"

#include <QDir>
#include <QFile>

#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509.h>

#include <memory>

using namespace Qt::StringLiterals;

namespace {

using Certificate = std::unique_ptr<X509, decltype(&X509_free)>;
using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

// The first object of the wanted kind in a PEM file; null when there is none.
auto readPem(const QString &path, auto read) {
    // A file that can't be opened counts as empty, so the reader finds nothing in it and returns
    // null.
    QFile file(path);
    const QByteArray text = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    // The BIO reads straight from the byte array without a copy. It is declared after the array
    // and so is freed before it.
    const std::unique_ptr<BIO, decltype(&BIO_free)> source(BIO_new_mem_buf(text.data(), int(text.size())),
                                                           BIO_free);
    // Without this the library would ask for a password on the host's terminal.
    const auto noPassword = [](char *, int, int, void *) { return 0; };
    return read(source.get(), nullptr, noPassword, nullptr);
}

bool hasPrivateKey(const QFileInfo &file, X509 *certificate) {
    // The certificate's own file comes first, then its neighbour: for a.b.pem that is a.b.key. A
    // key that doesn't match the certificate is passed over.
    for (const QString &path : {file.filePath(), file.path() + u'/' + file.completeBaseName() + u".key"_s}) {
        const Key key(readPem(path, PEM_read_bio_PrivateKey), EVP_PKEY_free);
        if (key && X509_check_private_key(certificate, key.get()) == 1)
            return true;
    }
    return false;
}

// The comparison gives 0 for a time it can't read, and 0 fails both tests, so such a certificate
// isn't valid.
bool isValidNow(const X509 *certificate) {
    return X509_cmp_current_time(X509_get0_notBefore(certificate)) < 0 &&
           X509_cmp_current_time(X509_get0_notAfter(certificate)) > 0;
}

CertificateIdentity identityOf(X509 *certificate) {
    uchar digest[EVP_MAX_MD_SIZE];
    uint size = 0;
    X509_digest(certificate, EVP_sha256(), digest, &size);
    const ASN1_INTEGER *serial = X509_get0_serialNumber(certificate);
    const auto hex = [](const uchar *bytes, qsizetype size) {
        return QString::fromLatin1(QByteArray(reinterpret_cast<const char *>(bytes), size).toHex());
    };
    // The hex digits keep leading zeros, two per byte, so a SHA-256 fingerprint has 64.
    return {commonNameOf(certificate), hex(ASN1_STRING_get0_data(serial), ASN1_STRING_length(serial)),
            hex(digest, size)};
}

} // namespace

QString commonNameOf(const X509 *certificate) {
    const X509_NAME *subject = X509_get_subject_name(certificate);
    // The search begins behind index -1, at the first entry, so the first of several common names
    // counts.
    const int at = X509_NAME_get_index_by_NID(subject, NID_commonName, -1);
    uchar *text = nullptr;
    const int size =
        at < 0 ? 0 : ASN1_STRING_to_UTF8(&text, X509_NAME_ENTRY_get_data(X509_NAME_get_entry(subject, at)));
    // A failed conversion gives a negative size, which becomes an empty name.
    const QString name = QString::fromUtf8(reinterpret_cast<const char *>(text), std::max(size, 0));
    OPENSSL_free(text);
    return name;
}

std::optional<CertificateIdentity> findCertificate(const QString &folder, const QString &commonName) {
    std::optional<CertificateIdentity> found;
    for (const QFileInfo &file :
         QDir(systemPath(folder)).entryInfoList({u"*.pem"_s}, QDir::Files, QDir::Name)) {
        // A file without a certificate gives null and is skipped.
        const Certificate certificate(readPem(file.filePath(), PEM_read_bio_X509), X509_free);
        if (certificate && isValidNow(certificate.get()) && commonNameOf(certificate.get()) == commonName &&
            hasPrivateKey(file, certificate.get())) {
            found = identityOf(certificate.get());
            break;
        }
    }
    ERR_clear_error(); // left over, they would spoil the next TLS connection of this thread
    return found;
}
