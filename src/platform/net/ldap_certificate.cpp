/*
 * Checks a server's certificate against the machine's trusted authorities and a host name, and
 * lets people overrule a bad outcome. VerifyCert takes the text from certificateProblems; when it
 * is empty the certificate passes, else the text becomes part of a question for the registered
 * callback. The text comes from examine, where OpenSSL verifies the chain and reports each error
 * to note, which gathers them in a Findings. The host name is compared apart from that. The
 * callback is one for the whole program and has to be set before the first doubtful certificate,
 * which is otherwise refused.
 */
#include "platform/net/ldap_certificate.h"

#include "platform/system/certificate_store.h"

#include <ldap.h>
#include <openssl/err.h>
#include <openssl/x509_vfy.h>
#include <openssl/x509v3.h>

#include <memory>
#include <optional>

using namespace Qt::StringLiterals;

namespace {

// Turns a free function of OpenSSL into a stateless deleter, so that each unique_ptr type carries
// its matching function. A unique_ptr doesn't call it for null.
template <auto release>
struct Release {
    void operator()(auto *object) const { release(object); }
};
using Certificate = std::unique_ptr<X509, Release<X509_free>>;

const QString lineEnd = u"\n\r"_s; // in this order

QString problem(const QString &text) { return u"\t- "_s + text; }

Certificate decoded(const QByteArray &certificate) {
    // d2i_X509 moves the pointer that it is given past what it has read, so it gets a local one.
    // Bytes that can't be parsed give null, which callers must test for.
    auto bytes = reinterpret_cast<const uchar *>(certificate.data());
    return Certificate(d2i_X509(nullptr, &bytes, long(certificate.size())));
}

// The names of the extension; none when the certificate lacks it.
std::optional<QStringList> alternativeNames(const X509 *certificate, const char *identifier) {
    // The 1 makes OpenSSL take the identifier as dotted numbers only, not as a name.
    const std::unique_ptr<ASN1_OBJECT, Release<ASN1_OBJECT_free>> wanted(OBJ_txt2obj(identifier, 1));
    const int at = X509_get_ext_by_OBJ(certificate, wanted.get(), -1);
    if (at < 0)
        return {};
    const ASN1_OCTET_STRING *const content = X509_EXTENSION_get_data(X509_get_ext(certificate, at));
    const uchar *bytes = ASN1_STRING_get0_data(content);
    // An extension that can't be parsed gives null here. The count of a null stack is -1, so the
    // loop doesn't run and the result is an empty list, which is not the same as no extension.
    const std::unique_ptr<GENERAL_NAMES, Release<GENERAL_NAMES_free>> names(
        d2i_GENERAL_NAMES(nullptr, &bytes, ASN1_STRING_length(content)));
    QStringList hosts;
    for (int i = 0; i < sk_GENERAL_NAME_num(names.get()); ++i)
        if (const GENERAL_NAME *const name = sk_GENERAL_NAME_value(names.get(), i); name->type == GEN_DNS)
            hosts << QString::fromLatin1(
                reinterpret_cast<const char *>(ASN1_STRING_get0_data(name->d.dNSName)),
                ASN1_STRING_length(name->d.dNSName));
    return hosts;
}

// The first two can be told together. noIssuer outranks them: once it is set, certificateProblems
// reports nothing else.
struct Findings {
    bool badSignature = false, outOfDate = false;
    int noIssuer = X509_V_OK; // why there is none that can be relied on
};

// OpenSSL calls this at each step of the verification, with 0 for an error. Returning 1 lets it go
// on, so one run can find both a bad signature and a wrong date.
int note(int isFine, X509_STORE_CTX *check) {
    if (isFine)
        return isFine;
    auto &findings = *static_cast<Findings *>(X509_STORE_CTX_get_app_data(check));
    // Only the first of the remaining errors is kept, as later ones tend to follow from it: a
    // missing issuer is reported before the leaf signature that can't be verified for want of it.
    // An authority without a revocation list isn't held against the certificate.
    const int error = X509_STORE_CTX_get_error(check);
    if (error == X509_V_ERR_CERT_SIGNATURE_FAILURE)
        findings.badSignature = true;
    else if (error == X509_V_ERR_CERT_HAS_EXPIRED || error == X509_V_ERR_CERT_NOT_YET_VALID)
        findings.outOfDate = true;
    else if (error != X509_V_ERR_UNABLE_TO_GET_CRL && findings.noIssuer == X509_V_OK)
        findings.noIssuer = error;
    return 1; // people are told all that is wrong
}

// A file that the machine's settings name for directories alone; empty when they name none.
QByteArray fileForDirectories(int option) {
    // A null session reads the library's global settings. The pointer stays null when the option
    // isn't set, which gives an empty QByteArray; otherwise the string is the caller's to free,
    // after it has been copied.
    char *file = nullptr;
    ldap_get_option(nullptr, option, &file);
    const QByteArray name(file);
    ldap_memfree(file);
    return name;
}

Findings examine(X509 *certificate) {
    const std::unique_ptr<X509_STORE, Release<X509_STORE_free>> trusted(X509_STORE_new());
    X509_STORE_set_default_paths(trusted.get());
    if (const QByteArray file = fileForDirectories(LDAP_OPT_X_TLS_CACERTFILE); !file.isEmpty())
        X509_STORE_load_file(trusted.get(), file.constData());
    // Else a server that the library refuses for its revoked certificate would pass here.
    if (const QByteArray file = fileForDirectories(LDAP_OPT_X_TLS_CRLFILE); !file.isEmpty()) {
        X509_load_crl_file(X509_STORE_add_lookup(trusted.get(), X509_LOOKUP_file()), file.constData(),
                           X509_FILETYPE_PEM);
        // The first flag alone would check just the server's own certificate; the second extends
        // that to the whole chain.
        X509_STORE_set_flags(trusted.get(), X509_V_FLAG_CRL_CHECK | X509_V_FLAG_CRL_CHECK_ALL);
    }

    Findings findings;
    // Declared after the store and the findings, so it is destroyed before them; it points to
    // both.
    const std::unique_ptr<X509_STORE_CTX, Release<X509_STORE_CTX_free>> check(X509_STORE_CTX_new());
    X509_STORE_CTX_init(check.get(), trusted.get(), certificate, nullptr);
    // Has to follow the init, which sets the parameters afresh. It demands a certificate that is
    // fit for a TLS server.
    X509_STORE_CTX_set_default(check.get(), "ssl_server");
    X509_STORE_CTX_set_flags(check.get(), X509_V_FLAG_PARTIAL_CHAIN); // any authority in the store will do
    X509_STORE_CTX_set_app_data(check.get(), &findings);
    X509_STORE_CTX_set_verify_cb(check.get(), note);
    // As note lets every error pass, a failure here is one that never reached it or broke off the
    // run. It must not look like a clean result, so it gets a general error.
    if (X509_verify_cert(check.get()) != 1 && findings.noIssuer == X509_V_OK)
        findings.noIssuer = X509_V_ERR_UNSPECIFIED;
    return findings;
}

// The three codes for a missing issuer share one text. Whatever has no text here, a revoked
// certificate for example, gets OpenSSL's own wording.
QString issuerProblem(int error) {
    switch (error) {
    case X509_V_ERR_UNABLE_TO_GET_ISSUER_CERT:
    case X509_V_ERR_UNABLE_TO_GET_ISSUER_CERT_LOCALLY:
    case X509_V_ERR_UNABLE_TO_VERIFY_LEAF_SIGNATURE:
        return problem(u"Issuer certificate not found"_s) + lineEnd;
    case X509_V_ERR_DEPTH_ZERO_SELF_SIGNED_CERT:
        return problem(u"The certificate is self-signed root certificate"_s) + lineEnd;
    default:
        return problem(QString::fromUtf8(X509_verify_cert_error_string(error)));
    }
}

// A static inside a function is made at the first call, so registering works even while other
// globals are still being initialised.
CertificateQuestion &registeredQuestion() {
    static CertificateQuestion question;
    return question;
}

} // namespace

