// What is written of the averages from which leave and its equivalent are paid. Keys that repeat, and values
// that stand under the key of another span, are what readers of explanations have always found there.

#include "payroll/explanations/explanation_groups.h"
#include "payroll/explanations/explanation_text.h"
#include "payroll/interpreter/source_data.h"

#include <QStringBuilder>

#include <algorithm>
#include <ranges>

using namespace Qt::StringLiterals;

namespace {

constexpr QStringView spanSuffixes[] = {u"3M", u"6M", u"12M", u"1K", u"2K", u"4K", u"3T", u"XM", u"3MA"};
static_assert(std::size(spanSuffixes) == averagedSpans);

// Whether any component enters the base by one of the span's three codes.
void writeCodesInUse(ExplanationText &text, QStringView key, const auto &inUse) {
    constexpr int firstCodes[] = {1, 6, 9, 12, 15, 18, 21, 24};
    for (const int code : firstCodes) {
        const bool of3Months = code == 1; // 2 is pay by contract
        const size_t first = size_t(code), second = first + (of3Months ? 2 : 1);
        text.flag(key % QString::number(code), inUse[first] || inUse[second] || inUse[second + 1]);
    }
}

// Of three months, with the colour of each: red when it was taken over from before the system.
void writeMonthsInColour(ExplanationText &text, QStringView key, QStringView suffix, const auto &average) {
    for (size_t i = 0; i < 3; ++i) {
        const QString month = key % QString::number(i + 1) % suffix;
        text.DWM(month + u'c', average.BO[i] ? u"255"_s : u"16711680"_s);
        text.month(month, average.spans[last3Months].MC[i]);
    }
}

void writeMonths(ExplanationText &text, QStringView key, QStringView suffix, const AverageOfSpan &span,
                 std::initializer_list<int> numbers) {
    for (const int number : numbers)
        text.month(key % QString::number(number) % suffix, span.MC[size_t(number - 1)]);
}

void writeEndsOfXMonths(ExplanationText &text, QStringView key, const AverageOfSpan &span) {
    const auto year = std::span(span.MC).first(12);
    const auto firstOf = [](auto &&months) {
        const auto found = std::ranges::find_if(months, [](int month) { return month >= 1; });
        return found == std::ranges::end(months) ? 0 : *found;
    };
    text.month(key % u"1XM"_s, firstOf(year));
    text.month(key % u"12XM"_s, firstOf(year | std::views::reverse));
}

void writeMonthsOfLeavePay(ExplanationText &text, const TUW &UW, AveragedSpan which) {
    const QStringView key = u"urlMC", suffix = spanSuffixes[which];
    const TUW::Span &span = UW.spans[which];
    switch (which) {
    case last3Months:
        return writeMonthsInColour(text, key, suffix, UW);
    case last6Months:
    case last2Quarters:
        return writeMonths(text, key, suffix, span, {1, 2, 3, 4, 5, 6});
    case last12Months:
    case last4Quarters:
        return writeMonths(text, key, suffix, span, {1, 12});
    case last3FourMonths:
        for (const int number : {1, 12}) {
            const int month = span.MC[size_t(number - 1)];
            text.month(key % QString::number(number) % suffix % (month < 1 ? u".Caption"_s : QString()),
                       month);
        }
        return;
    case lastXMonths:
        return writeEndsOfXMonths(text, key, span);
    default:
        return writeMonths(text, key, suffix, span, {1, 2, 3});
    }
}

void writeAmountsOfLeavePay(ExplanationText &text, const TUW::Span &span, AveragedSpan which) {
    const auto key = [&](QStringView name) -> QString { return u"url"_s % name % spanSuffixes[which]; };
    text.whole(key(u"DP"), span.DP);
    text.whole(key(u"NDP"), span.NDP);
    if (which != currentEmployments) {
        text.amount(key(u"A1"), span.A1);
        text.amount(key(u"SRA1"), span.SRA1);
    }
    text.amount(key(u"A3"), span.A3);
    text.amount(key(u"SRA3"), span.SRA3);
    if (which != currentEmployments) {
        text.amount(key(u"A4"), span.A4);
        text.amount(key(u"SRA4"), span.SRA4);
    }
    text.amount(key(which >= lastXMonths ? u"SR_" : u"SR"), span.SR);
}

double decisive(double ofEarlierMonths, double ofCurrentMonth) {
    return ofEarlierMonths > 0 ? ofEarlierMonths : ofCurrentMonth;
}

} // namespace

