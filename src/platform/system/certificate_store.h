#pragma once

#include <QString>

#include <optional>

struct x509_st;

// What tells a certificate from every other one, as text that stays the same for its whole life.
struct CertificateIdentity {
    QString commonName, serialNumber, fingerprint;
};

// A certificate store is a folder of PEM files ("*.pem"). The private key stands in the same file or beside
// it, under the same name with the ending ".key"; a key that asks for a password doesn't count. Gives the
// first certificate by file name that is valid now, bears the common name and has its private key.
std::optional<CertificateIdentity> findCertificate(const QString &folder, const QString &commonName);

QString commonNameOf(const x509_st *certificate); // empty without one