void setCertificateQuestion(CertificateQuestion ask) { registeredQuestion() = std::move(ask); }

// The first of the two extensions that is present decides alone. The common name counts only when
// the certificate has neither, so a list without the host isn't made good by a fitting common
// name.
bool VerifyCertHostName(const QByteArray &certificate, const QString &HostName) {
    const Certificate x509 = decoded(certificate);
    if (HostName.isEmpty() || !x509)
        return false;
    // The second is what older authorities wrote.
    for (const char *identifier : {"2.5.29.17", "2.5.29.7"})
        if (const auto names = alternativeNames(x509.get(), identifier))
            return names->contains(HostName, Qt::CaseInsensitive);
    return commonNameOf(x509.get()) == HostName;
}

QString certificateProblems(const QByteArray &certificate, const QString &HostName, bool knownIssuer) {
    const Certificate x509 = decoded(certificate);
    // Bytes that can't be decoded are a problem even with knownIssuer, which skips only the
    // examination of the chain.
    const Findings findings = !x509         ? Findings{.noIssuer = X509_V_ERR_UNSPECIFIED}
                              : knownIssuer ? Findings{}
                                            : examine(x509.get());
    ERR_clear_error(); // left over, they would spoil the next TLS connection of this thread
    if (findings.noIssuer != X509_V_OK)
        return issuerProblem(findings.noIssuer);
    QString problems;
    if (findings.badSignature)
        problems += problem(u"Signature check failed!"_s) + lineEnd;
    if (findings.outOfDate)
        problems += problem(u"The security certificate has expired or is not yet valid!"_s) + lineEnd;
    if (!VerifyCertHostName(certificate, HostName))
        problems +=
            problem(u"The name of the security certificate is invalid or does not match the server name!"_s) +
            lineEnd;
    return problems;
}

bool VerifyCert(const QByteArray &certificate, const QString &HostName, bool knownIssuer) {
    const QString problems = certificateProblems(certificate, HostName, knownIssuer);
    if (problems.isEmpty())
        return true;
    const QString question =
        u"The server you are trying to connect to is using a certificate which could not be verified!"_s +
        lineEnd + lineEnd + problems + lineEnd + u"Do you want to proceed?"_s;
    // An empty std::function converts to false, so without a registered callback the answer is No
    // and nothing is called.
    return registeredQuestion() && registeredQuestion()(question, certificate);
}
