#pragma once

#include "payroll/interpreter/source_data.h"
#include "payroll/sums/position_sums.h"
#include "worktime/cards/contract_days.h"

#include <memory>
#include <optional>
#include <vector>

struct CountedMonths;
struct LeaveOpeningBalance;
struct ReferencePeriod;
struct TSklBuffer;

// The pay that enters the base of leave pay (kodWPU) or of the equivalent (kodWPE), by the code with which a
// component enters it. A code that no component has gives 0 without a question.
class LeaveBase {
public:
    // mode limits contract amounts and today's rates to some components.
    LeaveBase(const TSourceData &source, kodOps kod, ssklOps mode);

    bool has(int code) const;
    bool hasAnyOf(const ReferencePeriod &period) const;
    // Null unless it holds months of this period.
    const LeaveOpeningBalance *balanceFor(const ReferencePeriod &period,
                                          const LeaveOpeningBalance &balance) const;

    // Over the employment's pay lists. Without days: 0.
    double computed(int code, const std::optional<DayRange> &days, ssklOps among = ssklWszystkie) const;
    double nominal(int code, const std::optional<DayRange> &days) const;
    double atCurrentRates(int code, const CountedMonths &months, const LeaveOpeningBalance &balance) const;
    // Where the wage month alone counts, its pay by the hour is worth the rate of the days that count. Among
    // piecework it counts as it was paid.
    double ofWageMonth(int code) const;
    // Over the pay lists of all the employee's employments.
    double ofEmployee(int code, const DayRange &days) const;

    double monthlyOfContract(int code, const DayRange &days) const { return ofContract(code, monthly, days); }
    double hourlyOfContract(int code, const DayRange &days) const { return ofContract(code, hourly, days); }

private:
    enum Kinds { monthly, hourly };
    double ofContract(int code, Kinds, const DayRange &days) const;

    const TSourceData &source;
    kodOps kod;
    ssklOps mode;
};

inline CardMonth wageMonthOf(const TSourceData &source) { return {source.YearWyn, source.MonthWyn}; }
inline DayRange daysOf(CardMonth month) { return {month.first(), month.last()}; }
inline DayRange daysOfRates(const TSourceData &source) { return {source.SklDataOd, source.SklDataDo}; }
// One value for each of the contract's terms in that month, the latest first.
std::shared_ptr<const TSklBuffer> termsOf(CardMonth month, const TSourceData &source);
// The hours of a leave by the days of those under which it has any: each is paid by its own.
std::vector<std::pair<WholeDays, double>> hoursByTerms(WholeDays leave, CardMonth month,
                                                       const TSourceData &source);

// With that setting leave pay goes by the engagement whose days count, and by its components.
ssklOps componentsForLeave();
// For contract amounts: the wage month, or the days of the leave that is being paid where the firm wants it.
DayRange daysOfContractPay(const TSourceData &source);
