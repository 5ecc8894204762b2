#pragma once

#include "platform/system/date_time.h"
#include "platform/system/money.h"

#include <QString>

#include <memory>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

// The statutory rates and amounts that hold from Od to Do: one row of PARAM_PS.
struct ParameterSet {
    struct AnyCase { // hashes and compares names
        using is_transparent = void;
        size_t operator()(QStringView name) const;
        bool operator()(QStringView a, QStringView b) const;
    };
    using Columns = std::unordered_map<QString, size_t, AnyCase, AnyCase>; // the place of each in amounts

    int X_I = 0;
    TDateTime Od = 0, Do = 0; // without an end it holds on
    std::shared_ptr<const Columns> columns;
    std::vector<Money> amounts; // an empty column is 0

    std::optional<Money> find(QStringView column) const;
    Money operator[](QStringView column) const; // a name that the table lacks is an error
    bool covers(TDateTime day) const { return Od <= day && (Do == 0 || day <= Do); }
};

// The one rule by which everything finds its rates, of sets in the order of their starts: the last that
// covers the day. Where none does, the last that began before, as a law holds until it is changed; before
// them all, the first. None only when there are no sets.
const ParameterSet *setInForce(std::span<const ParameterSet> sets, TDateTime day);
