#include "personnel/employees/dated_choices.h"

#include "foundation/main_var.h"
#include "foundation/sql_helpers.h"
#include "tables/description/field_rules.h"
#include "tables/rows_by_sql.h"
#include "tables/typed_in.h"
#include "worktime/cards/card_month.h"

using namespace Qt::StringLiterals;

namespace {

struct FormerText {
    std::optional<QString> text; // none: the row is new
};

void whenChanged(RADOTable &table, QStringView column,
                 const std::function<void(const SqlParameters &record, const QString &former)> &keep) {
    const TField &field = table.FieldByName(column);
    runFirst(table.AfterEdit, [&table, &field](const TDataSet &) {
        noteOfEdit<FormerText>(table).text = field.DisplayText();
    });
    runFirst(table.AfterPost, [&table, &field, keep](const TDataSet &) {
        const std::optional<QString> former = noteOfEdit<FormerText>(table).text;
        if (former && *former != field.DisplayText())
            keep({{u"TableName"_s, table.TableName},
                  {u"Key"_s, table.FieldByName(table.PrimaryKeyField).AsInteger()},
                  {u"Column"_s, field.FieldName}},
                 *former);
    });
}

void addToHistory(SqlParameters record, TDateTime from, TDateTime to, const QString &value) {
    record.insert(record.end(), {{u"From"_s, dateOrNull(from)},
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
    whenChanged(holder, reliefOfYoung, [&holder](const SqlParameters &record, const QString &former) {
        if (!holder.FieldByName(reliefOfYoung).AsBoolean() && !endOfHistory(record))
            addToHistory(record, 0, encodeDate(1990, 1, 1), former);
    });
}

void keepAccidentRate(RADOTable &firms) {
    whenChanged(firms, u"Skladka_wypadkowa", [&firms](const SqlParameters &record, const QString &former) {
        if (!isFirmAtWork(firms))
            return;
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
