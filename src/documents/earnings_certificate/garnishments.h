#pragma once

#include "documents/earnings_certificate/counted_lists.h"
#include "documents/earnings_certificate/garnishment_texts.h"

// Garnishments of the current employee, from the two registers that hold them: deductions of his employment,
// and orders of bailiffs.
enum class GarnishmentRegister { deductions, orders };

// What was paid in the period of a certificate of earnings, one register after the other.
std::vector<PaidGarnishment> paidGarnishments(std::initializer_list<GarnishmentRegister> registers,
                                              const CountedLists &lists, bool ofAllEmployments);

// What is still open on the last day of work, with all that was paid so far. "from" leaves out older ones.
std::vector<PaidGarnishment> openGarnishments(std::optional<TDateTime> from, TDateTime lastDay);
