#include "documents/earnings_certificate/certificate_options.h"

#include "documents/print_options.h"
#include "foundation/main_var.h"

namespace {

#define OPTION(name)                                                                                         \
    { u"" #name, &CertificateOptions::name }
constexpr PrintOption<CertificateOptions> options[] = {
    OPTION(certMonthFrom),
    OPTION(certYearFrom),
    OPTION(certMonthTo),
    OPTION(certYearTo),
    OPTION(certPrintPayTerms),
    OPTION(certPrintCivilContracts),
    OPTION(certPrintContractText),
    OPTION(certPrintEarnings),
    OPTION(certEarningsTable),
    OPTION(certDateBasis),
    OPTION(certRegisterFrom),
    OPTION(certRegisterTo),
    OPTION(certSelectedListsOnly),
    OPTION(certAllEmployments),
    OPTION(certPrintSickLeave),
    OPTION(certPrintAbsences),
    OPTION(certRemarks),
    OPTION(certPrintPurpose),
    OPTION(certPurpose),
    OPTION(certPrintGarnishments),
    OPTION(certHideGarnishmentAmounts),
    OPTION(certPrintPesel),
};
#undef OPTION

} // namespace

CountedLists CertificateOptions::lists() const {
    return {.monthFrom = certMonthFrom,
            .yearFrom = certYearFrom,
            .monthTo = certMonthTo,
            .yearTo = certYearTo,
            .basis = certDateBasis,
            .registerFrom = certRegisterFrom,
            .registerTo = certRegisterTo,
            .selectedOnly = certSelectedListsOnly};
}

CertificateOptions certificateOptions() {
    CertificateOptions taken;
    const DateParts today = decodeDate(MainVar::mainCurDate);
    taken.certYearFrom = taken.certYearTo = today.year;
    taken.certMonthTo = today.month;
    readPrintOptions(taken, options);
    taken.lists().check();
    return taken;
}
