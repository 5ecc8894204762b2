#include "foundation/connection_strings.h"

#include "foundation/main_var.h"
#include "platform/ado/connection_string.h"
#include "platform/system/machine.h"

using namespace Qt::StringLiterals;
using namespace MainVar;
using ado::connectionValue;

namespace {

QString login() {
    return u"User ID=%1;Password=%2"_s.arg(connectionValue(mainSQLUser), connectionValue(mainSQLPassword));
}

QString place(const QString &database) {
    return u"Initial Catalog=%1;Data Source=%2"_s.arg(connectionValue(database),
                                                      connectionValue(mainSQLServer));
}

// Stands last: of two keys with the same name the later one counts.
QString security() {
    return (mainSQLNTLog ? u";Integrated Security=SSPI"_s : QString()) +
           (mainSQLEncrypt ? u";Use Encryption for Data=True"_s : QString());
}

} // namespace

QString commonDatabaseName() { return mainSQLDatabase + u"_bin"_s; }
QString companyDatabaseName(int firm) { return mainSQLDatabase + u"_dane_"_s + QString::number(firm); }

QString standingConnectionString(const QString &database) {
    // 8-bit text is always code page 1250 here, so the provider may translate it.
    return u"Provider=%1;Persist Security Info=True;%2;%3;Use Procedure for Prepare=1;Auto Translate=True;"
           u"Workstation ID=%4;Use Encryption for Data=False;Tag with column collation when possible=False;"
           u"Packet Size=%5%6"_s.arg(connectionValue(mainSQLProvider), login(), place(database),
                                     connectionValue(computerName()), QString::number(mainSQLPacketSize),
                                     security());
}

QString administrativeConnectionString(const QString &database) {
    return u"Provider=%1;%2;Persist Security Info=True;%3%4"_s.arg(connectionValue(mainSQLProvider), login(),
                                                                   place(database), security());
}
