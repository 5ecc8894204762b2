#pragma once

#include "payroll/system_fields/field_ids.h"
#include "worktime/tables/card_codes.h"

#include <algorithm>

// Each kind of leave that a pay list settles, with the fields for its hours, its days (in which agency
// workers are paid) and its pay. In the order in which the pay is added up.
struct SettledLeave {
    LeaveKind kind;
    int hours, days, pay;
};

inline constexpr SettledLeave settledLeave[] = {
    // clang-format off
    {rdUrlopWypoczynkowy, SysField::TDnUrlWyp, SysField::T_DnUrlWyp, SysField::TWynagUrlWyp},
    {rdUrlopOkoliczn, SysField::TDnUrlOkol, SysField::T_DnUrlOkol, SysField::TWynagUrlOkol},
    {rdUrlopOpNadDzieck, SysField::TDnUrlOpDziec, SysField::T_DnUrlOpDziec, SysField::TWynagUrlOpDziec},
    {rdNieobPlatna, SysField::TDnUrlNieobPlat, SysField::T_DnUrlNieobPlat, SysField::TWynagUrlNieobPlat},
    {rdNieobPoszukPracy, SysField::TDnUrlNieobPPracy, SysField::T_DnUrlNieobPPracy, SysField::TWynagUrlNieobPPracy},
    {rdNieobPlatnaEkwiw, SysField::TDnUrlNieobEkwiw, SysField::T_DnUrlNieobEkwiw, SysField::TWynagUrlNieobEkwiw},
    {rdUrlopSzkoleniowy, SysField::TDnUrlSzkol, SysField::T_DnUrlSzkol, SysField::TWynagUrlSzkol},
    {rdUrlopDodatkowy, SysField::TDnUrlDod, SysField::T_DnUrlDod, SysField::TWynagUrlDod},
    {rdUrlopRehabil, SysField::TDnUrlRehabil, SysField::T_DnUrlRehabil, SysField::TWynagUrlRehabil},
    {rdEkwiwUrl, SysField::TDnEkwiwUrl, SysField::T_DnEkwiwUrl, SysField::TEkwiwUrl},
    {rdEkwiwUrlDod, SysField::TDnEkwiwUrlDod, SysField::T_DnEkwiwUrlDod, SysField::TEkwiwUrlDod},
    // clang-format on
};

// An agency worker's leave lowers his pay by these days.
inline constexpr std::initializer_list<int> leaveDaysThatLowerPay = {
    SysField::T_DnUrlWyp,       SysField::T_DnUrlOkol,        SysField::T_DnUrlOpDziec,
    SysField::T_DnUrlNieobPlat, SysField::T_DnUrlNieobPPracy, SysField::T_DnUrlNieobEkwiw,
};

// Annual leave is settled together with rdUrlopWypChor.
constexpr int settledKind(int kind) { return kind == rdUrlopWypChor ? int(rdUrlopWypoczynkowy) : kind; }

// What claimed gives for a kind.
auto settledOf(LeaveKind kind, const auto &claimed) {
    const auto own = claimed(kind);
    return kind == rdUrlopWypoczynkowy ? own + claimed(rdUrlopWypChor) : own;
}

class TCompiler;
double payForSettledLeave(const TCompiler &compiler); // without the equivalents
// Such pay, or a top-up, without what earlier months were paid too much of it: that is taken back from all
// that the position pays.
double withoutOverpaid(TCompiler &compiler, int field, double pay);

// The one to which a field belongs.
constexpr const SettledLeave &leaveOfField(int id) {
    return *std::ranges::find_if(settledLeave, [id](const SettledLeave &leave) {
        return leave.hours == id || leave.days == id || leave.pay == id;
    });
}
