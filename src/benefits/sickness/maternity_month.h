#pragma once

#include "platform/system/money.h"
#include "worktime/cards/card_month.h"

#include <optional>

class TDataSet;

// What the employment's cards pay for maternity in a month. They are raised to the least benefit together:
// each by itself would be taxed without the relief. A correction has no days of its own.
struct MaternityPay {
    CardMonth month;
    int paidDays = 0;
    Money gross, other;
    Money topUps; // on the stored cards

    static MaternityPay stored(CardMonth month, int withoutCard = 0);
    void add(const TDataSet &card); // but not its top-up

    // What is missing after the tax that is really due, with a relief of so much, or none when the benefit is
    // exempt; nothing in a month without a least benefit.
    std::optional<Money> missing(std::optional<Money> relief) const;
};

// Of the first bracket, as benefits that begin on that day are taxed.
double firstTaxRateOfEmployment(TDateTime start);
// Of the month, for so many reliefs; none for people without a contract of employment.
Money reliefOfMonth(CardMonth month, int times);
