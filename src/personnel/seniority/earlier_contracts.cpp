/*
 * Sets up the table of contracts held in an earlier employment: completes its columns before it
 * opens, fills a new contract from the employment, and calculates the summary fields. The column
 * setup, the defaults and the calculation can also be called from outside, so that other views of
 * contracts can share them.
 */
#include "personnel/seniority/earlier_contracts.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "tables/description/upkeep.h"
#include "tables/new_row.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// A lookup field keeps its old text until its row is posted.
QString nameByKey(const TField &lookup) {
    // While nothing in the row has changed, the lookup's own text is right and saves a query.
    if (!lookup.DataSet()->Modified())
        return lookup.AsString();
    const int key = lookup.DataSet()->FieldByName(lookup.KeyFields).AsInteger();
    // The query needs a table name, which just an RADOTable gives here; with another lookup
    // source, or no key, the name stays empty.
    const auto *library = dynamic_cast<const RADOTable *>(lookup.LookupDataSet.get());
    if (key <= 0 || !library)
        return {};
    const QString select = u"SELECT %1 FROM %2 WITH (NOLOCK) WHERE [X_I]=:Key"_s.arg(
        bracketed(lookup.LookupResultField), library->TableName);
    // Cut to the size of the field, as the text stands in for its value.
    return selectValue(databaseOf(*library), select, {{u"Key"_s, key}}).toString().left(lookup.Size);
}

} // namespace

void fillContractSummary(TDataSet &contract) {
    const TField &from = contract[u"OkresOd"], &to = contract[u"OkresDo"];
    // A contract without an end counts up to the program's current date; one without a start has
    // length 0.
    const TDateTime end = to.IsNull() ? MainVar::mainCurDate : to.AsDateTime();
    contract[u"Okres"].SetAsInteger(from.IsNull() ? 0 : coCountOkres(from.AsDateTime(), end).toColumn());
    QStringList names = {nameByKey(contract[u"Rodzaj_pracy"]), nameByKey(contract[u"Stanowisko"])};
    // Without this, a missing name would leave a dangling separator.
    names.removeAll(QString());
    contract[u"Rodzaj_pracy_stanowisko"].SetAsString(names.join(u" / "));
}

EarlierContracts::EarlierContracts() {
    UmPracaHisT->BeforeOpen = [this](TDataSet &) { UmPracaCreateFields(*UmPracaHisT); };
    UmPracaHisT->BeforeInsert = UmPracaHisT->BeforeEdit =
        UmPracaHisT->BeforeDelete = [](TDataSet &) { PDM->CheckIfWlasny(); };
    UmPracaHisT->OnNewRecord =
        newRow({.usually = [this](TDataSet &contract) { UmPracaHisTNewRecord(contract); }});
    UmPracaHisT->OnCalcFields = UmPracaHisTCalcFields;
    showAsPeriod(UmPracaHisT[u"Okres"]);
}

// A column that was just added is filled at once: the day of starting work from the older date
// column, and stored contracts as signed. Both go before addColumns, so that the calls that
// trigger the filling are the ones that add these columns.
void EarlierContracts::UmPracaCreateFields(RADOTable &Sender) {
    if (upkeep::addColumn(Sender, u"Dzien_rozp_pracy"))
        changeRows(u"UPDATE UMPRACA SET [Dzien_rozp_pracy]=[Data_rozpoczecia_pracy]"_s);
    if (upkeep::addColumn(Sender, u"Signed"))
        changeRows(u"update UMPRACA set [Signed]=1"_s);
    upkeep::addColumns(Sender);
}

void EarlierContracts::UmPracaHisTNewRecord(TDataSet &contract) const {
    constexpr int fullTime = 8; // hours a day
    contract[u"OkresOd"].SetValue(HistoriaT[u"Od"].Value());
    contract[u"OkresDo"].SetValue(HistoriaT[u"Do"].Value());
    // Working time is a fraction, here 8/8.
    contract[u"Etat_licznik"].SetAsFloat(fullTime);
    contract[u"Etat_mianownik"].SetAsFloat(fullTime);
    // The employment holds its occupation as text, the contract as a key. The key is searched by
    // name in the database of the occupations table; without a match X_IZawod is left unset.
    if (const auto occupation =
            findValue(databaseOf(*DM->ZawodT),
                      u"SELECT [X_I] FROM %1 WITH (NOLOCK) WHERE [Nazwa]=:Name"_s.arg(DM->ZawodT->TableName),
                      {{u"Name"_s, HistoriaT[u"Rodzaj_pracy"].AsString()}}))
        contract[u"X_IZawod"].SetValue(*occupation);
}

void EarlierContracts::UmPracaHisTCalcFields(TDataSet &contract) {
    fillContractSummary(contract);
    contract[u"Calc_Praca_w_szczeg_warunkach"].SetAsString(
        MemoToStr(contract[u"Praca_w_szczeg_warunkach"], true, u" "_s));
}
