#include "tables/select/password_places.h"

#include "tables/column_rights.h"
#include "tables/description/table_data.h"

#include <QRegularExpression>
#include <QStringList>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct PasswordPlaces {
    QStringList columns, tables;
};

const PasswordPlaces &passwordPlaces() {
    static const PasswordPlaces places = [] {
        PasswordPlaces found;
        for (const tables::Table *table : tables::allTables())
            for (const tables::Field &column : tables::columnsOf(*table))
                if (isPasswordColumn(column.name, column.tag)) {
                    found.columns += column.name.toString().toLower();
                    found.tables += table->name.toString().toLower();
                }
        found.columns += u"dbaseinit"_s; // the settings, among them those of everybody's mail
        return found;
    }();
    return places;
}

// As the server takes names: without regard to case, width and signs that nobody sees.
QString asServerReads(const QString &statement) {
    QString text = statement.normalized(QString::NormalizationForm_KC).toLower();
    return text.removeIf([](QChar each) { return each.category() == QChar::Other_Format; });
}

} // namespace

bool couldReadPasswords(const QString &statement) {
    // Comments count as blanks, but are never taken out: what begins like one may stand in a quoted text.
    static const QString gap = uR"~((?:\s|/\*.*?\*/|--[^\n]*\n)*)~"_s;
    static const QRegularExpression runsTexts(
        uR"~(\bexec(ute)?%1[(@]|\b[sx]p_|\bopen(rowset|query|datasource)\b)~"_s.arg(gap),
        QRegularExpression::DotMatchesEverythingOption),
        // These ask for no column. On one line, as a comment in front of them ends with its line.
        harmless(uR"~(\([ \t]*\*[ \t]*\)|\bexists[ \t]*\([ \t]*select[ \t]+\*)~"_s),
        allColumns(uR"~(\*%1(,|\)|;|$|from\b|into\b))~"_s.arg(gap),
                   QRegularExpression::DotMatchesEverythingOption);
    const QString text = asServerReads(statement);
    const auto isNamed = [&](const QString &name) { return text.contains(name); };
    const PasswordPlaces &places = passwordPlaces();
    return text.contains(runsTexts) || std::ranges::any_of(places.columns, isNamed) ||
           (QString(text).remove(harmless).contains(allColumns) &&
            std::ranges::any_of(places.tables, isNamed));
}
