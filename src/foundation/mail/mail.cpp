/*
 * Sends one mail over SMTP and records it in the table MAILBOX. SendMail reads the sender's
 * settings, transmit builds and sends the message, and keepInMailbox writes the row only after
 * that has succeeded, so a mail that failed to go out leaves none. Settings are read from the
 * database through askMailDatabase at each request. Errors travel as exceptions: transmit logs the
 * bare reason and SendMail logs and throws it again inside a message for the user.
 */
#include "foundation/mail/mail.h"

#include "foundation/lib_files.h"
#include "foundation/mail/mail_text.h"
#include "foundation/mail/outgoing_mail.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "foundation/whole_file.h"
#include "platform/ado/ado_query.h"
#include "platform/system/system_path.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;

namespace {

constexpr int statementSeconds = 60;

std::unique_ptr<TADOQuery> askMailDatabase(const QString &sql, const SqlParameters &parameters, bool Bin) {
    auto rows = ParseSQL(sql, parameters, Bin, statementSeconds);
    // Callers read fields at once and would otherwise have to test for an open result themselves.
    if (!rows->Active())
        throw DatabaseError(u"The database is not connected"_s);
    return rows;
}

// How a user sends mail: the rows of his section "SMTP", which hosts write as texts or as numbers. Who has
// none sends through the administrator's server, even when the administrator himself uses a mail program.
class MailSettings {
public:
    explicit MailSettings(int sender) : user(sender), mailProgram(isOn(u"DefaultMail")) {
        constexpr int administrator = 1;
        // From here on text, isOn and number read the administrator's rows, so server, password
        // and sender address come from one account. mailProgram keeps the answer read for the
        // sender.
        if (!mailProgram && text(u"Host").isEmpty())
            user = administrator;
    }

