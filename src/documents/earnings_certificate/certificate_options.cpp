#include "documents/earnings_certificate/certificate_options.h"

#include "documents/print_options.h"
#include "foundation/main_var.h"
#include "platform/system/exception.h"

using namespace Qt::StringLiterals;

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

DayRange CertificateOptions::period() const {
    return wholeMonths(certMonthFrom, certYearFrom, certMonthTo, certYearTo);
}

CertificateOptions certificateOptions() {
    CertificateOptions taken;
    const DateParts today = decodeDate(MainVar::mainCurDate);
    taken.certYearFrom = taken.certYearTo = today.year;
    taken.certMonthTo = today.month;
    readPrintOptions(taken, options);
    const auto isMonth = [](int month) { return month >= 1 && month <= 12; };
    if (!isMonth(taken.certMonthFrom) || !isMonth(taken.certMonthTo))
        throw Exception(u"Zaświadczenie: miesiąc spoza zakresu 1-12"_s);
    if (taken.months() < 1)
        throw Exception(u"Zaświadczenie: koniec okresu wypada przed jego początkiem"_s);
    if (taken.certDateBasis < CertificateOptions::byPayment ||
        taken.certDateBasis > CertificateOptions::byCard)
        throw Exception(
            u"Zaświadczenie: nieznany sposób zaliczania list płac (%1)"_s.arg(taken.certDateBasis));
    return taken;
}
