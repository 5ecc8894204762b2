#include "payroll/lists/income_categories.h"

#include "payroll/system_fields/field_ids.h"
#include "payroll/tables/component_codes.h"

#include <algorithm>
#include <iterator>

namespace {

constexpr int none = 0, dividends = 11, prizes = 12, pensions = 13, officersInUniform = 14, interest = 15;

struct FieldCategory {
    int id;
    int inDefinition;
    int marked;
};

constexpr FieldCategory fieldCategories[] = {
    {SysField::TWynagUrlRazem, IncomeKind::pay, IncomeKind::pay},
    {SysField::TEkwiwUrl, IncomeKind::pay, IncomeKind::pay},
    {SysField::TDodWyr, IncomeKind::pay, IncomeKind::pay},
    {SysField::TRyczaltSamoch, IncomeKind::pay, IncomeKind::pay},
    {SysField::TWynagChorZaklWyr, IncomeKind::pay, IncomeKind::pay},
    {SysField::TWynagChorZaklRazem, IncomeKind::pay, IncomeKind::pay},
    {SysField::TZasChorZUSWyr, IncomeKind::pay, IncomeKind::pay},
    {SysField::TZasOpodatZUSRazem, IncomeKind::pay, IncomeKind::pay},
    {SysField::TEkwiwUrlDod, IncomeKind::pay, IncomeKind::pay},
    {SysField::TWynagrUczniow, IncomeKind::pay, none},
    {SysField::TSwiadczUrlop, none, IncomeKind::pay},
    {SysField::TKwUmZlec, IncomeKind::mandate, IncomeKind::mandate},
    {SysField::TKwUmDzielo, IncomeKind::specificWork, IncomeKind::specificWork},
    {SysField::TKwOrgStan, IncomeKind::statutoryBody, IncomeKind::statutoryBody},
    {SysField::TWynagrPraktAbs, IncomeKind::otherSources, none},
    {SysField::TDywidenda, dividends, none},
    {SysField::TWygrane, prizes, none},
    {SysField::TEmerBylPrac, pensions, none},
    {SysField::TFunkcSlMund, officersInUniform, none},
    {SysField::TOdsetkiOdPoz, interest, none},
};

FieldCategory categoryOf(int id) {
    const auto found = std::ranges::find(fieldCategories, id, &FieldCategory::id);
    return found == std::end(fieldCategories) ? FieldCategory{id, none, none} : *found;
}

} // namespace

int incomeCategoryOfComponent(int Kod_WPO) {
    const bool exists = Kod_WPO >= IncomeKind::pay && Kod_WPO <= IncomeKind::rest;
    return exists && Kod_WPO != IncomeKind::payWithAuthorsCosts ? Kod_WPO : none;
}

int incomeCategoryOfField(int id) { return categoryOf(id).inDefinition; }
int markedCategoryOfField(int id) { return categoryOf(id).marked; }
