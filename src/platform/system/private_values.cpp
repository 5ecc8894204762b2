/*
 * Keeps each set of named texts as a JSON object in its own file, in a folder that only the owner
 * may enter. Writing closes the folder first, then fills a new file beside the old one and swaps
 * it in at the end. Reading and removing derive the file from the name in the same way.
 */
#include "platform/system/private_values.h"

#include "platform/system/machine.h"

#include <QDir>
#include <QFile>
#include <QJsonDocument>
#include <QJsonObject>
#include <QSaveFile>
#include <QUrl>

using namespace Qt::StringLiterals;

namespace {

QString folder() { return specialFolder(SpecialFolder::UserConfiguration) + u"/dadeve"_s; }

// Encoded, so that no name leads out of the folder.
QString fileOf(const QString &name) {
    // "Software\Name\1" becomes "Software%5CName%5C1.json".
    return folder() + u'/' + QString::fromLatin1(QUrl::toPercentEncoding(name)) + u".json"_s;
}

} // namespace

bool writePrivateValues(const QString &name, const QMap<QString, QString> &values) {
    constexpr auto owner = QFile::ReadOwner | QFile::WriteOwner;
    // The closed folder also covers the moment in which the new file still has the usual rights.
    if (!QDir().mkpath(folder()) || !QFile::setPermissions(folder(), owner | QFile::ExeOwner))
        return false;
    QJsonObject content;
    for (const auto &[key, value] : values.asKeyValueRange())
        content.insert(key, value);
    QSaveFile file(fileOf(name));
    // The order matters: the rights are narrowed before any text is in the file. If a step fails,
    // the later ones are not run, and without commit the former file stays as it was.
    return file.open(QIODevice::WriteOnly) && file.setPermissions(owner) &&
           file.write(QJsonDocument(content).toJson()) > 0 && file.commit();
}

QMap<QString, QString> readPrivateValues(const QString &name) {
    QFile file(fileOf(name));
    QMap<QString, QString> values;
    if (file.open(QIODevice::ReadOnly)) {
        // Content that is no JSON object gives an empty map, and a value that is no text reads as
        // an empty one.
        const QJsonObject content = QJsonDocument::fromJson(file.readAll()).object();
        for (auto entry = content.begin(); entry != content.end(); ++entry)
            values[entry.key()] = entry.value().toString();
    }
    return values;
}

void removePrivateValues(const QString &name) { QFile::remove(fileOf(name)); }
