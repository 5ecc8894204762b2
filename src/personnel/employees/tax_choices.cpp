#include "personnel/employees/tax_choices.h"

#include "foundation/main_var.h"
#include "main/field_history/former_choices.h"
#include "tables/quiet_change.h"
#include "tables/rows_by_sql.h"
#include "tables/typed_in.h"
#include "worktime/cards/card_month.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <set>

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView reliefOfYoung = u"PITZero26";

constexpr QStringView choicesOfEach[] = {reliefOfYoung,      u"Koszty_uzyskania", u"Ulga_podatkowa",
                                         u"Obnizenie_progu", u"PITZeroInne",      u"PITZero_152",
                                         u"PITZero_153",     u"UlgaKlSr",         u"NoPodUmZl",
                                         u"PodPor",          u"PodPorZ"};

struct Holder {
    QStringView table, paidFor; // the column of NPOZLIST that holds its key; none: everybody is paid by it
    std::array<QStringView, 3> choices;
    bool hasThoseOfEach = true;
};
constexpr Holder holders[] = {
    {.table = u"PODLICZ", .paidFor = u"X_IPracownik", .choices = {u"Podwyzszenie_progu", u"GLOBAL"}},
    {.table = u"HISTORIA", .paidFor = u"X_IZatrudnienie", .choices = {u"Podw_progu_podatkowego"}},
    {.table = u"FIRM", .choices = {u"Skladka_wypadkowa", u"PPK", u"PPK_Dod"}, .hasThoseOfEach = false},
};

void write(const QString &statement, const SqlParameters &values) {
    changeUncounted(companyDatabase, statement.arg(formerChoices::transaction), values);
}

using Choices = std::vector<std::pair<QStringView, QString>>; // of each column, as people read them

class ChoicesOfTable {
public:
    explicit ChoicesOfTable(const RADOTable &table) : table(table) {
        const Holder &holder = *std::ranges::find_if(holders, [&](const Holder &each) {
            return each.table.compare(table.TableName, Qt::CaseInsensitive) == 0;
        });
        if (holder.hasThoseOfEach)
            columns.assign(std::begin(choicesOfEach), std::end(choicesOfEach));
        if (!holder.paidFor.isEmpty())
            paidByIt = u"P.[%1]=:Key AND "_s.arg(holder.paidFor);
        std::ranges::copy_if(holder.choices, std::back_inserter(columns),
                             [](QStringView column) { return !column.isEmpty(); });
    }

    Choices read() const {
        Choices choices;
        for (const QStringView column : columns)
            choices.emplace_back(column, table.FieldByName(column).DisplayText());
        return choices;
    }
    void keepChanged(const Choices &former) const {
        if (paidByIt.isEmpty() && !isFirmAtWork())
            return;
        for (const auto &[column, choice] : former)
            if (choice != table.FieldByName(column).DisplayText() &&
                (column != reliefOfYoung || noteDecisionOfYoung(choice)))
                paidByIt.isEmpty() ? keepRateOfFirm(column, choice) : keep(column, choice);
    }

private:
    // Of another firm nobody is paid from this company's database, if one is open at all.
    bool isFirmAtWork() const {
        return isConnected(companyDatabase) &&
               (MainVar::mainPracAsFirm || table[u"X_I"].AsInteger() == MainVar::mainFirmaIde);
    }

    // The column began as "no" for everybody, and the law grants this relief without a request. So only a row
    // of its history tells that somebody has declined it: one before all pay, as the choice holds at once.
    // False when the former value was no decision.
    bool noteDecisionOfYoung(const QString &former) const {
        const TField &wanted = table.FieldByName(reliefOfYoung);
        const SqlParameters record = {{u"TableName"_s, table.TableName},
                                      {u"Key"_s, table.FieldByName(table.PrimaryKeyField).AsInteger()},
                                      {u"Column"_s, reliefOfYoung.toString()}};
        const bool isDecided =
            findValue(
                u"SELECT TOP 1 [X_I] FROM FIELDHIST WHERE [X_TableName]=:TableName AND [X_IRec]=:Key AND "
                u"[X_FieldName]=:Column AND ISNULL([X_Trans],0)<>%1"_s.arg(formerChoices::transaction),
                record)
                .has_value();
        if (isDecided || wanted.AsBoolean())
            return isDecided;
        SqlParameters decision = record;
        decision.insert(decision.end(),
                        {{u"Before"_s, Variant::dateTime(encodeDate(1990, 1, 1))}, {u"Value"_s, former}});
        changeUncounted(
            companyDatabase,
            u"INSERT INTO FIELDHIST ([X_TableName],[X_Group],[X_IRec],[X_FieldName],[Do],[Value]) "
            u"VALUES (:TableName,0,:Key,:Column,:Before,:Value)"_s,
            decision);
        return true;
    }

