#include "personnel/contracts/insurance_titles.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/contracts/contract_state.h"
#include "personnel/contracts/title_codes.h"
#include "personnel/detail_rows.h"

using namespace Qt::StringLiterals;

namespace {

// The code of the employee's last row in that order whose period holds the day; 0 for none.
int codeInForce(RADOTable &table, const QString &order, TDateTime day, QStringView from, QStringView to,
                QStringView code) {
    if (!table.Active())
        table.Reopen(); // it is asked for each position of a pay list
    const DetailRows rows(table, order);
    const DetailRows::Row *inForce = rows.last([&](const DetailRows::Row &row) {
        return CommonPeriods(day, day, row.valueByName(from).toDateTime(), row.valueByName(to).toDateTime());
    });
    return inForce ? inForce->valueByName(code).toInt() : 0;
}

void appendEndingOfOwner(QString &s, RADOTable &owner, TDateTime from, TDateTime to) {
    if (s.isEmpty())
        return;
    owner.Reopen();
    s += titleEnding(DM->GetSmallIntValueFromHist(owner[u"Prawo_do_emer_renty"], from, to),
                     DM->GetSmallIntValueFromHist(owner[u"Grupa_inwalidzka"], from, to));
}

const TField *dayOfTitle(const TDataSet &contract) {
    switch (contract[u"Typ_umowy"].AsInteger()) {
    case tuUmowa:
        return &contract[u"Data_rozpoczecia_pracy"];
    case tuZmiana:
        return &contract[u"Data_obowiaz_nowych_war"];
    default:
        return ContractState::openingDateOf(contract);
    }
}

} // namespace

void InsuranceTitles::ktuSetUmPracaKod() {
    QString code = titleOfWorker(UmPracaT[u"Rodzaj_pracownika"].AsInteger());
    if (const TField *day = dayOfTitle(*UmPracaT))
        ktuSetEndOfKod(code, day->AsDateTime());
    TField &title = UmPracaT[u"Kod_tytulu_ubezpieczenia"];
    const QString former = title.AsString();
    if (former == code)
        return;
    if (former.isEmpty() ||
        Confirm(u"Zmiana kodu tytułu ubezpieczenia\r\nz %1 na %2\r\n Kontynuować"_s.arg(former, code),
                buttonsYesNoCancel) == answerYes)
        title.SetAsString(code);
}

void InsuranceTitles::ktuSetEndOfKod(QString &s, TDateTime ADate) const {
    if (s.isEmpty())
        return;
    s += titleEnding(codeInForce(*EmeryturyT, u"Data_emerytury_renty_OD"_s, ADate, u"Data_emerytury_renty_OD",
                                 u"Data_emerytury_renty_DO", u"Prawo_do_emerytury_renty"),
                     codeInForce(*BDM->NiepelnosprawnoscT, u"Okres_od, X_I"_s, ADate, u"Okres_od",
                                 u"Okres_do", u"Stopien_niepelnosprawn"));
}

void InsuranceTitles::ktuSetEndOfKodOwner(QString &s, TDateTime OdDaty, TDateTime DoDaty) {
    appendEndingOfOwner(s, *DM->OwnerT, OdDaty, DoDaty);
}

void InsuranceTitles::ktuSetEndOfKodOwnerZus(QString &s, TDateTime OdDaty, TDateTime DoDaty) {
    appendEndingOfOwner(s, *DM->OwnerZusT, OdDaty, DoDaty);
}

bool InsuranceTitles::ktuCudzoziemiec(QString &s) const {
    constexpr int noForeigner = 0, permanentResidence = 1, temporaryResidence = 2;
    const int status = PracDaneT[u"Cudzoziemiec"].AsInteger();
    if (status == permanentResidence)
        s = u"2310"_s;
    else if (status == temporaryResidence)
        s = u"2320"_s;
    return status != noForeigner;
}
