#include "benefits/benefit_base/month_explanation.h"

#include "platform/system/format_number.h"

using namespace Qt::StringLiterals;

QString explanationOf(const MonthTime &time, const PayOfMonth &pay, const CountedPay &counted,
                      const BaseCodes &codes, double inBase) {
    QString text;
    const auto add = [&text](QStringView key, const auto &value) { text += u"%1=%2|"_s.arg(key).arg(value); };
    const auto addAmounts = [&](std::initializer_list<std::pair<QStringView, double>> amounts) {
        for (const auto &[key, amount] : amounts)
            add(key, formatAmount(amount));
    };
    const auto addLine = [&](CertificateLine::Code line, QStringView key, double amount) {
        if (codes.Z3[size_t(line)])
            add(key, formatAmount(amount));
    };

    for (const auto &[key, days] :
         {std::pair(u"NDP", time.N), std::pair(u"DP", time.DP), std::pair(u"DU", time.DU),
          std::pair(u"DNN", time.DNN), std::pair(u"DPU", time.DPU())})
        add(key, days);
    if (pay.isPosted) {
        addAmounts({{u"A1", counted.A1}});
    } else {
        addAmounts({{u"A2", counted.A2},
                    {u"A3", counted.A3},
                    {u"A3U", counted.A3U},
                    {u"A7", counted.A7},
                    {u"A7U", counted.A7U},
                    {u"A1", counted.A1},
                    {u"A4", counted.A4},
                    {u"A4P", counted.A4P},
                    {u"A4UP", counted.A4UP},
                    {u"A1234", counted.A1234}});
        addLine(CertificateLine::line6, u"Z36", pay.Z36);
        addLine(CertificateLine::line6Supplemented, u"Z36U", pay.Z36U);
        addLine(CertificateLine::line7, u"Z37", pay.Z37);
    }
    addLine(CertificateLine::line8, u"Z38", pay.Z38);
    addAmounts({{u"PSZ", pay.contributionPercent}, {u"PODST_CHOR", inBase}});
    return text;
}
