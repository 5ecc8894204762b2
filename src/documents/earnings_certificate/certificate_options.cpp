#include "documents/earnings_certificate/certificate_options.h"

#include "foundation/main_var.h"
#include "main/data.h"
#include "platform/system/exception.h"

#include <map>
#include <variant>

using namespace Qt::StringLiterals;

namespace {

struct Option {
    QStringView name;
    std::variant<int CertificateOptions::*, bool CertificateOptions::*, QString CertificateOptions::*> field;
};

#define OPTION(name)                                                                                         \
    { u"" #name, &CertificateOptions::name }
constexpr Option options[] = {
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

std::map<QString, Variant> chosen;

template <typename... Functions>
struct Overloaded : Functions... {
    using Functions::operator()...;
};

void take(CertificateOptions &taken, const Option &option) {
    const QString section = u"Zaświadczenie"_s, name = option.name.toString();
    const auto set = chosen.find(name);
    const bool isSet = set != chosen.end();
    std::visit(Overloaded{[&](int CertificateOptions::*field) {
                              taken.*field = isSet ? set->second.toInt()
                                                   : DM->ReadUserIniInt(section, name, taken.*field);
                          },
                          [&](bool CertificateOptions::*field) {
                              taken.*field = isSet ? set->second.toBool()
                                                   : DM->ReadUserIniBool(section, name, taken.*field);
                          },
                          [&](QString CertificateOptions::*field) {
                              taken.*field = isSet ? set->second.toString()
                                                   : DM->ReadUserIniString(section, name, taken.*field);
                          }},
               option.field);
}

} // namespace

DayRange CertificateOptions::period() const {
    return wholeMonths(certMonthFrom, certYearFrom, certMonthTo, certYearTo);
}

void setCertificateOption(const QString &name, const Variant &value) {
    if (std::ranges::find(options, name, &Option::name) == std::end(options))
        throw Exception(u"Nieznana opcja zaświadczenia: %1"_s.arg(name));
    if (value.isNull())
        chosen.erase(name);
    else
        chosen[name] = value;
}

CertificateOptions certificateOptions() {
    CertificateOptions taken;
    const DateParts today = decodeDate(MainVar::mainCurDate);
    taken.certYearFrom = taken.certYearTo = today.year;
    taken.certMonthTo = today.month;
    for (const Option &option : options)
        take(taken, option);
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
