#include "personnel/employees/tax_choices.h"

#include "foundation/shared_rows.h"
#include "main/data.h"
#include "main/field_history/former_choices.h"
#include "main/firms/current_firm.h"
#include "personnel/employees/dated_choices.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_number.h"
#include "tables/rado_table.h"
#include "tables/row_by_key.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

struct Choice {
    QStringView table, name; // of its column
};
constexpr QStringView ofEmployee = u"PODLICZ", ofEmployment = u"HISTORIA", ofFirm = u"FIRM";
// In the order in which positions store them: add new ones at the end.
constexpr Choice storedChoices[] = {
    {ofEmployee, u"GLOBAL, Koszty_uzyskania, Ulga_podatkowa, Obnizenie_progu, Podwyzszenie_progu, "
                 u"PITZeroInne, PITZero_152, PITZero_153, UlgaKlSr, NoPodUmZl, PodPor, PodPorZ"},
    {ofEmployment, u"Koszty_uzyskania, Ulga_podatkowa, Obnizenie_progu, Podw_progu_podatkowego, PITZeroInne, "
                   u"PITZero_152, PITZero_153, UlgaKlSr, NoPodUmZl, PodPor, PodPorZ"},
    {ofEmployee, reliefOfYoung},
    {ofEmployment, reliefOfYoung},
    {ofFirm, u"PPK"}, // what it adds to the capital plan
};
const std::vector<Choice> choices = withoutSharedRows<Choice>(storedChoices);
constexpr QChar separator = u';';
const QString unknown = u"?"_s, // an earlier version has kept none: then the present choice holds
    undecided = u"-"_s;         // see keepDecisionOfYoung

const RADOTable &holderOf(const Choice &choice) {
    return choice.table == ofEmployee ? *PDM->POdliczT : *PDM->ZatrT;
}
int keyOf(const Choice &choice) {
    const RADOTable &holder = holderOf(choice);
    return choice.table == ofFirm ? payingFirm() : holder.FieldByName(holder.PrimaryKeyField).AsInteger();
}

// As people read it.
QString choiceOn(TDateTime paid, const Choice &choice) {
    const QString table = choice.table.toString(), column = choice.name.toString();
    if (choice.table == ofFirm)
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

// Rows of FIELDHIST with the transaction -1: for the positions that were paid on their days, or for one
// (X_Master), whose value is null where it was computed by the choice that still held.
void takeOverFormerTaxChoices() {
    std::map<int, QStringList> positions;
    for (const auto &[table, paidFor] :
         {std::pair(ofEmployee, u"X_IPracownik"_s), std::pair(ofEmployment, u"X_IZatrudnienie"_s)}) {
        const auto rows = selectRows(
            u"SELECT P.[X_I], H.[X_FieldName], H.[Value] FROM FIELDHIST H JOIN NPOZLIST P ON "
            u"P.[%1]=H.[X_IRec] "
            u"JOIN Lista L ON L.[X_I]=P.[X_ILista] WHERE H.[X_Trans]=-1 AND H.[X_TableName]=:Table AND "
            u"L.[Korekta2]=0 AND (H.[X_Master]=P.[X_I] OR (H.[X_Master] IS NULL AND H.[Do]>=L.[Data_wyplaty] "
            u"AND (H.[Od] IS NULL OR H.[Od]<=L.[Data_wyplaty]))) ORDER BY P.[X_I], ISNULL(H.[X_Master], 0)"_s
                .arg(paidFor),
            {{u"Table"_s, table.toString()}});
        for (const TDataSet &row : rows) {
            QStringList &texts = positions[row[u"X_I"].AsInteger()];
            texts.resize(std::ssize(choices), unknown);
            for (qsizetype i = 0; i < texts.size(); ++i)
                if (choices[i].table == table && choices[i].name == row[u"X_FieldName"].AsString())
                    texts[i] = row[u"Value"].IsNull() ? unknown : row[u"Value"].AsString();
        }
    }
    for (const auto &[position, texts] : positions)
        changeUncounted(companyDatabase,
                        u"UPDATE NPOZLIST SET [X_WyboryPodat]=:Choices WHERE [X_I]=:Position"_s,
                        {{u"Choices"_s, texts.join(separator)}, {u"Position"_s, position}});
    changeUncounted(companyDatabase, u"UPDATE FIELDHIST SET [X_Trans]=NULL WHERE [X_Trans]=-1 AND "
                                     u"[X_TableName]='FIRM'"_s); // its rates hold by days for all
    changeUncounted(companyDatabase, u"DELETE FROM FIELDHIST WHERE [X_Trans]=-1"_s);
}
