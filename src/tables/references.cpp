/*
 * Counts the rows that refer to a table's current row and puts the result into a message for the
 * user. Each declared detail with a usable key becomes one reference; these are split by database,
 * counted with one statement for each, and added up. Only when nothing is found for a common table
 * are the databases of other firms asked, one after another. The counts are written through
 * pointers into the lists, so a list must not grow once pointers to it are taken.
 */
#include "tables/references.h"

#include "foundation/connection_strings.h"
#include "foundation/lib_text.h"
#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "platform/ado/ado_query.h"
#include "platform/system/exception.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// The server was busy: another time the statement would have had an answer.
bool isTimeOutOrDeadlock(const DatabaseError &error) {
    constexpr int deadlock = 1205, lockTimeOut = 1222;
    // Some timeouts are told only by their text, so the message is searched as well as the code.
    return error.nativeCode == deadlock || error.nativeCode == lockTimeOut ||
           error.message().contains(u"timeout expired", Qt::CaseInsensitive);
}

// DetailField may name several columns with semicolons between them.
QStringList columnsOf(const TRIDetail &detail) { return detail.DetailField.split(u';'); }

// Of several columns only the first and last are shown: "A;B;C" with 3 rows gives NAME.[A - C]
// (3).
QString referringColumn(const TRIDetail &detail, int count) {
    const QStringList columns = columnsOf(detail);
    const QString last = columns.size() > 1 ? u" - "_s + columns.back() : QString();
    return u"%1.[%2%3] (%4)"_s.arg(detail.DisplayName, columns.front(), last, QString::number(count));
}

// Holds a copy of the detail, so that fromOtherFirms can rename its table without touching the
// declaration. A count of 0 also stands for a table that couldn't be asked.
struct Reference {
    TRIDetail from;
    Variant key;
    int count = 0;
};
using ReferenceList = std::vector<Reference>;

// Some lookups go by a number or a code instead of X_I. There 0 means none, on both sides.
Variant referredKey(const RADOTable &table, const TRIDetail &detail) {
    const TField *ide = table.FindField(u"X_I"), *key = table.FindField(detail.MasterField);
    // Without such a column, as with an empty MasterField, the key is X_I. Null if the table lacks
    // that too, and the detail is then not counted.
    if (!key || key == ide)
        return ide ? ide->Value() : Variant();
    return key->AsString() == u"0" ? Variant() : key->Value();
}

// "A;B" with Key0 gives WHERE ([A]=:Key0 OR [B]=:Key0), so a row that refers in both columns
// counts once. The brackets keep the detail's own filter applying to all of them.
QString countOf(const TRIDetail &detail, const QString &key) {
    QStringList conditions;
    for (const QString &column : columnsOf(detail))
        conditions += u"%1=:%2"_s.arg(bracketed(column), key);
    const QString filter = detail.Filter.isEmpty() ? QString() : u" AND (%1)"_s.arg(detail.Filter);
    return u"(SELECT COUNT(*) FROM %1 WHERE (%2)%3)"_s.arg(detail.TableName, conditions.join(u" OR "_s),
                                                           filter);
}

// One question for all, as a component of pay has some fifty. A table that can't be asked has none: it may
// not exist yet, or lie in a company that is not connected. Then each of the others answers for itself.
void count(WhichDatabase database, std::span<Reference *const> references) {
    if (references.empty())
        return;
    QStringList counts;
    SqlParameters keys;
    for (const Reference *reference : references) {
        // Numbered by the keys so far: Key0, Key1 and so on. The fields come in the same order, so
        // field i belongs to reference i.
        const QString name = u"Key%1"_s.arg(keys.size());
        counts += countOf(reference->from, name) + u" AS "_s + name;
        keys.push_back({name, reference->key});
    }
    try {
        const auto answer = selectRows(database, u"SELECT "_s + counts.join(u", "_s), keys);
        for (size_t i = 0; i < references.size(); ++i)
            references[i]->count = answer->Fields()[i]->AsInteger();
    } catch (const DatabaseError &error) {
        // Swallowed here, it would leave counts of 0, and a row in use would look unused.
        if (isTimeOutOrDeadlock(error))
            throw;
        // A single reference that fails keeps its count of 0, which also ends the recursion.
        if (references.size() > 1)
            for (Reference *const &reference : references)
                count(database, {&reference, 1});
    }
}

References sumOf(const ReferenceList &references) {
    References sum;
    for (const auto &[from, key, count] : references)
        if (count > 0) {
            sum.count += count;
            sum.columns += referringColumn(from, count);
        }
    return sum;
}

// A firm with definitions of its own doesn't refer to the common ones.
References fromOtherFirms(const RADOTable &table, const std::vector<Reference *> &fromCompany) {
    // The connected firm was counted already. Without a connected company, 0 is the number left
    // out.
    const int connected = isConnected(companyDatabase) ? MainVar::mainFirmaIde : 0;
    const QString sharesThem = table.Localized ? u" AND ISNULL([LocalDef],0)=0"_s : QString();
    for (const TDataSet &firm : selectRows(commonDatabase,
                                           u"SELECT [X_I], [Nazwa] FROM FIRM WITH (NOLOCK) "
                                           u"WHERE [X_I]<>:Connected%1 ORDER BY [X_I]"_s.arg(sharesThem),
                                           {{u"Connected"_s, connected}})) {
        const QString database = bracketed(companyDatabaseName(firm[u"X_I"].AsInteger()));
        ReferenceList ofFirm;
        for (const Reference *reference : fromCompany) {
            // The copy brings the key along and a count of 0, since this function is called only
            // when nothing was counted before. A table that can't be asked therefore adds nothing.
            ofFirm.push_back(*reference);
            TRIDetail &from = ofFirm.back().from;
            // With the database in front of the name, the common connection can read the tables of
            // every firm.
            from.TableName = u"%1.dbo.%2"_s.arg(database, from.TableName);
            from.DisplayName += u" (%1)"_s.arg(firm[u"Nazwa"].AsString());
        }
        // Taken only when ofFirm is complete, as push_back may move its elements.
        std::vector<Reference *> asked;
        std::ranges::transform(ofFirm, std::back_inserter(asked), [](Reference &one) { return &one; });
        count(commonDatabase, asked);
        if (const References found = sumOf(ofFirm); found.count > 0)
            return found;
    }
    return {};
}

} // namespace

References referencesTo(const RADOTable &table) {
    ReferenceList all;
    for (const TRIDetail &detail : table.ListOfRIDetails)
        if (const Variant key = referredKey(table, detail); !key.isNull())
            all.push_back({detail, key});
    // These point into "all", which must not change from here on: count writes its results there
    // and sumOf reads them.
    std::vector<Reference *> fromCommon, fromCompany;
    for (Reference &one : all)
        (one.from.BinMark == u"Bin" ? fromCommon : fromCompany).push_back(&one);
    count(commonDatabase, fromCommon);
    count(companyDatabase, fromCompany);
    const References found = sumOf(all);
    // Other firms matter only for a common table with details in the company's database, as those
    // in the common one were counted for everybody.
    return found.count == 0 && table._Bin && !fromCompany.empty() ? fromOtherFirms(table, fromCompany)
                                                                  : found;
}

QString referredRowText(const References &references) {
    return u"Tej pozycji nie można usunąć, gdyż jest ona używana %1 %2 w tabelach:\r\n%3"_s.arg(
        QString::number(references.count), SetKoncowka_az(u"raz"_s, references.count),
        references.columns.join(u"\r\n"_s));
}
