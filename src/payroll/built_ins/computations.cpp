// Built-ins that do more than look a value up: the calculator, users' functions on the server, goal seeking;
// and ids.

#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/sql_helpers.h"
#include "main/data.h"
#include "payroll/built_ins/built_in.h"
#include "payroll/built_ins/position_calculator.h"
#include "payroll/pay_list_module.h"
#include "personnel/personnel_module.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// An error gives 0, as a function that isn't there does; the warning keeps that from being paid unnoticed.
double ofServerFunction(Call call) {
    constexpr int mostArguments = 6;
    const auto known =
        selectRows(databaseOf(*DM->UserFuncsT), u"SELECT [Nazwa],[Bin] FROM USERFUNCS WHERE [Nazwa]=:Name"_s,
                   {{u"Name"_s, call.name.mid(serverFunctionPrefix.size())}});
    if (known->Eof())
        return 0;
    const QString name = (*known)[u"Nazwa"].AsString();
    QStringList arguments; // as literals, which the server converts to whatever types the function has
    if (call.count() <= mostArguments)
        for (const double argument : call.arguments)
            arguments << QString::number(argument, 'g', 15);
    try {
        const QString statement = u"SELECT dbo.%1(%2)"_s.arg(bracketed(name), arguments.join(u','));
        return selectRows(WhichDatabase((*known)[u"Bin"].AsBoolean()), statement)->Fields().at(0)->AsFloat();
    } catch (const Exception &error) {
        if (call.compiler.FirstLoop)
            WarningMsg(u"Błąd funkcji %1: %2"_s.arg(name, error.message()));
        return 0;
    }
}

double nextTrialForGoal(Call call) {
    const auto [goal, field, tolerance] = call.last<3>();
    return call.compiler.CG
        .nextTrial(Money::fromDouble(goal), Money::fromDouble(call.compiler.Sys(wholeNumber(field))),
                   Money::fromDouble(tolerance))
        .toDouble();
}

int ofCurrentRow(const RADOTable &table, WrittenName field = u"X_I") {
    return table.Active() ? table[field].AsInteger() : 0;
}

double identifier(Call call) {
    enum { employee = 1, employment, list, position, contract, listDefinition, firm, calendar };
    // clang-format off
    switch (call.lastWhole()) {
    case employee: return ofCurrentRow(*PDM->PracownikT);
    case employment: return ofCurrentRow(*PDM->ZatrT);
    case list: return ofCurrentRow(*LDM->ListaT);
    case position: return ofCurrentRow(*LDM->PozListT);
    case contract: return call.compiler.Source.contract.id;
    case listDefinition: return ofCurrentRow(*LDM->DefListT);
    case firm: return MainVar::mainFirmaIde;
    case calendar: return ofCurrentRow(*PDM->ZatrT, u"X_IKalendarz");
    default: return 0;
    }
    // clang-format on
}

constexpr BuiltIn computationFamily[] = {
    {u"calc", byCalculator, 0},
    {serverFunctionPrefix, ofServerFunction, 0},
    {u"calcgl", nextTrialForGoal},
    {u"ide", identifier},
};

} // namespace

std::span<const BuiltIn> computationBuiltIns() { return computationFamily; }
