#pragma once

#include <QString>

#include <functional>

// Certificates are in DER here, as the server has sent them.

// Asks people whether to go on in spite of a certificate that isn't trusted. A host with windows registers
// how; until then the answer is No.
using CertificateQuestion = std::function<bool(const QString &question, const QByteArray &certificate)>;
void setCertificateQuestion(CertificateQuestion ask);

// Whether the certificate is made out to the host. Names with wildcards fit none.
bool VerifyCertHostName(const QByteArray &certificate, const QString &HostName);

// What speaks against the certificate of that host, a line for each; empty when nothing does. With
// knownIssuer only the host's name is left to check.
QString certificateProblems(const QByteArray &certificate, const QString &HostName, bool knownIssuer);

// True without problems, or when people say that they accept them.
bool VerifyCert(const QByteArray &certificate, const QString &HostName, bool knownIssuer);
