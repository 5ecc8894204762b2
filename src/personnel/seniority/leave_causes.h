#pragma once

#include <QStringView>

#include <functional>
#include <initializer_list>

class RADOTable;

// Annual leave also depends on what is often entered after the contract. A post that changes one of the
// columns has the limits that are on the current employment's card counted again, but for those that somebody
// has typed in, and only of the years that the condition accepts. Bind the table's own handlers first.
void recountLeaveAfter(RADOTable &table, std::initializer_list<QStringView> columns,
                       const std::function<bool(int year)> &concerns = {});

// For AroundChange of leave cards and contracts: allOrNothing, with the limits of later employments. Who has
// come back within the year has only what he hadn't taken before, whenever that is entered.
void changeWithLaterLeave(const std::function<void()> &change);

// For AroundChange of absences: allOrNothing, with the limits of the years in which those shorten the leave
// but no seniority.
void changeWithLeaveOfAbsentYears(const std::function<void()> &change);
