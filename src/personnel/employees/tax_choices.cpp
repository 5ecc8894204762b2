#include "personnel/employees/tax_choices.h"

#include "main/data.h"
#include "main/field_history/former_choices.h"
#include "main/firms/current_firm.h"
#include "personnel/employees/dated_choices.h"
#include "personnel/employees/tax_columns.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_number.h"
#include "platform/system/joined_numbers.h"
#include "tables/rado_table.h"
#include "tables/row_by_key.h"
#include "tables/rows_by_sql.h"

#include <map>
#include <set>

using namespace Qt::StringLiterals;

namespace {

struct Choice {
    QStringView table, name; // of its column
    int number = 0;
};

std::vector<Choice> inOrderOfPositions() {
    std::vector<Choice> kept;
    for (const QStringView table : {ofAllEmployments, ofEachEmployment, ofPayingFirm})
        for (const TaxChoice &choice : taxChoices())
            if (const QStringView column = choice.columnIn(table); choice.kept > 0 && !column.isEmpty())
                kept.push_back({table, column, choice.kept});
    std::ranges::stable_sort(kept, {}, &Choice::number);
    return kept;
}
const std::vector<Choice> choices = inOrderOfPositions();
constexpr QChar separator = u';';
const QString unknown = u"?"_s, // an earlier version has kept none: then the present choice holds
    undecided = u"-"_s;         // see keepDecisionOfYoung

const RADOTable &holderOf(const Choice &choice) {
    return choice.table == ofAllEmployments ? *PDM->POdliczT : *PDM->ZatrT;
}
int keyOf(const Choice &choice) {
    const RADOTable &holder = holderOf(choice);
    return choice.table == ofPayingFirm ? payingFirm()
                                        : holder.FieldByName(holder.PrimaryKeyField).AsInteger();
}

// As people read it.
QString choiceOn(TDateTime paid, const Choice &choice) {
    const QString table = choice.table.toString(), column = choice.name.toString();
    if (choice.table == ofPayingFirm)
        return currToStr(firmAmountOn(column, paid));
    const int key = keyOf(choice);
    if (choice.name == reliefOfYoung && DM->HistIsEmpty(table, column, key))
        return undecided;
    QString text = holderOf(choice).FieldByName(column).DisplayText();
    DM->CommonPeriodsFromHistVal(table, column, key, paid, paid, text);
    return text;
}

QString noted;

} // namespace

void noteTaxChoices(TDateTime paid) {
    QStringList texts;
    for (const Choice &choice : choices)
        texts += choiceOn(paid, choice);
    noted = texts.join(separator);
}

const QString &notedTaxChoices() { return noted; }

void goByTaxChoicesOf(int position) {
    const QString stored = valueByKey(u"SELECT [X_WyboryPodat] FROM NPOZLIST"_s, position).toString();
    const QStringList texts = stored.isEmpty() ? QStringList() : stored.split(separator);
    for (qsizetype i = 0; i < std::min<qsizetype>(texts.size(), std::ssize(choices)); ++i)
        if (texts[i] != unknown)
            formerChoices::held[{choices[i].table.toString(), keyOf(choices[i]),
                                 choices[i].name.toString().toUpper()}] =
                texts[i] == undecided ? QString() : texts[i];
}

namespace {

using Record = std::pair<QString, int>; // table and key

std::set<Record> decisionsOfYoung() {
    std::set<Record> decided;
    for (const TDataSet &row : selectRows(u"SELECT DISTINCT [X_TableName], [X_IRec] FROM FIELDHIST WHERE "
                                          u"[X_FieldName]=:Column"_s,
                                          {{u"Column"_s, reliefOfYoung.toString()}}))
        decided.emplace(row[u"X_TableName"].AsString(), row[u"X_IRec"].AsInteger());
    return decided;
}

// But not what the firm adds, which has a history by days.
void storePresentChoices() {
    const std::set<Record> decided = decisionsOfYoung();
    QString columns;
    for (size_t i = 0; i < choices.size(); ++i)
        if (choices[i].table != ofPayingFirm)
            columns += u",%1.[%2] AS Choice%3"_s.arg(choices[i].table, choices[i].name).arg(i);
    const auto rows = selectRows(u"SELECT HISTORIA.[X_I],HISTORIA.[X_IPracownik]%1 FROM HISTORIA LEFT JOIN "
                                 u"PODLICZ ON PODLICZ.[X_I_PRAC]=HISTORIA.[X_IPracownik]"_s.arg(columns));
    std::map<QString, std::vector<int>> employments;
    for (const TDataSet &row : rows) {
        QStringList texts;
        for (size_t i = 0; i < choices.size(); ++i)
            if (TField *const value = row.FindField(u"Choice%1"_s.arg(i))) {
                const QStringView table = choices[i].table;
                const int key = (table == ofAllEmployments ? row[u"X_IPracownik"] : row[u"X_I"]).AsInteger();
                value->OnGetText = holderOf(choices[i]).FieldByName(choices[i].name).OnGetText;
                texts += choices[i].name == reliefOfYoung && !decided.contains({table.toString(), key})
                             ? undecided
                             : value->DisplayText();
            }
        employments[texts.join(separator)].push_back(row[u"X_I"].AsInteger());
    }
    for (const auto &[texts, keys] : employments)
        changeUncounted(companyDatabase,
                        u"UPDATE NPOZLIST SET [X_WyboryPodat]=:Choices WHERE [X_IZatrudnienie] IN (%1)"_s.arg(
                            joinedNumbers(keys)),
                        {{u"Choices"_s, texts}});
}

} // namespace

