/*
 * Keeps stored codes in step when a user's list of values changes. keepTextsOfRows compares the
 * stored list with the new one, newPlaces maps each former position to its present one, and
 * StoredCodes turns that map into checks and one update for each database that has the column. The
 * former list is read from COMBOINIT, so this has to run before the new one is written there.
 */
#include "main/user_definitions/value_lists.h"

#include "foundation/lib_general.h"
#include "foundation/sql_dialect.h"
#include "main/firms/stored_tables.h"
#include "main/user_definitions/joined_databases.h"
#include "main/user_definitions/user_columns.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

const QString listOfField = u" WHERE [TABLENAME]=:Table AND [FIELDNAME]=:Field"_s;

// "a|b|" splits into a, b and an empty text, which is dropped; an empty string gives an empty
// list.
QStringList textsIn(const QString &strings) {
    QStringList texts = strings.split(u'|');
    texts.removeLast(); // each ends with the separator
    return texts;
}

class StoredCodes {
public:
    StoredCodes(const QString &table, const QString &field, const QStringList &former,
                const std::vector<int> &places)
        : table(u"dbo."_s + bracketed(table)), field(bracketed(field)) {
        // For places {0, -1, 1} code 1 is removed and code 2 moves to 1.
        for (int code = 0; code < int(places.size()); ++code)
            if (const int place = places[size_t(code)]; place < 0)
                removed.emplace_back(code, former[code]);
            else if (place != code)
                moves += u" WHEN %1 THEN %2"_s.arg(code).arg(place);
    }

    void follow(const QString &database) const {
        TADOConnection &connection = joinedConnection(database);
        // Removed codes are looked for before the update, as moved rows may take over their
        // numbers.
        for (const auto &[code, text] : removed) {
            TADOQuery rows;
            rows.SetConnection(&connection);
            rows.SetSQL(u"SELECT TOP 1 1 FROM %1 WHERE %2=%3"_s.arg(table, field).arg(code));
            rows.Open();
            if (!rows.IsEmpty())
                Lib::RaiseException(
                    u"Wartość \"%1\" jest używana (%2)"_s.arg(text, firmOfDatabase(database)));
        }
        // One CASE changes all codes at once; in separate updates for a swap of 0 and 1, rows
        // moved to 1 would be moved back.
        if (!moves.isEmpty())
            connection.Execute(u"UPDATE %1 SET %2=CASE %2%3 ELSE %2 END"_s.arg(table, field, moves));
    }

private:
    QString table, field, moves;
    QList<std::pair<int, QString>> removed;
};

} // namespace

std::vector<int> newPlaces(const QStringList &former, const QStringList &present) {
    std::vector<int> places;
    int next = 0; // where the text would stand if nothing had changed around it
    for (qsizetype i = 0; i < former.size(); ++i) {
        // With equal texts in the list indexOf would find just the first, so an unmoved text is
        // recognised by its own place.
        const bool stayed = i < present.size() && present[i] == former[i];
        int place = stayed ? int(i) : int(present.indexOf(former[i]));
        // From A, B, C to A, X, C, B takes X's place 1; to A, C it gets -1, since C is a former
        // text, and C moves to 1.
        if (place < 0 && next < present.size() && !former.contains(present[next]))
            place = next;
        places.push_back(place);
        if (place >= 0)
            next = place + 1;
    }
    return places;
}

void keepTextsOfRows(const TDataSet &list) {
    const QString table = list[u"TABLENAME"].AsString(), field = list[u"FIELDNAME"].AsString();
    const QStringList former = valueList(table, field), present = textsIn(list[u"STRINGS"].AsString());
    if (former == present || !sqlDialect().can.userDefinitions || isColumnOfSystem(table, field))
        return;
    const StoredCodes codes(table, field, former, newPlaces(former, present));
    for (const QString &database : databasesWith(table))
        if (columnsIn(database, table).contains(field, Qt::CaseInsensitive))
            codes.follow(database);
}

QStringList valueList(const QString &table, const QString &field) {
    return textsIn(selectValue(commonDatabase, u"SELECT [STRINGS] FROM COMBOINIT"_s + listOfField,
                               {{u"Table"_s, table}, {u"Field"_s, field}})
                       .toString());
}

void renameValueList(const QString &table, const QString &former, const QString &name) {
    changeRows(commonDatabase, u"UPDATE COMBOINIT SET [FIELDNAME]=:Name"_s + listOfField,
               {{u"Name"_s, name}, {u"Table"_s, table}, {u"Field"_s, former}});
}
