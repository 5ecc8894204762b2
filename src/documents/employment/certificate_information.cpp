// The note that goes with a certificate of work: how long the firm keeps the documentation of the employment,
// and until when the employee can have it.

#include "documents/catalogue/built_in_document.h"
#include "hr/registers/approval_stamp.h"
#include "personnel/detail_rows.h"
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

// The terms that held to the end tell how the employment ended. Planned ones may never come into force.
void goToTermsAt(TDateTime end) {
    RADOTable &contracts = *PDM->UmPracaT;
    if (end == 0 || contracts.Editing())
        return;
    const auto applies = [end](const DetailRows::Row &terms) {
        return terms[u"Status"].toInt() == statusApproved &&
               (terms[u"OkresOd"].toDateTime() <= end || terms[u"OkresDo"].toDateTime() == end);
    };
    const DetailRows rows(contracts, byConclusion);
    const int chosen = contracts[u"X_I"].AsInteger();
    const auto *row = rows.first([&](const auto &terms) { return terms[u"X_I"].toInt() == chosen; });
    if (row && applies(*row))
        return;
    if (const auto *last = rows.last(applies))
        contracts.Locate(u"X_I"_s, (*last)[u"X_I"]);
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
            const TDateTime end = PDM->UmPracaT[u"Data_zakonczenia_pracy"].AsDateTime();
            setStorage(document, end);
            goToTermsAt(end);
        },
}};

} // namespace
