/*
 * Works out which benefit a kind of absence earns, from the card's dates and the history of the
 * cards before it. The two entry points differ in who pays; each settles for itself the kinds
 * whose rate depends on the payer, the dates or the earlier days, and leaves the rest to one
 * shared table. SameRN stands apart and only judges whether two absences join. Nothing is stored
 * and no database is read, so equal arguments give equal answers.
 */
#include "benefits/sickness/benefit_kinds.h"

#include "foundation/law.h"

namespace {

constexpr int daysAt90 = 90, hospitalDaysAt80 = 33;

// Those that earn the same whoever pays, and whatever was before.
int benefitOfOthers(int R_NIEOB) {
    // A code without a case isn't refused but ends as the employer's sick pay at 80 %, so a new
    // kind of absence needs a case here or in both callers.
    switch (R_NIEOB) {
    case BenefitAbsence::rehabilitationAfterAccident:
        return BenefitKind::rehabilitationAfterAccident;
    case BenefitAbsence::rehabilitation100:
        return BenefitKind::rehabilitation100;
    case BenefitAbsence::childCare:
    case BenefitAbsence::furtherChildCare:
        return BenefitKind::childCare;
    case BenefitAbsence::familyCare:
        return BenefitKind::familyCare;
    case BenefitAbsence::maternity:
    case BenefitAbsence::paternity:
    case BenefitAbsence::furtherMaternity:
    case BenefitAbsence::parental100:
        return BenefitKind::maternity100;
    case BenefitAbsence::maternity80:
    case BenefitAbsence::parental80:
    case BenefitAbsence::furtherMaternity80:
        return BenefitKind::maternity80;
    case BenefitAbsence::parental60:
        return BenefitKind::maternity60;
    case BenefitAbsence::otherUnpaid:
    case BenefitAbsence::withoutEntitlement:
        return BenefitKind::unpaid;
    case BenefitAbsence::abroad:
        return BenefitKind::abroad;
    case BenefitAbsence::accidentAbroad:
        return BenefitKind::accidentAbroad;
    default:
        return BenefitKind::sickPay80;
    }
}

int accidentPay(int daysPaidByEmployer) {
    constexpr int whileEmployerPaidAccidents = 35;
    // The number is compared for equality, not as a limit: 0 gives ordinary sick pay, exactly 35
    // the employer's accident pay, and another number such as 33 the accident benefit.
    if (daysPaidByEmployer == 0)
        return BenefitKind::sickPay80;
    return daysPaidByEmployer == whileEmployerPaidAccidents ? BenefitKind::sickPayForAccident
                                                            : BenefitKind::accident;
}

int hospitalPay(int lastBenefit, TDateTime start) {
    // Tested before the date, so a run at 70 % stays there even when this card starts after
    // hospitalAt80From.
    if (lastBenefit == BenefitKind::sickness70)
        return BenefitKind::sickness70;
    // A gap before the card arrives here as none, and so leads back to the employer's pay.
    if (lastBenefit != BenefitKind::sickness80 && lastBenefit != BenefitKind::sickness100)
        return BenefitKind::sickPay80;
    return start < hospitalAt80From ? BenefitKind::sickness70 : BenefitKind::sickness80;
}

} // namespace

int RIPFromRN(int R_NIEOB, TDateTime start, TDateTime OKRES_OD, const BenefitHistory &before) {
    // A LastDateDo of 0 means that there is no earlier card. After a card that ended on the 10th,
    // a start on the 11th continues it; one on the 12th doesn't, and the earlier benefit is then
    // ignored.
    const bool continues = before.LastDateDo != 0 && start == before.LastDateDo + 1;
    const int last = continues ? before.LastRIP_ZASILKU : int(BenefitKind::none);
    switch (R_NIEOB) {
    case BenefitAbsence::sickness:
        return isOneOf(last, {BenefitKind::sickness80, BenefitKind::sickness100, BenefitKind::sickness70})
                   ? BenefitKind::sickness80
                   : BenefitKind::sickPay80;
    case BenefitAbsence::sickness100:
        return isOneOf(last, {BenefitKind::sickness80, BenefitKind::sickness100}) ? BenefitKind::sickness100
                                                                                  : BenefitKind::sickPay100;
    case BenefitAbsence::accident:
        return accidentPay(before.DNI_ZUS);
    case BenefitAbsence::rehabilitation:
        // The days count whether or not the cards adjoin: 89 earlier ones still earn 90 %, 90 earn
        // 75 %. The date is that of the whole card, not of the part that begins at start.
        return OKRES_OD >= benefitsOf2005From && before.DniRehabilit < daysAt90
                   ? BenefitKind::rehabilitation90
                   : BenefitKind::rehabilitation75;
    case BenefitAbsence::hospital:
        return hospitalPay(last, start);
    default:
        return benefitOfOthers(R_NIEOB);
    }
}

int RIPFromRNZas(int R_NIEOB, TDateTime OKRES_OD, const BenefitHistory &before) {
    switch (R_NIEOB) {
    case BenefitAbsence::sickness:
        return BenefitKind::sickness80;
    case BenefitAbsence::sickness100:
        return BenefitKind::sickness100;
    case BenefitAbsence::accident:
        return BenefitKind::accident;
    case BenefitAbsence::rehabilitation:
        return OKRES_OD >= benefitsOf2005From ? BenefitKind::rehabilitation90 : BenefitKind::rehabilitation75;
    case BenefitAbsence::hospital: {
        // The count is of days already used, so 32 still leave room for the 80 % and 33 don't.
        const bool earned =
            before.Prac50 && OKRES_OD >= hospitalAt80After50From && before.DniWynSzpChor < hospitalDaysAt80;
        const bool goesOn = before.LastDateDo != 0 && OKRES_OD == before.LastDateDo + 1;
        // An adjoining card is judged by the first day of its run. If that lies before
        // hospitalAt80From, the card stays at 70 % although it begins later itself, unless the
        // rule above has earned it more.
        const bool byLaw = (goesOn ? before.CiaglyDateOd : OKRES_OD) >= hospitalAt80From;
        return earned || byLaw ? BenefitKind::sickness80 : BenefitKind::sickness70;
    }
    default:
        return benefitOfOthers(R_NIEOB);
    }
}

bool SameRN(int earlier, int later, TDateTime OKRES_OD) {
    // From this day on the later kind no longer matters.
    if (OKRES_OD >= anyAbsenceContinuesFrom)
        return earlier != BenefitAbsence::withoutEntitlement;
    if (isOrdinarySickness(earlier))
        return isOrdinarySickness(later);
    // Under the older rule other kinds must match exactly: hospital after sickness continues it,
    // as decided above, but sickness100 after sickness doesn't.
    return earlier == later && earlier >= 0 && earlier <= BenefitAbsence::furtherChildCare &&
           !isOneOf(earlier, {BenefitAbsence::otherUnpaid, BenefitAbsence::withoutEntitlement,
                              BenefitAbsence::abroad, BenefitAbsence::accidentAbroad});
}
