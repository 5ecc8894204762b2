#include "personnel/employees/employee_twins.h"

#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "main/firms/current_firm.h"
#include "payroll/pay_list_module.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"

using namespace Qt::StringLiterals;
using namespace MainVar;

namespace {

using Columns = std::vector<std::pair<QString, Variant>>;

bool anotherEmployeeHas(const RADOTable &employees, Columns values) {
    QString select = u"SELECT TOP 1 [X_I] FROM PRACOWNK WITH (NOLOCK) WHERE [X_I]<>:Own AND [Skasowany]=0"_s;
    for (const auto &[column, value] : values)
        select += u" AND [%1]=:%1"_s.arg(column);
    values.emplace_back(u"Own"_s, employees[u"X_I"].AsInteger());
    return findValue(select, values).has_value();
}

// The same name is coded differently each time, so the server could only decode every row. The lookup has
// done that once.
bool anotherEmployeeHasCoded(const RADOTable &employees, const Columns &values) {
    QStringList columns;
    Variant::Array key;
    for (const auto &[column, value] : values) {
        columns += column;
        key.push_back(value);
    }
    const Variant twin = LDM->LkPracownikT->Lookup(columns.join(u';'), key, u"X_I"_s, true);
    return !twin.isNull() && twin != employees[u"X_I"].Value();
}

void confirmTwinOrCancel(RADOTable &employees, const QString &question) {
    if (Confirm(question) == answerYes)
        return;
    employees.Cancel();
    throw AbortException();
}

} // namespace

void checkNameOfEmployee(RADOTable &employees) {
    Columns name = {{u"Nazwisko"_s, employees[u"Nazwisko"].AsString()},
                    {u"Imie"_s, employees[u"Imie"].AsString()}};
    if (mainPracAsFirm) // a new row gets its employer only after the checks
        name.emplace_back(u"X_IPracodawcy"_s,
                          mainPcdIde > 0 ? mainPcdIde : employees[u"X_IPracodawcy"].AsInteger());
    if (mainFieldEncryption ? anotherEmployeeHasCoded(employees, name) : anotherEmployeeHas(employees, name))
        confirmTwinOrCancel(
            employees,
            u"Pracownik %1 już istnieje na liście pracowników. Wprowadzić mimo to ?\r\n"
            u"(zamiast wprowadzać drugi raz pracownika, należy wprowadzić kolejne zatrudnienie !)"_s.arg(
                employees[u"Nazwisko_Imie"].AsString()));
}

void checkIdentifierOfEmployee(RADOTable &employees) {
    constexpr int administrator = 1;
    const QString identifier = employees[u"Identyfikator"].AsString();
    Columns sought = {{u"Identyfikator"_s, identifier}};
    if (mainPracAsFirm && mainPcdIde > 0) // each employer has a list of its own
        sought.emplace_back(u"X_IPracodawcy"_s, mainPcdIde);
    if (identifier.isEmpty() || !anotherEmployeeHas(employees, sought))
        return;
    if (mainUserIde > administrator && currentFirmValue(u"PracControl").toBool())
        Lib::RaiseException(u"Identyfikator %1 nie jest unikalny"_s.arg(identifier));
    confirmTwinOrCancel(
        employees,
        u"Pracownik o identyfikatorze %1 już istnieje na liście pracowników. Wprowadzić mimo to ?"_s.arg(
            identifier));
}

void checkLoginOfEmployee(RADOTable &employees) {
    const QString login = employees[u"Login"].AsString();
    Columns sought = {{u"Login"_s, login}, {u"Shared"_s, true}};
    if (mainPracAsFirm)
        sought.emplace_back(u"X_IPracodawcy"_s, mainPcdIde);
    if (!employees[u"Shared"].AsBoolean() || login.isEmpty() || !anotherEmployeeHas(employees, sought))
        return;
    ErrorMsg(u"Login pracownika musi być unikalny"_s);
    // A refused post puts the row back as it was entered.
    afterAllOrNothing(employees, [](const RADOTable &refused) { refused[u"Shared"].SetAsBoolean(false); });
    throw AbortException();
}
