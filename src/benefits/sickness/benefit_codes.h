#pragma once

#include <algorithm>
#include <array>
#include <initializer_list>

// What a benefit card says of an absence. The texts stand with its table.

namespace BenefitAbsence { // R_NIEOB
enum Code : int {
    sickness = 0,
    sickness100 = 1,
    accident = 2,
    rehabilitation = 3,
    rehabilitationAfterAccident = 4,
    childCare = 5,
    familyCare = 6,
    maternity = 7,
    hospital = 8,
    otherUnpaid = 9,
    rehabilitation100 = 10,
    paternity = 11,
    withoutEntitlement = 12,
    maternity80 = 13,
    parental60 = 14,
    parental80 = 15,
    furtherMaternity = 16,
    furtherMaternity80 = 17,
    abroad = 18,
    parental100 = 19,
    accidentAbroad = 20,
    furtherChildCare = 21,
};
} // namespace BenefitAbsence

namespace BenefitKind { // RIP_ZASILKU
enum Code : int {
    none = -1,
    sickPay80 = 0,
    sickPay100 = 1,
    sickPayForAccident = 2,
    sickness80 = 3,
    sickness100 = 4,
    accident = 5,
    rehabilitation90 = 6,
    rehabilitationAfterAccident = 7,
    childCare = 8,
    familyCare = 9,
    maternity100 = 10,
    sickness70 = 11,
    unpaid = 12,
    rehabilitation75 = 13,
    rehabilitation100 = 14,
    maternity60 = 15,
    maternity80 = 16,
    abroad = 17,
    accidentAbroad = 18,
};
} // namespace BenefitKind

constexpr bool isOneOf(int code, std::initializer_list<int> codes) {
    return std::ranges::find(codes, code) != codes.end();
}

// The employer pays the first days of a year, the insurer all others.
constexpr bool isPaidByEmployer(int benefitKind) {
    return benefitKind >= BenefitKind::sickPay80 && benefitKind <= BenefitKind::sickPayForAccident;
}
// What the days before a card decide: who pays it, and whether rehabilitation still earns its first rate.
constexpr int stageOf(int benefitKind) {
    return isPaidByEmployer(benefitKind) ? int(BenefitKind::sickPay80)
           : isOneOf(benefitKind, {BenefitKind::unpaid, BenefitKind::rehabilitation75})
               ? benefitKind
               : int(BenefitKind::none);
}
constexpr bool isMaternityBenefit(int benefitKind) {
    return isOneOf(benefitKind,
                   {BenefitKind::maternity100, BenefitKind::maternity80, BenefitKind::maternity60});
}
constexpr bool isMaternityOrUnpaid(int benefitKind) {
    return benefitKind == BenefitKind::unpaid || isMaternityBenefit(benefitKind);
}

// Incapacity by illness, and with the rehabilitation that follows it: what the limits of 182 and of 270 days
// count.
constexpr bool isSickness(int absenceKind) {
    return isOneOf(absenceKind, {BenefitAbsence::sickness, BenefitAbsence::hospital,
                                 BenefitAbsence::sickness100, BenefitAbsence::accident});
}
constexpr bool isRehabilitation(int absenceKind) {
    return isOneOf(absenceKind, {BenefitAbsence::rehabilitation, BenefitAbsence::rehabilitationAfterAccident,
                                 BenefitAbsence::rehabilitation100});
}
constexpr bool isIncapacity(int absenceKind) {
    return isSickness(absenceKind) || isRehabilitation(absenceKind);
}
// In hospital or not, paid at 80 %.
constexpr bool isOrdinarySickness(int absenceKind) {
    return isOneOf(absenceKind, {BenefitAbsence::sickness, BenefitAbsence::hospital});
}

constexpr bool isParental(int absenceKind) {
    return isOneOf(absenceKind,
                   {BenefitAbsence::parental60, BenefitAbsence::parental80, BenefitAbsence::parental100});
}
constexpr bool isMaternityOrParental(int absenceKind) {
    return isParental(absenceKind) ||
           isOneOf(absenceKind, {BenefitAbsence::maternity, BenefitAbsence::maternity80,
                                 BenefitAbsence::furtherMaternity, BenefitAbsence::furtherMaternity80});
}
constexpr bool isForBirth(int absenceKind) { // the other parent's leave too
    return absenceKind == BenefitAbsence::paternity || isMaternityOrParental(absenceKind);
}
constexpr bool isAbroad(int absenceKind) {
    return isOneOf(absenceKind, {BenefitAbsence::abroad, BenefitAbsence::accidentAbroad});
}
