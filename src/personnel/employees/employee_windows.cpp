#include "personnel/employees/employee_windows.h"

#include "foundation/window_message_numbers.h"
#include "payroll/pay_list_module.h"
#include "personnel/employees/employee_password.h"
#include "personnel/employees/yes_no_fields.h"
#include "platform/dataset/data_source.h"
#include "platform/system/window_messages.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int employmentGroup = 12;

} // namespace

EmployeeWindows::EmployeeWindows() {
    // Each register with the page of the employee's window that shows it.
    const std::pair<TDataSource *, int> groups[] = {
        {PracDaneS, 0},      {AdresS, 1},     {RachunkiS, 2},  {DzieciS, 3},
        {WyksztalcenieS, 4}, {BadaniaS, 5},   {ObowObrS, 6},   {KursyBHPS, 7},
        {UbezpieczeniaS, 9}, {EmeryturyS, 9}, {SamochodS, 11}, {ZatrS, employmentGroup},
        {USS, 13},           {POdliczS, 13},
    };
    for (const auto &[source, group] : groups)
        source->OnStateChange = [this, group](TDataSource &) { tellOfState(group); };

    for (TField *field : {&DzieciT[u"Uczy_sie"], &DzieciT[u"Przysluguje_zasilek_rodz"],
                          &DzieciT[u"Przysluguje_zasilek_piel"]})
        showAsYesNo(*field);
    for (const ModuleTable &table : {HistoriaT, ZatrT})
        for (TField *field :
             {&table[u"Zaliczyc_do_stazu"], &table[u"Zaliczyc_do_stazu_branz"], &table[u"Zaliczyc_do_urlopu"],
              &table[u"Zaliczyc_do_jubileuszu"], &table[u"Zaliczyc_do_stanowiska"]})
            showAsYesNo(*field);
    showAsPassword(PracownikT[u"Password"]);
    showAsPassword(RekrutT[u"Password"]);
    PracownikT[u"Dzial"].OnGetText = [this](TField &name, QString &text, bool) {
        text = PracownikT[u"X_IDzial"].AsInteger() != 0 ? name.AsString() : u"<Nieokreślony>"_s;
    };
}

QString EmployeeWindows::SetFCaption(const QString &ACaption, bool Zatr) const {
    constexpr qsizetype longestEnding = 200;
    QString caption = ACaption;
    if (const qsizetype ending = caption.indexOf(u" - "); ending >= 0)
        caption.remove(ending, longestEnding);
    caption += u" - "_s + PracownikT[u"Nazwisko_Imie"].AsString();
    if (Zatr && ZatrT->RecordCount() > 1)
        caption += u" (%1)"_s.arg(ZatrT[u"AzNazwa"].AsString());
    return caption;
}

void EmployeeWindows::OdliczSStateChange() const { tellOfState(employmentGroup); }

// The window of a pay list shows the same registers for the employee of its position.
void EmployeeWindows::tellOfState(int group) const {
    int window = PracownikT->_LFormHandle;
    if (window == 0 && LDM)
        window = LDM->PozListT->_LFormHandle;
    sendWindowMessage(window, registerStateMessage, group);
}