void explainLeavePay(ExplanationText &text, const TSourceData &Source) {
    const TUW &UW = Source.UW;
    writeCodesInUse(text, u"urlWPU", Source.WPU);
    text.month(u"urlAKTM"_s, UW.AKTM);
    text.whole(u"urlDP3MBO"_s, UW.spans[last3Months].DPBO);
    text.amount(u"urlA13MBO"_s, UW.spans[last3Months].A1BO);
    text.whole(u"urlNDP"_s, UW.NDP);
    text.amount(u"urlA2AM"_s, UW.A2AM);
    text.amount(u"urlSRA2"_s, UW.SRA2);
    text.amount(u"urlAG"_s, UW.AG);
    for (int which = 0; which < averagedSpans; ++which) {
        writeMonthsOfLeavePay(text, UW, AveragedSpan(which));
        writeAmountsOfLeavePay(text, UW.spans[size_t(which)], AveragedSpan(which));
    }
    text.amount(u"urlSRXM"_s, UW.SRXM);
    text.amount(u"urlSRAM"_s, UW.SRAM);
    text.amount(u"urlSRUW"_s, decisive(UW.SRXM, UW.SRAM));
}

void explainLeavePayOfCurrentMonth(ExplanationText &text, const TSourceData &Source) {
    const TUWPoz &UWPoz = Source.UWPoz;
    text.month(u"urlpozAKTM"_s, UWPoz.AKTM);
    text.whole(u"urlpozDP3MBO"_s, UWPoz.DP3MBO);
    text.amount(u"urlpozA13MBO"_s, UWPoz.A13MBO);
    text.whole(u"urlpozNDP"_s, UWPoz.NDP);
    text.whole(u"urlpozDP"_s, UWPoz.DP);
    constexpr std::pair<QStringView, double TUWPoz::*> amounts[] = {
        {u"A2AM", &TUWPoz::A2AM},     {u"SRA2", &TUWPoz::SRA2}, {u"A13M", &TUWPoz::A13M},
        {u"SRA13M", &TUWPoz::SRA13M}, {u"A33M", &TUWPoz::A33M}, {u"SRA33M", &TUWPoz::SRA33M},
        {u"AG", &TUWPoz::AG},         {u"SRXM", &TUWPoz::SRXM}, {u"SRAM", &TUWPoz::SRAM},
    };
    for (const auto &[name, value] : amounts)
        text.amount(u"urlpoz"_s % name, UWPoz.*value);
    text.amount(u"urlpozSRUW"_s, decisive(UWPoz.SRXM, UWPoz.SRAM));
}

void explainTemporaryWork(ExplanationText &text, const TSourceData &Source) {
    for (size_t i = 0; i < Source.UWT.months.size(); ++i) {
        const TUWT::Month &month = Source.UWT.months[i];
        if (month.Y <= 0)
            continue;
        const auto key = [&](QStringView name) -> QString { return u"tmpUWT"_s % name % QString::number(i + 1); };
        text.number(key(u"Y"), month.Y);
        text.number(key(u"M"), month.M);
        text.number(key(u"DP"), month.DP);
        text.number(key(u"GP"), month.GP);
        text.hundredths(key(u"A11"), month.A11);
        text.hundredths(key(u"A12"), month.A12);
    }
}

// --- The equivalent for unused leave

