#include "worktime/cards/day_predicates.h"

#include "worktime/tables/day_codes.h"

namespace {

// By LeaveKind. An equivalent is paid for days that were worked.
constexpr DayCode codesOfLeave[] = {kpUrlopWyp, kpUrlopOkol, kpUrlopNDzieck, kpUrlopDod,
                                    kpNieobPl,  kpUrlopChor, kpDniPracy,     kpUrlopSzkol,
                                    kpDniPracy, kpNieobPl,   kpUrlopRehabil, kpNieobPl};

// By R_NIEOB of the benefit card.
constexpr DayCode codesOfSickness[] = {
    kpChorobowe,     // 0
    kpChor100,       // 1
    kpChorWyp,       // 2
    kpRehabil,       // 3
    kpRehabilWyp,    // 4
    kpOpiekaNDzieck, // 5
    kpOpiekaInne,    // 6
    kpMacierzynski,  // 7
    kpChoroboweSzp,  // 8
    kpChoroboweNiep, // 9
    kpRehabil,       // 10
    kpMacierzynski,  // 11
    kpChoroboweNiep, // 12
    kpMacierzynski,  // 13
    kpMacierzynski,  // 14
    kpMacierzynski,  // 15
    kpMacierzynski,  // 16
    kpMacierzynski,  // 17
    kpChorobowe,     // 18
    kpMacierzynski,  // 19
    kpChorobowe,     // 20
    kpOpiekaNDzieck, // 21
};

int dayCodeAt(std::span<const DayCode> codes, int kind) {
    return kind >= 0 && kind < std::ssize(codes) ? codes[size_t(kind)] : kpNominalne;
}

QString textOfDayCode(tables::List<tables::Code> texts, int code) {
    int place = 0;
    for (const tables::Code &text : texts) {
        if (code == (text.value == tables::Code::byPosition ? place : text.value))
            return text.text.toString();
        ++place;
    }
    return {};
}

} // namespace

int TranslateUrlToKp(int IUrl) { return dayCodeAt(codesOfLeave, IUrl); }

int TranslateChorToKp(int IChor) { return dayCodeAt(codesOfSickness, IChor); }

DayCodeTexts rodzaj_dnia(int code) {
    const bool ofFather = code == kpMacierzynski && maternityDaysAreAFathers;
    return {ofFather ? QStringLiteral("Ojcowski") : textOfDayCode(tables::dayNames, code),
            textOfDayCode(tables::dayAbbreviations, code)};
}
