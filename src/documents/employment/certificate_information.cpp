// The note that goes with a certificate of work: how long the firm keeps the documentation of the employment,
// and until when the employee can have it.

#include "documents/catalogue/built_in_document.h"
#include "documents/contracts/last_contract.h"
#include "personnel/personnel_module.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

// Employments that began before 2019 have the longer time, from the day after their end. A report to the
// insurer (RIA) may have shortened it, which only the firm knows.
constexpr int yearsOfStorage = 10, yearsOfEarlierStorage = 50;
const TDateTime firstDayOfShortStorage = encodeDate(2019, 1, 1);

// Nothing is promised for an employment that goes on.
void setStorage(BuiltInDocument &document, TDateTime start, TDateTime end) {
    const int year = decodeDate(end).year;
    const bool isEarlier = start != 0 && start < firstDayOfShortStorage;
    const auto date = [&](int years, int month, int day) {
        return end == 0 ? 0 : encodeDate(year + years, month, day);
    };
    document.setDate(u"#DataZakonczeniaSP#", end);
    document.set(u"#LataPrzechowywania#",
                 QString::number(isEarlier ? yearsOfEarlierStorage : yearsOfStorage));
    document.setDate(u"#DataPrzechowywaniaOd#", isEarlier && end != 0 ? end + 1 : date(1, 1, 1));
    document.setDate(u"#DataPrzechowywaniaDo#", isEarlier && end != 0
                                                    ? addMonths(end, 12 * yearsOfEarlierStorage)
                                                    : date(yearsOfStorage, 12, 31));
    document.setDate(u"#DataOdbioru#", isEarlier ? 0 : date(yearsOfStorage + 1, 1, 31));
}

TDateTime startOfEmployment(int employment) {
    return valueByKey(u"SELECT [Od] FROM HISTORIA WITH (NOLOCK)"_s, employment).toDateTime();
}

const DocumentContent::Registration certificateInformation{{
    .document = 74,
    .tags = {{u"#DataPrzechowywaniaOd#"},
             {u"#DataPrzechowywaniaDo#"},
             {u"#LataPrzechowywania#", u"50 dla zatrudnionych przed 2019 rokiem, inaczej 10"},
             {u"#DataOdbioru#"},
             {u"#DataZakonczeniaSP#"}},
    .prepare =
        [](BuiltInDocument &document) {
            goToEmployeeOf(*PDM->UmPracaT);
            setStorage(document, startOfEmployment(PDM->UmPracaT[u"X_IAktZatrudnienie"].AsInteger()),
                       PDM->UmPracaT[u"Data_zakonczenia_pracy"].AsDateTime());
        },
    .around = withLastApprovedContract,
}};

} // namespace
