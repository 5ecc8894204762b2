#include "main/users/user_handover.h"

#include "foundation/main_var.h"
#include "platform/system/private_values.h"

#include <QCryptographicHash>

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

// A digest, since the server may be a long path and the key becomes the name of a file.
QString installationIdentifier() {
    const QString place = mainSQLServer + u'\n' + mainSQLDatabase;
    return QString::fromLatin1(
        QCryptographicHash::hash(place.toUtf8(), QCryptographicHash::Sha256).first(8).toHex());
}

QString key() { return u"\\Software\\Zaziro2\\%1\\%2"_s.arg(mainProgramName, installationIdentifier()); }

} // namespace

void handOverUser(const HandedOverUser &user) {
    writePrivateValues(key(), {{u"User"_s, user.name}, {u"Password"_s, user.storedPassword}});
}

HandedOverUser handedOverUser() {
    const QMap<QString, QString> values = readPrivateValues(key());
    return {values.value(u"User"_s), values.value(u"Password"_s)};
}

void forgetHandedOverUser() { removePrivateValues(key()); }
