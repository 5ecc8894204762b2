#pragma once

#include "personnel/personnel_components.h"

// The work-time options ("ECP", "DelToKP" ...) that hold where somebody works. The first of his team,
// department and branch that keeps settings of its own decides, else the firm. No statement is sent.
class EmploymentOptions : public virtual PersonnelComponents {
public:
    bool GetZatrIndParams(QStringView FN); // by the place of the current employment
    bool GetPracIndParams(QStringView FN); // by the place that the employee's row names

    QString GetZatrDzial() const; // the employment's place, as lines of HTML

private:
    bool optionAt(const TDataSet &place, QStringView option);
};