namespace {

void writeMonthsOfEquivalent(ExplanationText &text, const TEU &EU, AveragedSpan which) {
    const QStringView key = u"ekwMC", suffix = spanSuffixes[which];
    const TEU::Span &span = EU.spans[which];
    switch (which) {
    case last3Months:
        return writeMonthsInColour(text, key, {}, EU);
    case last6Months:
        for (const int number : {1, 6})
            if (span.MC[size_t(number - 1)] > 0)
                writeMonths(text, key, suffix, span, {number});
        return;
    case last12Months:
        text.month(u"ekwMC16M"_s, span.MC.front());
        return text.month(u"ekwMC66M"_s, span.MC[11]);
    case last2Quarters:
        return writeMonths(text, key, suffix, span, {1, 6});
    case last4Quarters:
    case last3FourMonths:
        return writeMonths(text, key, suffix, span, {1, 12});
    case lastXMonths:
        return writeEndsOfXMonths(text, key, span);
    default:
        return writeMonths(text, key, suffix, span, {1, 2, 3});
    }
}

void writeAmountsOfEquivalent(ExplanationText &text, const TEU::Span &span, AveragedSpan which) {
    constexpr QStringView wageMonth[] = {u"", u"6", u"12", u"1", u"2", u"4", u"3t", u"XM", u""};
    const QString ofSpan = spanSuffixes[which].toString(), ofMonth = wageMonth[which].toString();
    const QString rateOfMonth = which == last3Months          ? u"3"_s
                                : which == currentEmployments ? ofSpan
                                                              : ofMonth;
    if (which != currentEmployments) {
        text.amount(u"ekwA1AM"_s + ofMonth, span.A1AM);
        text.amount(u"ekwA1"_s + ofSpan, span.A1);
    }
    text.amount(u"ekwA3AM"_s + ofMonth, span.A3AM);
    text.amount(u"ekwA3"_s + ofSpan, span.A3);
    text.whole(u"ekwDP"_s + ofSpan, span.DP);
    text.amount(u"ekwSDAM"_s + rateOfMonth, span.SDAM);
    text.amount(u"ekwSD"_s + ofSpan, span.SD);
    text.whole(u"ekwNDP"_s + ofSpan, span.NDP);
    text.amount(u"ekwSRNDP"_s + ofSpan, span.SRNDP);
    text.amount(u"ekwS"_s + ofSpan, span.S);
}

} // namespace

void explainLeaveEquivalent(ExplanationText &text, const TSourceData &Source) {
    const TEU &EU = Source.EU;
    writeCodesInUse(text, u"ekwWPE", Source.WPE);
    text.month(u"ekwAKTM"_s, EU.AKTM);
    text.amount(u"ekwGD"_s, EU.GD);
    text.whole(u"ekwDP3MBO"_s, EU.spans[last3Months].DPBO);
    text.amount(u"ekwA13MBO"_s, EU.spans[last3Months].A1BO);
    text.amount(u"ekwA2AM"_s, EU.A2AM);
    text.amount(u"ekwAG"_s, EU.AG);
    text.whole(u"ekwDP"_s, EU.DP);
    text.whole(u"ekwNDP"_s, EU.NDP);
    for (int which = 0; which < averagedSpans; ++which) {
        TEU::Span span = EU.spans[size_t(which)];
        if (which == lastXMonths)
            span.S = EU.spans[last3FourMonths].S;
        writeMonthsOfEquivalent(text, EU, AveragedSpan(which));
        writeAmountsOfEquivalent(text, span, AveragedSpan(which));
    }
    TEU::Span again = EU.spans[lastXMonths];
    again.A1AM = EU.spans[last4Quarters].A1AM;
    again.A3AM = EU.spans[last4Quarters].A3AM;
    again.SDAM = EU.spans[last4Quarters].SDAM;
    writeAmountsOfEquivalent(text, again, lastXMonths);
    text.amount(u"ekwWSP"_s, EU.WSP);
    text.amount(u"ekwSDEK"_s, EU.SDEK);
}
