// The note that goes with a certificate of work: how long the firm keeps the documentation of the employment,
// and until when the employee can have it.

#include "documents/catalogue/built_in_document.h"
#include "documents/contracts/last_contract.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int yearsOfStorage = 10;

// Nothing is promised for an employment that goes on.
void setStorage(BuiltInDocument &document, TDateTime end) {
    const int year = decodeDate(end).year;
    const auto date = [&](int years, int month, int day) {
        return end == 0 ? 0 : encodeDate(year + years, month, day);
    };
    document.setDate(u"#DataZakonczeniaSP#", end);
    document.setDate(u"#DataPrzechowywaniaOd#", date(1, 1, 1));
    document.setDate(u"#DataPrzechowywaniaDo#", date(yearsOfStorage, 12, 31));
    document.setDate(u"#DataOdbioru#", date(yearsOfStorage + 1, 1, 31));
}

const DocumentContent::Registration certificateInformation{{
    .document = 74,
    .tags = {{u"#DataPrzechowywaniaOd#"},
             {u"#DataPrzechowywaniaDo#"},
             {u"#DataOdbioru#"},
             {u"#DataZakonczeniaSP#"}},
    .prepare =
        [](BuiltInDocument &document) {
            goToEmployeeOf(*PDM->UmPracaT);
            setStorage(document, PDM->UmPracaT[u"Data_zakonczenia_pracy"].AsDateTime());
        },
    .around = withLastApprovedContract,
}};

} // namespace
