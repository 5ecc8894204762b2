#include "main/users/user_handover.h"

#include "foundation/main_var.h"
#include "platform/system/private_values.h"
#include "platform/system/running_process.h"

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

const QString programsKey = u"Processes"_s;

QStringList runningPrograms() {
    QStringList programs = readPrivateValues(key()).value(programsKey).split(u';');
    programs.removeIf([](const QString &program) { return !isRunning(program); });
    return programs;
}

} // namespace

void handOverUser(const HandedOverUser &user) {
    QStringList programs = handedOverUser().name == user.name ? runningPrograms() : QStringList();
    programs += nameOfThisProcess();
    programs.removeDuplicates();
    writePrivateValues(
        key(),
        {{u"User"_s, user.name}, {u"Password"_s, user.storedPassword}, {programsKey, programs.join(u';')}});
}

HandedOverUser handedOverUser() {
    if (runningPrograms().isEmpty())
        return {};
    const QMap<QString, QString> values = readPrivateValues(key());
    return {values.value(u"User"_s), values.value(u"Password"_s)};
}

void forgetHandedOverUser() { removePrivateValues(key()); }
