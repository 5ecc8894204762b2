#include "platform/net/ldap_negotiation.h"

#include <gssapi/gssapi_ext.h>
#include <ldap.h>
#include <sasl/sasl.h>

#include <QScopeGuard>

namespace {

gss_buffer_desc bufferOf(QByteArray &bytes) { return {size_t(bytes.size()), bytes.data()}; }

QByteArray reasonOfFailure(OM_uint32 status) {
    OM_uint32 minor = 0, position = 0;
    gss_buffer_desc text{};
    gss_display_status(&minor, status, GSS_C_MECH_CODE, GSS_C_NO_OID, &position, &text);
    const QByteArray reason(static_cast<const char *>(text.value), qsizetype(text.length));
    gss_release_buffer(&minor, &text);
    return reason;
}

// What the domain gives the user for his password; null, with the reason as the session's message, when it
// doesn't know them.
gss_cred_id_t credentialsOf(ldap *session, const QString &user, const QString &password) {
    QByteArray userBytes = user.toUtf8(), passwordBytes = password.toUtf8();
    gss_buffer_desc userBuffer = bufferOf(userBytes), passwordBuffer = bufferOf(passwordBytes);
    gss_OID_desc negotiation{6, const_cast<char *>("\x2b\x06\x01\x05\x05\x02")}; // SPNEGO
    gss_OID_set_desc mechanisms{1, &negotiation};
    gss_name_t name = GSS_C_NO_NAME;
    gss_cred_id_t credentials = GSS_C_NO_CREDENTIAL;
    OM_uint32 minor = 0, ignored = 0;
    if (GSS_ERROR(gss_import_name(&minor, &userBuffer, GSS_C_NT_USER_NAME, &name)) ||
        GSS_ERROR(gss_acquire_cred_with_password(&minor, name, &passwordBuffer, GSS_C_INDEFINITE, &mechanisms,
                                                 GSS_C_INITIATE, &credentials, nullptr, nullptr)))
        ldap_set_option(session, LDAP_OPT_DIAGNOSTIC_MESSAGE, reasonOfFailure(minor).constData());
    gss_release_name(&ignored, &name);
    return credentials;
}

struct Identity {
    gss_cred_id_t credentials = GSS_C_NO_CREDENTIAL;
    bool isHandedOver = false;
};

// The credentials can be handed over only here, in the middle of the bind. The questions themselves are about
// acting for somebody else.
int answerQuestions(ldap *session, unsigned, void *data, void *questions) {
    auto &identity = *static_cast<Identity *>(data);
    if (identity.credentials)
        identity.isHandedOver =
            ldap_set_option(session, LDAP_OPT_X_SASL_GSS_CREDS, identity.credentials) == LDAP_SUCCESS;
    for (auto *question = static_cast<sasl_interact_t *>(questions); question->id != SASL_CB_LIST_END;
         ++question) {
        question->result = "";
        question->len = 0;
    }
    return LDAP_SUCCESS;
}

} // namespace

int bindByNegotiation(ldap *session, const QString &user, const QString &password) {
    Identity identity;
    const auto release = qScopeGuard([&] {
        OM_uint32 minor = 0;
        gss_release_cred(&minor, &identity.credentials);
    });
    if (!user.isEmpty() || !password.isEmpty()) {
        identity.credentials = credentialsOf(session, user, password);
        if (!identity.credentials)
            return LDAP_INVALID_CREDENTIALS;
    }
    ldap_set_option(session, LDAP_OPT_X_SASL_NOCANON, LDAP_OPT_ON); // the server's name is the one given
    const int result = ldap_sasl_interactive_bind_s(session, nullptr, "GSS-SPNEGO", nullptr, nullptr,
                                                    LDAP_SASL_QUIET, answerQuestions, &identity);
    // Without them it was whoever runs this program who was let in.
    const bool isSomebodyElse = identity.credentials && !identity.isHandedOver;
    return result == LDAP_SUCCESS && isSomebodyElse ? LDAP_INVALID_CREDENTIALS : result;
}
