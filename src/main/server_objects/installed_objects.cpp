/*
 * Remembers a digest of each installed object's definition in the program ini, and later drops an
 * unwanted object only while its definition on the server still gives that digest. Keys join the
 * word and the upper-case name, so letter case doesn't matter. A caller first calls keep for every
 * wanted object, then dropOthers, then note for what it has installed; without the keeps, all
 * recorded objects would count as unwanted.
 */
#include "main/server_objects/installed_objects.h"

#include "foundation/lib_text.h"
#include "main/data.h"
#include "tables/rows_by_sql.h"

#include <QCryptographicHash>

using namespace Qt::StringLiterals;

namespace {

QString keyOf(const QString &word, const QString &name) { return word + u' ' + Lib::PLUpperCase(name); }

} // namespace

InstalledObjects::InstalledObjects(int firm) : bin(firm == 0), section(u"Firma_%1_UserObjects"_s.arg(firm)) {}

void InstalledObjects::note(const QString &word, const QString &name) {
    if (const QString definition = definitionOf(name); !definition.isEmpty())
        DM->WriteProgramIniString(section, keyOf(word, name), definition);
}

void InstalledObjects::keep(const QString &word, const QString &name) { wanted += keyOf(word, name); }

ServerObjects::Failures InstalledObjects::dropOthers() {
    ServerObjects::Failures failures;
    QStringList keys;
    DM->ReadProgramIniSection(section, keys);
    for (const QString &key : keys) {
        if (wanted.contains(key))
            continue;
        // Split at the first blank only, so "VIEW MY LIST" gives VIEW and MY LIST.
        const QString word = key.section(u' ', 0, 0), name = key.section(u' ', 1);
        try {
            if (definitionOf(name) == DM->ReadProgramIniString(section, key, {}))
                changeRows(WhichDatabase(bin), u"DROP %1 dbo.%2"_s.arg(word, bracketed(name)));
            // Reached for a changed or vanished object too: it is forgotten without a drop. If the
            // drop throws, the key stays and the next call tries again.
            DM->DeleteProgramIniKey(section, key);
        } catch (const Exception &failure) {
            failures.push_back({name, failure.message(), true});
        }
    }
    return failures;
}

QString InstalledObjects::definitionOf(const QString &name) const {
    const auto text = findValue(WhichDatabase(bin),
                                u"SELECT definition FROM sys.sql_modules WHERE object_id=OBJECT_ID(:Name)"_s,
                                {{u"Name"_s, u"dbo."_s + bracketed(name)}});
    return text ? QString::fromLatin1(
                      QCryptographicHash::hash(text->toString().toUtf8(), QCryptographicHash::Sha1).toHex())
                : QString();
}