    QString text(QStringView key) const {
        const auto rows = askMailDatabase(u"SELECT [VALUE] FROM DBASEINIT "
                                          u"WHERE [SECTION]='SMTP' AND [KEY]=:Key AND [X_IUSER]=:User"_s,
                                          {{u"Key"_s, key.toString()}, {u"User"_s, user}}, true);
        // A missing row and an empty value look the same to callers.
        return rows->IsEmpty() ? QString() : rows->FieldByName(u"VALUE").AsString();
    }
    // "TAK" is Polish for yes; anything else, a missing row included, means off.
    bool isOn(QStringView key) const { return text(key).trimmed().compare(u"TAK", Qt::CaseInsensitive) == 0; }
    int number(QStringView key, int usual) const {
        bool isNumber = false;
        const int value = text(key).toInt(&isNumber);
        // Empty or unreadable text gives the usual value, but a written 0 is a number and stays 0.
        return isNumber ? value : usual;
    }
    bool usesMailProgram() const { return mailProgram; }

private:
    // Must stay declared before mailProgram: members are initialised in this order, and finding
    // mailProgram already queries by user.
    int user;
    bool mailProgram;
};

SmtpServer serverIn(const MailSettings &settings) {
    using Security = SmtpServer::Security;
    using Version = SmtpServer::TlsVersion;
    constexpr int usualPort = 25, tlsPort = 465; // there a connection is encrypted from its first byte on
    const int port = settings.number(u"Port", usualPort);
    const int version = settings.number(u"WersjaZabezpieczen", 0); // 4 to 6 stood for SSL, which is gone
    // Encryption depends on the switch first and the port second: with "SSL" off there is none
    // even on 465, with it on 465 starts encrypted, and another port, the usual 25 included,
    // begins plainly and changes over by STARTTLS. The version is checked against the range before
    // the cast, so a number outside it becomes Any.
    return {.host = settings.text(u"Host"),
            .port = port,
            .user = settings.text(u"User"),
            .password = settings.text(u"Password"),
            .security = !settings.isOn(u"SSL") ? Security::None
                        : port == tlsPort      ? Security::Tls
                                               : Security::StartTls,
            .tlsVersion = version >= int(Version::Any) && version <= int(Version::Tls12) ? Version(version)
                                                                                         : Version::Any,
            .trustedCertificates = systemPath(settings.text(u"CAFile"))};
}

// The last number given to a row that somebody may still be writing in the table of mails.
int lastNumberGiven() {
    // NOLOCK reads numbers of transactions that are still open, and without waiting for them. MAX
    // returns one row even when nothing matches, so the field can be read without a test.
    return askMailDatabase(u"SELECT MAX([X_IDE]) AS [X_IDE] FROM NEXTI WITH (NOLOCK) "
                           u"WHERE [X_TABLENAME]='MAILBOX' AND [X_FIRMIDE]=:Firm"_s,
                           {{u"Firm"_s, MainVar::mainFirmaIde}}, true)
        ->FieldByName(u"X_IDE")
        .AsInteger();
}

// Texts are cut to their columns: the mail has gone out already.
void keepInMailbox(const MailMessage &mail, const QString &body, const QString &attachment) {
    // Asked just for the widths of the columns; the values in the row aren't used.
    const auto columns =
        askMailDatabase(u"SELECT TOP 1 [Adres],[AdresDW],[Temat],[File1] FROM MAILBOX"_s, {}, false);
    const auto widthOf = [&](QStringView column) { return columns->FieldByName(column).Size; };
    QStringList copies = {mail.copies.trimmed(), mail.blindCopies.trimmed()};
    // Without this, a mail with only one kind of copies would be kept with a stray ";".
    copies.removeAll(QString());
    // Each name serves twice, as a column and as a parameter. Whatever is in the list before the
    // loop below becomes a column of the insert.
    SqlParameters row = {{u"Adres"_s, mail.recipients.left(widthOf(u"Adres"))},
                         {u"AdresDW"_s, copies.join(u';').left(widthOf(u"AdresDW"))},
                         {u"Temat"_s, mail.subject.left(widthOf(u"Temat"))},
                         {u"Opis"_s, keptMailText(body)},
                         {u"DataCzas"_s, Variant::dateTime(now())},
                         {u"X_F7"_s, MainVar::mainUserIde}};
    if (!attachment.isEmpty()) {
        // Shortened by fittingFileName and not simply cut, so that the kept attachment can still
        // be opened by its extension.
        row.emplace_back(u"File1"_s, fittingFileName(attachment, widthOf(u"File1")));
        row.emplace_back(u"Zal1"_s, readWholeFile(attachment));
    }
    QString names, values;
    // Gives ",[Adres],[AdresDW]" and ",:Adres,:AdresDW" and so on. The leading commas are needed,
    // because X_I and its number come first in the statement.
    for (const auto &[name, value] : row) {
        names += u",[%1]"_s.arg(name);
        values += u",:"_s + name;
    }
    // Added after the loop, since it is a parameter without a column. The greater of both numbers
    // counts: with 9 given and 7 in the table the mail gets 10, with 12 in the table it gets 13.
    row.emplace_back(u"Given"_s, lastNumberGiven());
    // The number is taken by the insert itself, so that two programs don't get the same.
    ExecQuery(u"INSERT INTO MAILBOX ([X_I]%1) "
              u"SELECT CASE WHEN MAX([X_I])<:Given THEN :Given ELSE ISNULL(MAX([X_I]),0) END+1%2 "
              u"FROM MAILBOX WITH (UPDLOCK, HOLDLOCK)"_s.arg(names, values),
              row, false, statementSeconds);
}

void logMailError(const QString &message) {
    try {
        WriteUserLog(u"Error Message"_s, message);
    } catch (const Exception &) { // the mail's own failure is what the caller must hear of
    }
}

void transmit(const MailSettings &settings, const MailMessage &mail, const QString &body,
              const QString &attachment) try {
    // Tested before the server's settings are read or a connection is tried. Any "@" will do; the
    // addresses aren't examined further here.
    if (!mail.recipients.contains(u'@'))
        throw Exception(u"Brak adresu e-mail"_s);
    if (settings.usesMailProgram())
        ArtMAPISendMail(mail.recipients, mail.copies);
    OutgoingMail outgoing;
    // The message must be prepared before an attachment is added, and sending comes last.
    outgoing.MailPrepare(serverIn(settings), mail, body);
    if (!attachment.isEmpty())
        outgoing.MailAddAttachment(attachment);
    outgoing.MailSend();
} catch (const Exception &reason) {
    // The try covers the whole function, so outgoing is already destroyed here. Throwing on
    // without a new object keeps the exception's own type.
    logMailError(reason.message());
    throw;
}

} // namespace

bool Lib::SendMail(const QString &Adres, const QString &AdresDW, const QString &AdresUDW,
                   const QString &Temat, const QString &Opis, const QString &Attachment, int UId) {
    const MailSettings settings(UId);
    // A missing file or a folder becomes an empty name, which transmit and keepInMailbox both take
    // as "no attachment", so what is sent and what is kept agree.
    const QString attachment = QFileInfo(systemPath(Attachment)).isFile() ? Attachment : QString();
    try {
        const MailMessage mail{.senderAddress = settings.text(u"Email"),
                               .senderName = settings.text(u"Name"),
                               .recipients = Adres,
                               .copies = AdresDW,
                               .blindCopies = AdresUDW,
                               .subject = Temat};
        transmit(settings, mail, Opis, attachment);
        keepInMailbox(mail, Opis, attachment);
        return true;
    } catch (const Exception &reason) {
        // The user reads, for example, "Przerwano wysyłanie e-maila (Brak adresu e-mail)". A
        // failed transmission is thus logged twice, first bare by transmit and then in this form.
        const QString message = u"Przerwano wysyłanie e-maila (%1)"_s.arg(reason.message());
        logMailError(message);
        throw Exception(message);
    }
}
