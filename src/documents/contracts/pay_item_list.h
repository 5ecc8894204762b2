#pragma once

#include "payroll/components/component_definition.h"
#include "payroll/components/value_texts.h"
#include "platform/system/money.h"

#include <span>

// How documents write the pay items of a contract, each of them a component with two values.

struct ContractPayItem {
    std::shared_ptr<const ComponentDefinition> component; // none when it is gone
    double given = 0;
    Money computed;
};

// "1 234,50", "0,5", "Tak"; empty for an unknown type.
QString payValueText(double value, ComponentValueType type, int decimalsOfAmount);

bool isWorthPrinting(double value, ComponentValueType type); // as written it isn't 0

// Whether the item is worth a line: also for the computed value the type of the given one decides.
bool SkladnikNiezerowy(const ContractPayItem &item, wwwzOps Kind);

struct PayItemList {
    std::span<const ContractPayItem> items;
    // Of the terms before: only what is new or has another value since then is listed.
    std::optional<std::span<const ContractPayItem>> previous = {};
    bool withDescriptions = false; // in the place of the names, where components want them printed
    bool withValues = true;
};
// A table of two columns: names with their values. Each has as many rows as the contract has items, up to
// ten.
QString payItemTable(const PayItemList &list);
