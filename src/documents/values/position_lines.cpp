/*
 * Turns the stored values of one position of a pay list into printable lines, or into bare amounts
 * by system field. Both public functions walk the columns of the list's layout, take the id that
 * stands in each column and read the value by the column's slot, so the order of the columns is
 * the order of the result. For printing, two helpers judge by the flags of the field or component
 * whether the value gets a line, and return nothing where it does not.
 */
#include "documents/values/position_lines.h"

#include "payroll/components/value_texts.h"
#include "payroll/lists/column_index.h"
#include "payroll/pay_component_module.h"
#include "payroll/positions/position_values.h"
#include "payroll/system_fields/system_field.h"

#include <optional>

namespace {

std::optional<temp_list> lineOfField(int id, Money amount, PrintedOn printedOn) {
    const TPrzodek &field = systemField(id);
    const auto isOn = [&](ParameterKey option) { return field.Element(eBoolean, eNoReq, option).toBool(); };
    // A payslip leaves out a field of 0 whatever its flags say. A pay list prints it if the field
    // has "pz" as well as "dl".
    const bool isPrinted = printedOn == PrintedOn::payslip
                               ? isOn(u"dp") && amount != Money()
                               : isOn(u"dl") && (amount != Money() || isOn(u"pz"));
    if (!isPrinted)
        return {};
    return temp_list{.idsys = field.nr_pola,
                     .nazwa = MmDM->nameOfField(id),
                     .wartosc = amount.toDouble(),
                     .BoldPrint = isOn(u"boldprint")};
}

std::optional<temp_list> lineOfComponent(const ComponentDefinition &component, const pozlistWartoscSkl &value,
                                         PrintedOn printedOn) {
    constexpr int usualDecimals = 2;
    const bool onPayslip = printedOn == PrintedOn::payslip;
    // Only ww decides here: with ww at 0 there is no line, even if wz holds an amount.
    if (!(onPayslip ? component.DP : component.DL) || value.ww == Money())
        return {};
    // prec counts the decimals beyond the usual two: where decimalsOfPaid gives 4 the line carries
    // 2, and where it gives 2 the line carries 0.
    return temp_list{.idskl = component.X_I,
                     .nazwa = component.Nazwa,
                     .wartosc = value.ww.toDouble(),
                     .wartosc_z = value.wz.toDouble(),
                     .druk_z = onPayslip ? component.DPWZ : component.DLWZ,
                     .nazwa_z = component.Nazwa_WZ,
                     .prec = decimalsOfPaid(value.ww, component.Prec) - usualDecimals,
                     .BoldPrint = component.BoldPrint};
}

} // namespace

std::vector<temp_list> linesOf(int position, const ListLayout &list, PrintedOn printedOn) {
    std::vector<temp_list> lines;
    const auto add = [&](const std::optional<temp_list> &line) {
        if (line)
            lines.push_back(*line);
    };
    for (const ListColumn column : list.columns()) {
        const int id = list.idIn(column);
        if (column.kind == rpSystemowe) {
            // Has to come before lineOfField, which looks the field up by this id without a check
            // of its own.
            if (!SysField::exists(id))
                continue;
            pozlistWartoscSys value;
            pzlstGetSys(position, column.slot, value);
            add(lineOfField(id, value.ww, printedOn));
        } else if (const auto component = MmDM->component(id)) {
            pozlistWartoscSkl value;
            pzlstGetSkl(position, column.slot, value);
            add(lineOfComponent(*component, value, printedOn));
        }
    }
    return lines;
}

// Asks for no print flags, so the result does not depend on where a field is printed. Columns with
// components are passed over.
std::vector<FieldAmount> fieldsOf(int position, const ListLayout &list) {
    std::vector<FieldAmount> fields;
    for (const ListColumn column : list.columns())
        if (const int id = list.idIn(column); column.kind == rpSystemowe && SysField::exists(id)) {
            pozlistWartoscSys value;
            pzlstGetSys(position, column.slot, value);
            fields.push_back({id, value.ww});
        }
    return fields;
}
