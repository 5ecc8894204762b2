// The certificate that somebody gets when his employment ends, and the one about a single contract.

#include "benefits/benefits_module.h"
#include "documents/catalogue/built_in_document.h"
#include "documents/contracts/last_contract.h"
#include "documents/earnings_certificate/garnishment_texts.h"
#include "documents/engine/counted_rows.h"
#include "documents/work_certificate/certificate_words.h"
#include "documents/work_certificate/employment_sections.h"
#include "documents/work_certificate/leave_figures.h"
#include "documents/work_certificate/period_lists.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "main/data.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "platform/system/joined_numbers.h"
#include "tables/host_rows.h"
#include "tables/table_walk.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int workCertificate = 10, partialCertificate = 57;

const std::vector<DocumentContent::Tag> certificateTags = {
    {u"#WymiarCzasuPracy#"},
    {u"#WymiarCzasuPracy_1#"},
    {u"#WymiarCzasuPracy_2#"},
    {u"#PracaTymczasowaNaRzecz#"},
    {u"#ZajmowaneStanowisko#"},
    {u"#ZajmowanyRodzajPracy#"},
    {u"#ZajmowaneStanowisko2#"},
    {u"#N_ZajmowaneZawody#"},
    {u"#N_ZajmowaneStanowiska#"},
    {u"#N_ZajmowaneStanowiska2#"},
    {u"#N_ZajmowaneStanowiska3#"},
    {u"#N_ZajmowaneRodzajePracy#"},
    {u"#Pusty#"},
    {u"#UrlopWypoczynkowy#"},
    {u"#UrlopWypoczynkowy_2#"},
    {u"#UrlopWypoczynkowy167_2#"},
    {u"#UrlopBezpłatny#"},
    {u"#UrlopWychowawczy#"},
    {u"#WynagrodzenieChorobowe#"},
    {u"#UrlopNadDzieckiem#"},
    {u"#SłużbaWojskowa#"},
    {u"#PracaWSzczególnychWarunkach#"},
    {u"#DodatkowyUrlop#"},
    {u"#OkresyNieskładkowe#"},
    {u"#OkresyNieskładkowe_2#"},
    {u"#OznaczenieKomornika#"},
    {u"#OznaczenieKomornikaNazwaiAdres#"},
    {u"#OznaczenieKomornikaSkrotNazwaiAdres#"},
    {u"#WysokośćPotrąconychKwot#"},
    {garnishmentRows, u"Wiersze tabeli: sprawy komornicze z potrąconymi kwotami"},
    {u"#DniChoroboweNiepłatne#"},
    {u"#SkrócenieWypowiedzeniaOd#"},
    {u"#SkrócenieWypowiedzeniaDo#"},
    {u"#UrlopWychowawczyCzesci#"},
    {u"#UrlopOjcowski#"},
    {u"#UrlopRodzicielski#"},
    {u"#OchronaStosunkuPracy#"},
    {printPesel},
};

// The certificate, and whatever a template shows of the contracts, stops where the chosen one ends.
void withCertifiedContracts(const std::function<void()> &setValues) {
    RADOTable &contracts = *PDM->UmPracaT;
    refuseUnsavedRow(contracts);
    goToEmployeeOf(contracts);
    const int chosen = contracts[u"X_I"].AsInteger();
    const TField &end = contracts[u"Data_zakonczenia_pracy"];
    const QString lastDay = dateToStr(
        end.IsNull() ? std::max(MainVar::mainCurDate, contracts[u"OkresOd"].AsDateTime()) : end.AsDateTime());
    const TableWalk certified(
        contracts,
        {.filter = u"([Status]=0 AND [OkresOd]<=#%1#) OR ([Status]=0 AND [OkresDo]=#%1#)"_s.arg(lastDay),
         .order = u"X_IAktZatrudnienie;OkresOd;X_I"_s,
         .detailsFollow = true});
    if (contracts.IsEmpty())
        Lib::RaiseException(u"Brak umów o pracę w aktualnym zatrudnieniu"_s);
    if (!contracts.Locate(u"X_I"_s, chosen)) // it is only planned
        contracts.Last();
    if (end.IsNull())
        Lib::RaiseException(u"Świadectwo pracy można wydrukować po wprowadzeniu daty zakończenia pracy"_s);
    setValues();
}

// What it declares is read past the rights of whoever prints it.
void requireCertifiedRows(const CertifiedWork &work) {
    std::vector<int> employments = {work.employment.ide};
    for (const EarlierEmployment &earlier : work.earlier)
        employments.push_back(earlier.ide);
    const QString areCertified = u" IN (%1)"_s.arg(joinedNumbers(employments));
    requireVisible(*ZDM->KartZasT, u"[X_I_HISTORII]"_s + areCertified);
    requireVisible(*dtmTabele->tblKartUrl, u"[X_I_HISTORII]"_s + areCertified);
    requireVisible(*PDM->OkresZatrT, u"[X_IHistoria]"_s + areCertified);
    requireVisible(*ZDM->KomorT, u"[X_I_PRACOWNIK]=:Employee"_s,
                   {{u"Employee"_s, PDM->PracownikT[u"X_I"].AsInteger()}});
}

void fillCertificate(BuiltInDocument &document) {
    const CertifiedWork work = readCertifiedWork(document.Ide == partialCertificate);
    requireCertifiedRows(work);
    setEmploymentSections(document, work, DM->FirmT[u"StanOnly"].AsBoolean());
    document.set(u"#Pusty#", hyphens.toString());
    setLeaveFigures(document, work);
    setPeriodLists(document, work);
}

const DocumentContent::Registration whole{{
    .document = workCertificate,
    .tags = certificateTags,
    .fill = fillCertificate,
    .around =
        [](const std::function<void()> &setValues) {
            withLastApprovedContract([&] { withCertifiedContracts(setValues); });
        },
}};
const DocumentContent::Registration partial{{
    .document = partialCertificate,
    .tags = certificateTags,
    .fill = fillCertificate,
    .around = withCertifiedContracts,
}};

} // namespace
