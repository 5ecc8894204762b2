#include "main/firms/offices.h"

#include "foundation/identifier_checks.h"
#include "foundation/lib_general.h"
#include "main/data.h"
#include "main/firms/account_numbers.h"
#include "main/firms/interest.h"
#include "main/firms/office_accounts.h"
#include "platform/system/finally.h"
#include "tables/new_row.h"

using namespace Qt::StringLiterals;

namespace {

void UrzSkarbTCITChange(TField &account) {
    (*account.DataSet())[u"X_IBank"].SetValue(DM->bankNumbered(bankNumberOf(account.AsString())));
}

void OdsetkiTWartoValidate(TField &rate) {
    if (rate.AsCurrency() < Money())
        Lib::RaiseException(u"Wartośc ujemna jest niedozwolona"_s);
}

QString printedName(const TDataSet &row, QStringView name, QStringView firstLine, QStringView secondLine) {
    if (!DM->ReadLocalDefProgramIniBool(u"Wydruki plac"_s, u"USFull"_s, false))
        return row.FieldByName(name).AsString();
    return row.FieldByName(firstLine).AsString() + u' ' + row.FieldByName(secondLine).AsString();
}

std::vector<TOdsetki> ratesIn(RADOTable &table) {
    table.Reopen();
    table.CheckedRequery();
    table.DisableLFormBM();
    const Finally window([&] { table.EnableLFormBM(); });
    std::vector<TOdsetki> rates;
    for (table.First(); !table.Eof(); table.Next()) {
        const TDateTime end = table[u"Do"].AsDateTime();
        rates.push_back({.firstDay = int(table[u"Od"].AsDateTime()),
                         .lastDay = int(end != 0 ? end : encodeDate(2100, 12, 31)),
                         .percentAYear = table[u"Wartosc"].AsCurrency()});
    }
    return rates;
}

} // namespace

Offices::Offices() {
    UrzSkarbT->OnNewRecord =
        newRow({.usually = [](TDataSet &office) { office[u"Domyslny"].SetAsInteger(rrachVAT); }});
    UrzSkarbT->OnCalcFields = handler(this, &Offices::UrzSkarbTCalcFields);
    UrzSkarbT->AfterPost = UrzSkarbT->AfterDelete = handler(LkUrzSkarbT, &RADOTable::Requery);
    for (const QStringView column : officeAccountColumns)
        UrzSkarbT->FieldByName(column).OnChange = UrzSkarbTCITChange;
    UrzSkarbT[u"DJB"].OnChange = UrzSkarbTCITChange;
    OdsetkiT[u"Wartosc"].OnValidate = OdsetkiTWartoValidate;
}

void Offices::UrzSkarbTCalcFields() {
    for (const QStringView column : officeAccountColumns)
        UrzSkarbT->FieldByName(u"Lk%1"_s.arg(column))
            .SetAsString(CreateLk(UrzSkarbT->FieldByName(column).AsString(), clkLong));
}

QString Offices::UrzSkarbTGetRachunek(rrachOps rrachMode) const {
    return officeAccount(*UrzSkarbT, rrachMode);
}

QString Offices::GetUSNazwa() const {
    return printedName(*FirmT, u"UrzadSkarbowy", u"USNazwa1", u"USNazwa2");
}

QString Offices::KodUSToUS(const QString &kod) {
    UrzSkarbT->Reopen();
    return UrzSkarbT->Locate(u"Kod"_s, kod) ? printedName(*UrzSkarbT, u"Nazwa", u"Nazwa_1", u"Nazwa_2")
                                            : QString();
}

Money Offices::OdsetkiWartosc(Money ToPay, TDateTime Termin, TDateTime Data) {
    if (ToPay == Money() || Data <= Termin)
        return {};
    return interestFor(ToPay, Termin, Data, ratesIn(*OdsetkiT));
}

TDaneZusu Offices::OdczytajDaneZusu() const { return branchAddressParts(tblZusy[u"ADRES"].AsString()); }
