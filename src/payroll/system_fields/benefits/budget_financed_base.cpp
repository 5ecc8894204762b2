#include "payroll/system_fields/benefits/budget_financed_base.h"

#include "payroll/interpreter/compiler.h"
#include "payroll/system_fields/contributions/contribution_bases.h"
#include "payroll/system_fields/field_values.h"

void setBudgetFinancedBase(TCompiler &compiler, double benefits) {
    TSourceData &s = compiler.Source;
    const double left = amountOf(SysField::TPodstWymER, u"ogr_podst_wym") - pensionBaseOfYear(s).toDouble();
    s.PodstWymERBudz = Money::fromDouble(std::min(std::max(left, 0.), benefits));
}
