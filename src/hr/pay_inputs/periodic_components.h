#pragma once

#include "hr/administration_components.h"
#include "payroll/interpreter/code_conditions.h"
#include "personnel/pay_answers/kept_for_position.h"
#include "platform/system/money.h"

struct PeriodicAmount;

// Periodic pay components of an employment (tblSkladOkr): amounts that are in force between two dates.
class PeriodicComponents : public virtual AdministrationComponents {
public:
    PeriodicComponents();

    // What the current employment has of a component in a period: the latest amount or, with the setting
    // "AveCounting", an average by the component's way of averaging. Any other employment is refused.
    Money SkladnikOkresowy(int ISkladnik, int IZatrudnienie, TDateTime OdDaty, TDateTime DoDaty);
    // The sum of the components of one kind (kodRSK); no other code selects any. Without Przyzn no component
    // is a granted one any more.
    Money SkladnikOkresowyWgKodu(kodOps kod, warOps warunek, int value, int IZatrudnienie, TDateTime OdDaty,
                                 TDateTime DoDaty, bool Przyzn);

private:
    using Amounts = std::vector<PeriodicAmount>;
    std::shared_ptr<const Amounts> amountsOf(int employment);
    void tblSkladOkrNewRecord();

    KeptForPosition<int, Amounts> kept; // by employment
};
