/*
 * Decides from contract dates whether somebody is, was or never was employed, and words the
 * result. The two functions over periods yield an Employed value each, and employmentSentence
 * combines them. Nothing here reads tables or the clock: the caller supplies the dates.
 */
#include "documents/earnings_certificate/employment_sentence.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/lib_general.h"

#include <algorithm>

using namespace Qt::StringLiterals;

EmploymentSentence employmentSentence(Employed underContract, Employed underCivilContract, bool isMan,
                                      const QString &when) {
    // Of a woman.
    static constexpr QStringView sentences[3][3] = {
        {u"jest zatrudniona na podstawie umowy o pracę oraz umów cywilnoprawnych",
         u"jest zatrudniona na podstawie umowy o pracę oraz była zatrudniona na podstawie umów "
         u"cywilnoprawnych",
         u"jest zatrudniona na podstawie umowy o pracę"},
        {u"była zatrudniona na podstawie umowy o pracę oraz jest zatrudniona na podstawie umów "
         u"cywilnoprawnych",
         u"była zatrudniona na podstawie umowy o pracę oraz umów cywilnoprawnych",
         u"była zatrudniona na podstawie umowy o pracę"},
        {u"jest zatrudniona na podstawie umów cywilnoprawnych",
         u"była zatrudniona na podstawie umów cywilnoprawnych"},
    };
    // The table has no text for this pair, so it must be caught before the lookup.
    if (underContract == Employed::never && underCivilContract == Employed::never)
        Lib::RaiseException(u"Nie znaleziono żadnych umów dla tego pracownika"_s + when);
    // Rows and columns follow the order of the enum: now, earlier, never. Reordering it would pick
    // wrong sentences.
    QString text = sentences[int(underContract)][int(underCivilContract)].toString();
    // Turns "była zatrudniona" into "był zatrudniony"; "jest" serves both.
    if (isMan)
        text.replace(u"była"_s, u"był"_s).replace(u"zatrudniona"_s, u"zatrudniony"_s);
    return {text, underContract == Employed::now || underCivilContract == Employed::now};
}

Employed employedUnderContracts(std::span<const WorkPeriod> contracts, TDateTime today) {
    if (contracts.empty() || contracts.front().from > today) // nobody was employed before he begins
        return Employed::never;
    // With contracts from January to March and from June on, a day in April still counts as now.
    return DateInPeriod(today, contracts.front().from, contracts.back().to) ? Employed::now
                                                                            : Employed::earlier;
}

Employed employedUnderCivilContracts(std::span<const WorkPeriod> contracts, TDateTime begunBy,
                                     TDateTime today) {
    Employed result = Employed::never;
    for (const WorkPeriod &contract : contracts) {
        // A contract from 10 April is passed over when begunBy is 31 March.
        if (!CommonPeriods(contract.from, contract.to, 0, begunBy))
            continue;
        // One contract in force today outweighs all ended ones, so the search can stop.
        if (DateInPeriod(today, contract.from, contract.to))
            return Employed::now;
        result = Employed::earlier;
    }
    return result;
}
