#include "personnel/employees/tax_choices.h"

#include "main/field_history/former_choices.h"
#include "tables/rado_table.h"
#include "tables/select/rado_statements.h"

#include <map>
#include <memory>
#include <utility>

using namespace Qt::StringLiterals;

namespace {

// PITZero26 isn't here: where it has a history at all, the young lose the relief that they needn't ask for.
constexpr QStringView choices[] = {u"Koszty_uzyskania", u"Ulga_podatkowa", u"Obnizenie_progu", u"PITZeroInne",
                                   u"PITZero_152",      u"PITZero_153",    u"UlgaKlSr",        u"NoPodUmZl",
                                   u"PodPor",           u"PodPorZ"};

class ChoicesOfTable {
public:
    ChoicesOfTable(const RADOTable &table, QString paidFor, QStringView raisedThreshold)
        : table(table), paidFor(std::move(paidFor)), columns(std::begin(choices), std::end(choices)) {
        columns.push_back(raisedThreshold);
    }

    void beginEdit() {
        edit = table.ChangesBegun;
        for (const QStringView column : columns)
            former[column] = table.FieldByName(column).DisplayText();
    }

    void store() {
        if (std::exchange(edit, 0) != table.ChangesBegun) // a new row
            return;
        for (const QStringView column : columns)
            if (former[column] != table.FieldByName(column).DisplayText())
                keep(column);
    }

private:
    // On every day that no choice before this one has kept.
    void keep(QStringView column) {
        const int key = table.FieldByName(table.PrimaryKeyField).AsInteger();
        const SqlParameters record = {
            {u"TableName"_s, table.TableName}, {u"Key"_s, key}, {u"Column"_s, column.toString()}};
        const auto lastPaid = rado::firstValue(u"SELECT MAX(L.[Data_wyplaty]) FROM NPOZLIST P WITH (NOLOCK) "
                                               u"JOIN Lista L ON L.[X_I]=P.[X_ILista] "
                                               u"WHERE P.[%1]=:Key AND L.[Korekta2]=0"_s.arg(paidFor),
                                               {{u"Key"_s, key}}, false);
        const auto kept = ParseSQL(
            u"SELECT [Od],[Do] FROM FIELDHIST WHERE [X_TableName]=:TableName AND [X_IRec]=:Key AND "
            u"[X_FieldName]=:Column AND [X_Trans]=%1 ORDER BY [Do]"_s.arg(formerChoices::transaction),
            record, false, rado::statementTimeout);
        TDateTime from = 0;
        for (const TDataSet &row = *kept; !row.Eof(); kept->Next()) {
            write(record, former[column], from, row[u"Od"].AsDateTime() - 1);
            from = row[u"Do"].AsDateTime() + 1;
        }
        write(record, former[column], from, lastPaid ? lastPaid->toDateTime() : 0);
    }

    static void write(SqlParameters record, const QString &value, TDateTime from, TDateTime to) {
        if (to <= 0 || to < from)
            return;
        record.insert(record.end(), {{u"From"_s, from > 0 ? Variant::dateTime(from) : Variant()},
                                     {u"To"_s, Variant::dateTime(to)},
                                     {u"Value"_s, value}});
        ExecQuery(
            u"INSERT INTO FIELDHIST ([X_TableName],[X_Group],[X_Trans],[X_IRec],[X_FieldName],[Od],[Do],"
            u"[Value]) VALUES (:TableName,0,%1,:Key,:Column,:From,:To,:Value)"_s.arg(
                formerChoices::transaction),
            record, false, rado::statementTimeout);
    }

    const RADOTable &table;
    const QString paidFor;
    std::vector<QStringView> columns;
    int edit = 0; // that former was read in
    std::map<QStringView, QString> former;
};

} // namespace

void keepFormerTaxChoices(RADOTable &table, const QString &paidFor, QStringView raisedThreshold) {
    const auto former = std::make_shared<ChoicesOfTable>(table, paidFor, raisedThreshold);
    table.AfterEdit = [former, others = table.AfterEdit](TDataSet &row) {
        former->beginEdit();
        if (others)
            others(row);
    };
    table.AfterPost = [former, others = table.AfterPost](TDataSet &row) {
        former->store();
        if (others)
            others(row);
    };
}

// The row is cut in two around that day.
void forgetFormerChoicesOf(TDateTime paid) {
    for (const formerChoices::Row &row : std::exchange(formerChoices::passedOver, {})) {
        if (paid < row.from || paid > row.to)
            continue;
        const auto run = [&](const QString &statement, SqlParameters values) {
            values.emplace_back(u"Row"_s, row.ide);
            ExecQuery(statement + u" WHERE [X_I]=:Row"_s, values, false, rado::statementTimeout);
        };
        if (paid < row.to)
            run(u"INSERT INTO FIELDHIST ([X_TableName],[X_Group],[X_Trans],[X_IRec],[X_FieldName],[Od],[Do],"
                u"[Value]) SELECT "
                u"[X_TableName],[X_Group],[X_Trans],[X_IRec],[X_FieldName],:After,[Do],[Value] "
                u"FROM FIELDHIST"_s,
                {{u"After"_s, Variant::dateTime(paid + 1)}});
        if (paid > row.from)
            run(u"UPDATE FIELDHIST SET [Do]=:Before"_s, {{u"Before"_s, Variant::dateTime(paid - 1)}});
        else
            run(u"DELETE FROM FIELDHIST"_s, {});
    }
}
