#include "personnel/contracts/insurance_titles.h"

#include "foundation/calendar_dates.h"
#include "foundation/messages.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/contracts/contract_kinds.h"
#include "personnel/contracts/title_codes.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

// The code of the last row in that order whose period holds the day; 0 for none.
int codeInForce(RADOTable &rows, const QString &order, TDateTime day, QStringView from, QStringView to,
                QStringView code) {
    const TableWalk walk(rows, {.order = order});
    for (rows.Last(); !rows.Bof(); rows.Prior())
        if (CommonPeriods(day, day, rows.FieldByName(from).AsDateTime(), rows.FieldByName(to).AsDateTime()))
            return rows.FieldByName(code).AsInteger();
    return 0;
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
    case tuWypowiedzenie:
        return &contract[u"Data_wypow_war"];
    case tuZakonczenie:
        return &contract[u"Data_wypow_um"];
    default:
        return nullptr;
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
    s += titleEnding(codeInForce(*EmeryturyT, u"X_IPracownik;Data_emerytury_renty_OD"_s, ADate,
                                 u"Data_emerytury_renty_OD", u"Data_emerytury_renty_DO",
                                 u"Prawo_do_emerytury_renty"),
                     codeInForce(*BDM->NiepelnosprawnoscT, u"X_IPracownik;Okres_od;X_I"_s, ADate, u"Okres_od",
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
