/*
 * Builds database names and ADO connection strings from the settings in MainVar. The free
 * functions pass the question to sqlDialect(), and the SqlDialect methods at the end give the
 * answers from the same small pieces: user, place, authentication and encryption. Connections to a
 * sibling program skip the dialect and bring their own login.
 */
#include "foundation/connection_strings.h"

#include "foundation/main_var.h"
#include "foundation/sql_dialect.h"
#include "platform/ado/connection_string.h"
#include "platform/system/machine.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using ado::connectionValue;

namespace {

// Read afresh at each call, so changed settings count from the next string on. The order is that
// of ServerLogin's fields.
ServerLogin ownLogin() { return {mainSQLServer, mainSQLUser, mainSQLPassword, mainSQLNTLog}; }

QString userOf(const ServerLogin &login) {
    // One arg call fills both places in a single pass, so a password that contains "%1" stays as
    // it is. Two chained calls would replace it.
    return u"User ID=%1;Password=%2"_s.arg(connectionValue(login.user), connectionValue(login.password));
}

QString place(const ServerLogin &login, const QString &database) {
    return u"Initial Catalog=%1;Data Source=%2"_s.arg(connectionValue(database),
                                                      connectionValue(login.server));
}

// These two stand last: of two keys with the same name the later one counts.
QString authentication(const ServerLogin &login) {
    // The piece brings its own semicolon, so that an empty one leaves no trace in the pattern.
    return login.windowsAuthentication ? u";Integrated Security=SSPI"_s : QString();
}
QString encryption() { return mainSQLEncrypt ? u";Use Encryption for Data=True"_s : QString(); }

QString standingConnection(const ServerLogin &login, const QString &database, int packetSize) {
    // 8-bit text is always code page 1250 here, so the provider may translate it.
    return u"Provider=%1;Persist Security Info=True;%2;%3;Use Procedure for Prepare=1;Auto Translate=True;"
           u"Workstation ID=%4;Use Encryption for Data=False;Tag with column collation when possible=False;"
           u"Packet Size=%5%6"_s.arg(connectionValue(mainSQLProvider), userOf(login), place(login, database),
                                     connectionValue(computerName()), QString::number(packetSize),
                                     authentication(login));
}

} // namespace

QString commonDatabaseName() { return sqlDialect().commonDatabase(); }
QString companyDatabaseName(int firm) { return sqlDialect().companyDatabase(firm); }

QString standingConnectionString(const QString &database) {
    return sqlDialect().standingConnection(database);
}
QString administrativeConnectionString(const QString &database) {
    return sqlDialect().administrativeConnection(database);
}

// The packet size is fixed here, and whether Windows authentication is used depends on the login
// passed in, not on mainSQLNTLog.
QString siblingConnectionString(const ServerLogin &login, const QString &database) {
    constexpr int packetSize = 16384;
    return standingConnection(login, database, packetSize);
}

QString SqlDialect::commonDatabase() const { return mainSQLDatabase + u"_bin"_s; }
// With the prefix "abc", firm 7 gives "abc_dane_7": the number isn't padded.
QString SqlDialect::companyDatabase(int firm) const {
    return mainSQLDatabase + u"_dane_"_s + QString::number(firm);
}

QString SqlDialect::standingConnection(const QString &database) const {
    // The leading :: is needed, as the plain name would find this method and not the function
    // above. encryption() goes to the very end to outweigh the "Use Encryption for Data=False"
    // inside the string.
    return ::standingConnection(ownLogin(), database, mainSQLPacketSize) + encryption();
}

QString SqlDialect::administrativeConnection(const QString &database) const {
    const ServerLogin login = ownLogin();
    return u"Provider=%1;%2;Persist Security Info=True;%3%4%5"_s.arg(connectionValue(mainSQLProvider),
                                                                     userOf(login), place(login, database),
                                                                     authentication(login), encryption());
}