    // It holds for whole months. So earlier ones keep the former rate in the history that everybody reads,
    // also where an open list is computed again.
    void keepRateOfFirm(QStringView column, const QString &former) const {
        const TDateTime until = CardMonth::of(MainVar::mainCurDate).first() - 1;
        const SqlParameters record = {{u"TableName"_s, table.TableName},
                                      {u"Key"_s, table[u"X_I"].AsInteger()},
                                      {u"Column"_s, column.toString()}};
        const TDateTime kept =
            selectValue(u"SELECT MAX([Do]) FROM FIELDHIST WHERE [X_TableName]=:TableName AND "
                        u"[X_IRec]=:Key AND [X_FieldName]=:Column"_s,
                        record)
                .toDateTime();
        const bool wasPaidBy =
            findValue(u"SELECT TOP 1 P.[X_I] FROM NPOZLIST P WITH (NOLOCK) JOIN Lista L ON "
                      u"L.[X_I]=P.[X_ILista] WHERE L.[Data_wyplaty]>:Kept AND "
                      u"L.[Data_wyplaty]<=:Until"_s,
                      {{u"Kept"_s, Variant::dateTime(kept)}, {u"Until"_s, Variant::dateTime(until)}})
                .has_value();
        if (!wasPaidBy)
            return;
        SqlParameters values = record;
        values.insert(values.end(), {{u"From"_s, kept > 0 ? Variant::dateTime(kept + 1) : Variant()},
                                     {u"To"_s, Variant::dateTime(until)},
                                     {u"Value"_s, former.isNull() ? u""_s : former}});
        changeUncounted(
            companyDatabase,
            u"INSERT INTO FIELDHIST ([X_TableName],[X_Group],[X_IRec],[X_FieldName],[Od],[Do],[Value]) "
            u"VALUES (:TableName,0,:Key,:Column,:From,:To,:Value)"_s,
            values);
    }

    // For the positions that were computed by it on a day of another choice, and on every day that no choice
    // before this one has kept.
    void keep(QStringView column, const QString &former) const {
        const int key = table.FieldByName(table.PrimaryKeyField).AsInteger();
        const QString value = former.isNull() ? u""_s : former;
        const SqlParameters record = {
            {u"TableName"_s, table.TableName}, {u"Key"_s, key}, {u"Column"_s, column.toString()}};
        SqlParameters withValue = record;
        withValue.emplace_back(u"Value"_s, value);
        write(u"UPDATE FIELDHIST SET [Value]=:Value WHERE [X_TableName]=:TableName AND [X_IRec]=:Key AND "
              u"[X_FieldName]=:Column AND [X_Trans]=%1 AND [X_Master]>0 AND [Value] IS NULL"_s,
              withValue);
        const auto lastPaid = findValue(u"SELECT MAX(L.[Data_wyplaty]) FROM NPOZLIST P WITH (NOLOCK) "
                                        u"JOIN Lista L ON L.[X_I]=P.[X_ILista] "
                                        u"WHERE %1L.[Korekta2]=0"_s.arg(paidByIt),
                                        {{u"Key"_s, key}});
        const auto kept = selectRows(
            u"SELECT [Od],[Do] FROM FIELDHIST WHERE [X_TableName]=:TableName AND [X_IRec]=:Key AND "
            u"[X_FieldName]=:Column AND [X_Trans]=%1 AND [X_Master] IS NULL ORDER BY [Do]"_s.arg(
                formerChoices::transaction),
            record);
        TDateTime from = 0;
        for (const TDataSet &row = *kept; !row.Eof(); kept->Next()) {
            keepDays(withValue, from, row[u"Od"].AsDateTime() - 1);
            from = row[u"Do"].AsDateTime() + 1;
        }
        keepDays(withValue, from, lastPaid ? lastPaid->toDateTime() : 0);
    }

    static void keepDays(SqlParameters values, TDateTime from, TDateTime to) {
        if (to <= 0 || to < from)
            return;
        values.emplace_back(u"From"_s, from > 0 ? Variant::dateTime(from) : Variant());
        values.emplace_back(u"To"_s, Variant::dateTime(to));
        write(u"INSERT INTO FIELDHIST ([X_TableName],[X_Group],[X_Trans],[X_IRec],[X_FieldName],[Od],[Do],"
              u"[Value]) VALUES (:TableName,0,%1,:Key,:Column,:From,:To,:Value)"_s,
              values);
    }

