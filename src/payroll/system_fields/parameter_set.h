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
    TDateTime Od = 0, Do = 0;
    std::shared_ptr<const Columns> columns;
    std::vector<Money> amounts; // an empty column is 0

    std::optional<Money> find(QStringView column) const;
    Money operator[](QStringView column) const; // a name that the table lacks is an error
    bool covers(TDateTime day) const { return Od <= day && day <= Do; }
};

// Of sets in the order of their starts; none when no set holds on that day. Where sets overlap the later one
// counts, but one that starts (or ends) on the very day goes before it.
const ParameterSet *setOn(std::span<const ParameterSet> sets, TDateTime day);
const ParameterSet *setFrom(std::span<const ParameterSet> sets, TDateTime firstDay);
const ParameterSet *setUntil(std::span<const ParameterSet> sets, TDateTime lastDay);
