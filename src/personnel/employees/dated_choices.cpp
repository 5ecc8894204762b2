#include "personnel/employees/dated_choices.h"

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "tables/rows_by_sql.h"
#include "tables/typed_in.h"
#include "worktime/cards/card_month.h"

using namespace Qt::StringLiterals;

namespace {

struct FormerTexts {
    std::vector<QString> texts; // none: the row is new
};

using Keep = std::function<void(QStringView column, const QString &former)>;

void whenChanged(RADOTable &table, std::vector<QStringView> columns, const Keep &keep) {
    runFirst(table.AfterEdit, [&table, columns](const TDataSet &row) {
        std::vector<QString> &texts = noteOfEdit<FormerTexts>(table).texts;
        texts.clear();
        for (const QStringView column : columns)
            texts.push_back(row.FieldByName(column).DisplayText());
    });
    runFirst(table.AfterPost, [&table, columns, keep](const TDataSet &row) {
        const std::vector<QString> former = noteOfEdit<FormerTexts>(table).texts;
        for (size_t i = 0; i < former.size(); ++i)
            if (former[i] != row.FieldByName(columns[i]).DisplayText())
                keep(columns[i], former[i]);
    });
}

SqlParameters recordOf(const RADOTable &table, QStringView column) {
    return {{u"TableName"_s, table.TableName},
            {u"Key"_s, table.FieldByName(table.PrimaryKeyField).AsInteger()},
            {u"Column"_s, column.toString()}};
}

void addToHistory(SqlParameters record, TDateTime from, TDateTime to, const QString &value) {
    record.insert(record.end(), {{u"From"_s, from > 0 ? Variant::dateTime(from) : Variant()},
                                 {u"To"_s, Variant::dateTime(to)},
                                 {u"Value"_s, value.isNull() ? u""_s : value}});
    changeUncounted(
        companyDatabase,
        u"INSERT INTO FIELDHIST ([X_TableName],[X_Group],[X_IRec],[X_FieldName],[Od],[Do],[Value]) "
        u"VALUES (:TableName,0,:Key,:Column,:From,:To,:Value)"_s,
        record);
}

std::optional<TDateTime> endOfHistory(const SqlParameters &record) {
    const auto last = findValue(u"SELECT TOP 1 [Do] FROM FIELDHIST WHERE [X_TableName]=:TableName AND "
                                u"[X_IRec]=:Key AND [X_FieldName]=:Column ORDER BY [Do] DESC"_s,
                                record);
    return last ? std::optional(last->toDateTime()) : std::nullopt;
}

// Of another firm nobody is paid from this company's database, if one is open at all.
bool isFirmAtWork(const RADOTable &firms) {
    return isConnected(companyDatabase) &&
           (MainVar::mainPracAsFirm || firms[u"X_I"].AsInteger() == MainVar::mainFirmaIde);
}

} // namespace

void keepDecisionOfYoung(RADOTable &holder) {
    whenChanged(holder, {reliefOfYoung}, [&holder](QStringView column, const QString &former) {
        const SqlParameters record = recordOf(holder, column);
        if (!holder.FieldByName(column).AsBoolean() && !endOfHistory(record))
            addToHistory(record, 0, encodeDate(1990, 1, 1), former);
    });
}

void keepAccidentRate(RADOTable &firms) {
    whenChanged(firms, {u"Skladka_wypadkowa"}, [&firms](QStringView column, const QString &former) {
        if (!isFirmAtWork(firms))
            return;
        const SqlParameters record = recordOf(firms, column);
        const TDateTime kept = endOfHistory(record).value_or(0),
                        until = CardMonth::of(MainVar::mainCurDate).first() - 1;
        const bool wasPaidBy =
            findValue(u"SELECT TOP 1 P.[X_I] FROM NPOZLIST P WITH (NOLOCK) JOIN Lista L ON "
                      u"L.[X_I]=P.[X_ILista] WHERE L.[Data_wyplaty]>:Kept AND "
                      u"L.[Data_wyplaty]<=:Until"_s,
                      {{u"Kept"_s, Variant::dateTime(kept)}, {u"Until"_s, Variant::dateTime(until)}})
                .has_value();
        if (wasPaidBy)
            addToHistory(record, kept > 0 ? kept + 1 : kept, until, former);
    });
}