    const RADOTable &table;
    QString paidByIt; // a condition on positions
    std::vector<QStringView> columns;
};

struct FormerChoices {
    Choices choices; // none: the row is new
};

// A choice of a position's own, copied from one that covers a day.
QString ownChoice(const QString &valueAndPosition) {
    return u"INSERT INTO FIELDHIST ([X_TableName],[X_Group],[X_Trans],[X_IRec],[X_FieldName],[Value],"
           u"[X_Master]) SELECT H.[X_TableName],0,H.[X_Trans],H.[X_IRec],H.[X_FieldName],"_s +
           valueAndPosition;
}

void takeAlong(const TDataSet &list, const Holder &holder, const QString &choice, TDateTime day) {
    const QString positions =
        u" FROM NPOZLIST P JOIN FIELDHIST H ON H.[X_IRec]=P.[%1] AND H.[X_TableName]=:Table "
        u"WHERE P.[X_ILista]=:List AND "_s.arg(holder.paidFor);
    write(ownChoice(choice) + positions +
              u"H.[X_Trans]=%1 AND H.[X_Master] IS NULL AND (H.[Od] IS NULL OR H.[Od]<=:Day) AND "
              u"H.[Do]>=:Day AND NOT EXISTS (SELECT 1 FROM FIELDHIST O WHERE O.[X_IRec]=H.[X_IRec] AND "
              u"O.[X_TableName]=H.[X_TableName] AND O.[X_FieldName]=H.[X_FieldName] AND "
              u"O.[X_Trans]=%1 AND O.[X_Master]=P.[X_I])"_s,
          {{u"Table"_s, holder.table.toString()},
           {u"List"_s, list[u"X_I"].AsInteger()},
           {u"Day"_s, Variant::dateTime(day)}});
}

struct FormerPayDay {
    std::optional<TDateTime> day; // none: the list is new
};

} // namespace

void keepFormerTaxChoices(RADOTable &table) {
    const ChoicesOfTable choices(table);
    runFirst(table.AfterEdit,
             [=, &table](TDataSet &) { noteOfEdit<FormerChoices>(table).choices = choices.read(); });
    runFirst(table.AfterPost,
             [=, &table](TDataSet &) { choices.keepChanged(noteOfEdit<FormerChoices>(table).choices); });
}

void changeTaxChoices(RADOTable &table, const std::function<void()> &assign) {
    const ChoicesOfTable choices(table);
    const Choices former = choices.read();
    changeQuietly(table, assign);
    choices.keepChanged(former);
}

void keepChoicesOfMovedPay(RADOTable &lists) {
    runFirst(lists.AfterEdit, [&lists](const TDataSet &list) {
        noteOfEdit<FormerPayDay>(lists).day = list[u"Data_wyplaty"].AsDateTime();
    });
    runFirst(lists.AfterPost, [&lists](const TDataSet &list) {
        const auto former = noteOfEdit<FormerPayDay>(lists).day;
        const TDateTime day = list[u"Data_wyplaty"].AsDateTime();
        if (!former || day == *former || list[u"Korekta2"].AsBoolean())
            return;
        for (const Holder &holder : holders) {
            if (holder.paidFor.isEmpty())
                continue;
            takeAlong(list, holder, u"H.[Value],P.[X_I]"_s, *former);
            // What is left was computed by the present choice.
            takeAlong(list, holder, u"NULL,P.[X_I]"_s, day);
        }
    });
}

void noteChoicesOf(int position, TDateTime paid) {
    for (const auto &[key, row] : std::exchange(formerChoices::passedOver, {}))
        if (row.position == position)
            write(u"DELETE FROM FIELDHIST WHERE [X_I]=:Row AND [X_Trans]=%1"_s, {{u"Row"_s, key}});
        else if (row.position == 0 && row.from <= paid && paid <= row.to)
            write(ownChoice(u"NULL,:Position FROM FIELDHIST H WHERE H.[X_I]=:Row AND H.[X_Trans]=%1"_s),
                  {{u"Row"_s, key}, {u"Position"_s, position}});
}

bool isStoredByFormerChoice(int position, TDateTime paid) {
    std::set<QString> present;
    for (const auto &[key, row] : formerChoices::passedOver)
        if (row.position == position && row.isPresent)
            present.insert(row.choice);
    return std::ranges::any_of(formerChoices::passedOver, [&](const auto &entry) {
        const formerChoices::Row &row = entry.second;
        const bool isOfPosition =
            row.position == position || (row.position == 0 && row.from <= paid && paid <= row.to);
        return isOfPosition && !present.contains(row.choice);
    });
}