// Rows of FIELDHIST hold a former choice for the positions that were paid on their days. Those with the
// transaction -1 were kept for this alone, also for one position (X_Master): null where it was computed by
// the choice that still held.
void takeOverFormerTaxChoices() {
    storePresentChoices();
    std::map<int, QStringList> positions;
    for (const auto &[table, paidFor] : {std::pair(ofAllEmployments, u"X_IPracownik"_s),
                                         std::pair(ofEachEmployment, u"X_IZatrudnienie"_s)}) {
        const auto rows = selectRows(
            u"SELECT P.[X_I], P.[X_WyboryPodat], H.[X_FieldName], H.[Value] FROM FIELDHIST H JOIN NPOZLIST P "
            u"ON P.[%1]=H.[X_IRec] JOIN Lista L ON L.[X_I]=P.[X_ILista] WHERE H.[X_TableName]=:Table AND "
            u"L.[Korekta2]=0 AND (H.[X_Master]=P.[X_I] OR (H.[X_Master] IS NULL AND H.[Do]>=L.[Data_wyplaty] "
            u"AND (H.[Od] IS NULL "
            u"OR H.[Od]<=L.[Data_wyplaty]))) ORDER BY P.[X_I], ISNULL(H.[X_Master],0), "
            u"CASE WHEN H.[X_Trans]=-1 THEN 1 ELSE 0 END, H.[Od], H.[X_I]"_s.arg(paidFor),
            {{u"Table"_s, table.toString()}});
        for (const TDataSet &row : rows) {
            const QStringList present = row[u"X_WyboryPodat"].AsString().split(separator);
            QStringList &texts = positions.try_emplace(row[u"X_I"].AsInteger(), present).first->second;
            for (qsizetype i = 0; i < texts.size(); ++i)
                if (choices[i].table == table && choices[i].name == row[u"X_FieldName"].AsString())
                    texts[i] = row[u"Value"].IsNull() ? present[i] : row[u"Value"].AsString();
        }
    }
    for (const auto &[position, texts] : positions)
        changeUncounted(companyDatabase,
                        u"UPDATE NPOZLIST SET [X_WyboryPodat]=:Choices WHERE [X_I]=:Position"_s,
                        {{u"Choices"_s, texts.join(separator)}, {u"Position"_s, position}});
    // Corrections go by what they correct, which may be an earlier one.
    for (const int correction : selectNumbers(u"SELECT [X_I] FROM Lista WHERE [Korekta2]=1 ORDER BY [X_I]"_s))
        changeUncounted(companyDatabase,
                        u"UPDATE C SET [X_WyboryPodat]=P.[X_WyboryPodat] FROM NPOZLIST C JOIN Lista L ON "
                        u"L.[X_I]=C.[X_ILista] JOIN NPOZLIST P ON P.[X_ILista]=L.[X_IKorLista2] AND "
                        u"P.[X_IZatrudnienie]=C.[X_IZatrudnienie] AND P.[X_NZatr]=C.[X_NZatr] WHERE "
                        u"L.[X_I]=:Correction"_s,
                        {{u"Correction"_s, correction}});
    changeUncounted(companyDatabase, u"UPDATE FIELDHIST SET [X_Trans]=NULL WHERE [X_Trans]=-1 AND "
                                     u"[X_TableName]='FIRM'"_s); // its rates hold by days for all
    changeUncounted(companyDatabase, u"DELETE FROM FIELDHIST WHERE [X_Trans]=-1"_s);
}
