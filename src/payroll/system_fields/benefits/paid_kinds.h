#pragma once

#include "benefits/sickness/benefit_codes.h"
#include "payroll/system_fields/field_ids.h"

// The fields by which a pay list pays benefit cards, and which kinds of benefit each takes.
struct PaidKinds {
    int days, amount;
    std::initializer_list<int> kinds;
};

inline constexpr PaidKinds paidKinds[] = {
    // clang-format off
    {SysField::TDnWynagChorZakl, SysField::TWynagChorZakl, {BenefitKind::sickPay80, BenefitKind::sickPay100}},
    {SysField::TDnWynagChorZaklWyp, SysField::TWynagChorZaklWyp, {BenefitKind::sickPayForAccident}},
    {SysField::TDnWynagChorZagr, SysField::TWynagChorZagr, {BenefitKind::abroad}},
    {SysField::TDnZasChorZUS, SysField::TZasChorZUS, {BenefitKind::sickness80, BenefitKind::sickness100, BenefitKind::sickness70}},
    {SysField::TDnZasChorZUSWyp, SysField::TZasChorZUSWyp, {BenefitKind::accident}},
    {SysField::TDnSwiadReh, SysField::TSwiadReh, {BenefitKind::rehabilitation75, BenefitKind::rehabilitation90, BenefitKind::rehabilitation100}},
    {SysField::TDnSwiadRehWyp, SysField::TSwiadRehWyp, {BenefitKind::rehabilitationAfterAccident}},
    {SysField::TDnZasOpDziec, SysField::TZasOpDziec, {BenefitKind::childCare}},
    {SysField::TDnZasOpInne, SysField::TZasOpInne, {BenefitKind::familyCare}},
    {SysField::TDnZasMac, SysField::TZasMac, {BenefitKind::maternity100, BenefitKind::maternity80, BenefitKind::maternity60}},
    // clang-format on
};
